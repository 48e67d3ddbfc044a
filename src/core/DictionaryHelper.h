// Reads and sums in dictionaries that may lack the key.
#pragma once
#include "lib/OrderedMap.h"

namespace DictionaryHelper {
template <class Key, class Value>
Value ReadValue(const OrderedMap<Key, Value>& map, const Key& key) {
    const Value* value = map.Find(key);
    return value ? *value : Value();
}
template <class Key>
int ReadInt(const OrderedMap<Key, int>& map, const Key& key) { return ReadValue(map, key); }
template <class Key>
void AddInt(OrderedMap<Key, int>& map, const Key& key, int amount) { map[key] += amount; }
template <class Key, class Value>
void Merge(OrderedMap<Key, Value>& map, const OrderedMap<Key, Value>& other) {  // known keys keep their values
    for (const auto& [key, value] : other)
        if (!map.Contains(key)) map.Set(key, value);
}
}  // namespace DictionaryHelper
