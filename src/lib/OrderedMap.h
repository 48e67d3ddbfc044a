// A map that is enumerated in the order of insertion.
#pragma once
#include <stdexcept>
#include <unordered_map>
#include <utility>
#include <vector>

// Entries lie in a vector in order of insertion, and places_ gives each key's index in it, so the
// two must change together. Pointers and references to values last only until an insertion or an
// erasure, since the vector may move its entries.
template <class Key, class Value>
class OrderedMap {
public:
    Value* Find(const Key& key) {
        const auto found = places_.find(key);
        return found == places_.end() ? nullptr : &entries_[found->second].second;
    }
    const Value* Find(const Key& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    bool Contains(const Key& key) const { return places_.contains(key); }
    Value& operator[](const Key& key) {
        // The size is read before the append, so it is the index the new entry will get. An
        // existing key ignores it.
        const auto [place, added] = places_.try_emplace(key, entries_.size());
        return added ? entries_.emplace_back(key, Value()).second : entries_[place->second].second;
    }
    const Value& At(const Key& key) const {
        if (const Value* value = Find(key)) return *value;
        throw std::out_of_range("OrderedMap: no such key");
    }
    void Set(const Key& key, Value value) {
        const auto [place, added] = places_.try_emplace(key, entries_.size());
        if (added) entries_.emplace_back(key, std::move(value));
        else entries_[place->second].second = std::move(value);
    }
    bool Erase(const Key& key) {
        const auto found = places_.find(key);
        if (found == places_.end()) return false;
        entries_.erase(entries_.begin() + static_cast<std::ptrdiff_t>(found->second));
        places_.clear();
        // Erasing moves the later entries down, so their indices are renumbered: with A, B, C at
        // 0, 1, 2, erasing A leaves B at 0 and C at 1. The cost grows with the size of the map.
        for (std::size_t i = 0; i < entries_.size(); ++i) places_[entries_[i].first] = i;
        return true;
    }
    void Clear() {
        entries_.clear();
        places_.clear();
    }
    std::size_t Size() const { return entries_.size(); }
    bool Empty() const { return entries_.empty(); }
    auto begin() { return entries_.begin(); }
    auto end() { return entries_.end(); }
    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }

private:
    std::vector<std::pair<Key, Value>> entries_;
    std::unordered_map<Key, std::size_t> places_;
};
