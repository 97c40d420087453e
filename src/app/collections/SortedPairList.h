#pragma once

#include <algorithm>
#include <utility>
#include <vector>

/// Pairs of a value to sort by and a key. Sorts itself when it is read.
template <class TSorted, class TKey> class SortedPairList {
public:
    using Pair = std::pair<TSorted, TKey>;

    void Add(TSorted sorted, TKey value) {
        _sortedList.emplace_back(std::move(sorted), std::move(value)), _sorted = false;
    }
    void Remove(const TSorted& sorted, const TKey& value) {
        if (const auto place = std::find(_sortedList.begin(), _sortedList.end(), Pair(sorted, value));
            place != _sortedList.end())
            _sortedList.erase(place);
    }
    /// Replaces the key of the first pair with that value.
    void Modify(const TSorted& sorted, TKey value) {
        const auto place = Find(sorted);
        if (place == _sortedList.end()) return;
        place->second = std::move(value);
        _sorted = false;
    }

    const Pair& Item(size_t index) { return SortedList().at(index); }
    /// `index` refers to the current order, which may be unsorted.
    void SetItem(size_t index, Pair pair) { _sortedList.at(index) = std::move(pair), _sorted = false; }
    bool ContainsValue(const TSorted& sorted) { return Find(sorted) != _sortedList.end(); }
    bool ContainsKey(const TKey& key) const {
        return std::ranges::find(_sortedList, key, &Pair::second) != _sortedList.end();
    }
    const std::vector<Pair>& SortedList() {
        Sort();
        return _sortedList;
    }
    // The list must not be empty.
    const Pair& Min() { return SortedList().front(); }
    const Pair& Max() { return SortedList().back(); }
    size_t Count() const { return _sortedList.size(); }
    void Sort() {
        if (!std::exchange(_sorted, true)) std::sort(_sortedList.begin(), _sortedList.end());
    }
    void Clear() { _sortedList.clear(); }

private:
    auto Find(const TSorted& sorted) { return std::ranges::find(_sortedList, sorted, &Pair::first); }
    std::vector<Pair> _sortedList;
    bool _sorted = false;
};
