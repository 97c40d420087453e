#pragma once

#include <algorithm>
#include <functional>
#include <list>
#include <unordered_map>
#include <utility>

/// A set that iterates in insertion order.
template <class T, class Hash = std::hash<T>> class OrderedSet {
public:
    OrderedSet() = default;
    OrderedSet(const OrderedSet& other) {
        for (const T& value : other) Add(value);
    }
    OrderedSet(OrderedSet&& other) noexcept { swap(other); }
    OrderedSet& operator=(OrderedSet other) noexcept {
        swap(other);
        return *this;
    }

    /// Returns false if the value is already present; it keeps its position.
    bool Add(T value) {
        const auto [place, isNew] = _places.try_emplace(value);
        if (isNew) place->second = _values.insert(_values.end(), std::move(value));
        return isNew;
    }
    bool Remove(const T& value) {
        const auto place = _places.find(value);
        if (place == _places.end()) return false;
        const auto node = place->second;  // `value` may refer to this node
        _places.erase(place);
        _values.erase(node);
        return true;
    }
    bool Has(const T& value) const { return _places.contains(value); }
    void Clear() {
        _places.clear();
        _values.clear();
    }
    size_t Size() const { return _values.size(); }
    bool IsEmpty() const { return _values.empty(); }

    auto begin() const { return _values.begin(); }
    auto end() const { return _values.end(); }

private:
    void swap(OrderedSet& other) noexcept {
        _values.swap(other._values);
        _places.swap(other._places);
    }
    std::list<T> _values;
    std::unordered_map<T, typename std::list<T>::iterator, Hash> _places;
};

/// Smallest key first; equal ones keep their order. `key` is a function or a member: StableSortBy(items, &Item::order).
template <class List, class Key> void StableSortBy(List& list, Key key) {
    std::stable_sort(std::begin(list), std::end(list),
                     [&](const auto& a, const auto& b) { return std::invoke(key, a) < std::invoke(key, b); });
}
