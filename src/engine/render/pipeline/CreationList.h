#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

/// Enabled components of one kind in the order of their creation, which decides between equals when they are drawn.
template <class T> class CreationList {
public:
    struct Entry {
        uint32_t creation;
        T* item;  // null if removed since the last `Items`
        bool operator<(const Entry& other) const { return creation < other.creation; }
    };

    void Add(T* item) {
        _entries.push_back({item->_creation, item});
        if (_sorted + 1 == _entries.size() && (_sorted == 0 || _entries[_sorted - 1] < _entries[_sorted])) ++_sorted;
        // `Items` isn't called while nothing is drawn, so compact the list here.
        if (_entries.size() - _sorted + _gaps > TidyAtLeast + _entries.size() / 2) Items();
    }

    void Remove(T* item) {
        const auto clear = [&](auto from, auto to) {
            for (; from != to; ++from)
                if (from->item == item) {
                    from->item = nullptr;
                    ++_gaps;
                    return true;
                }
            return false;
        };
        const Entry wanted{item->_creation, item};
        const auto sortedEnd = _entries.begin() + long(_sorted);
        const auto range = std::equal_range(_entries.begin(), sortedEnd, wanted);
        if (!clear(range.first, range.second)) clear(sortedEnd, _entries.end());
    }

    /// Returns the list without gaps. Valid until something is added.
    const std::vector<Entry>& Items() {
        if (_gaps > 0) {
            _sorted -= size_t(std::count_if(_entries.begin(), _entries.begin() + long(_sorted),
                                            [](const Entry& entry) { return !entry.item; }));
            std::erase_if(_entries, [](const Entry& entry) { return !entry.item; });
            _gaps = 0;
        }
        if (_sorted < _entries.size()) MergeNew();
        return _entries;
    }

    bool IsEmpty() const { return _entries.empty(); }

private:
    static constexpr size_t TidyAtLeast = 64;

    void MergeNew() {
        const auto middle = _entries.begin() + long(_sorted);
        std::sort(middle, _entries.end());
        if (_sorted > 0 && *middle < *(middle - 1)) {
            _scratch.assign(middle, _entries.end());
            size_t old = _sorted, added = _scratch.size();
            for (size_t to = _entries.size(); added > 0;)
                _entries[--to] =
                    old > 0 && _scratch[added - 1] < _entries[old - 1] ? _entries[--old] : _scratch[--added];
        }
        _sorted = _entries.size();
    }

    std::vector<Entry> _entries, _scratch;
    size_t _sorted = 0;  // length of the sorted prefix
    size_t _gaps = 0;
};
