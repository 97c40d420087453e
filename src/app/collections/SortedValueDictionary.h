#pragma once

#include <stdexcept>
#include <unordered_map>

#include "app/collections/SortedPairList.h"

/// A map that also knows its smallest and its largest value.
template <class TKey, class TValue> class SortedValueDictionary {
public:
    /// Throws when the key exists.
    void Add(const TKey& key, TValue value) {
        if (!_dictionary.emplace(key, value).second) throw std::invalid_argument("The key exists already");
        _sortedList.Add(std::move(value), key);
    }
    /// Throws if the key is missing.
    const TValue& Item(const TKey& key) const { return _dictionary.at(key); }
    void SetItem(const TKey& key, TValue value) {
        if (const auto place = _dictionary.find(key); place != _dictionary.end())
            _sortedList.Remove(place->second, key);
        _sortedList.Add(value, key);
        _dictionary[key] = std::move(value);
    }
    /// Returns null if the key is missing.
    const TValue* TryGetValue(const TKey& key) const {
        const auto place = _dictionary.find(key);
        return place == _dictionary.end() ? nullptr : &place->second;
    }
    void Remove(const TKey& key) {
        _sortedList.Remove(Item(key), key);
        _dictionary.erase(key);
    }
    bool ContainsKey(const TKey& key) const { return _dictionary.contains(key); }
    bool ContainsValue(const TValue& value) { return _sortedList.ContainsValue(value); }
    /// (value, key)
    const auto& SortedList() { return _sortedList.SortedList(); }
    const TValue& Min() { return _sortedList.Min().first; }
    const TValue& Max() { return _sortedList.Max().first; }
    size_t Count() const { return _sortedList.Count(); }
    void Clear() { _dictionary.clear(), _sortedList.Clear(); }

private:
    std::unordered_map<TKey, TValue> _dictionary;
    SortedPairList<TValue, TKey> _sortedList;
};
