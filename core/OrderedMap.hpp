/*
 * Stores pairs in a vector and finds keys by a linear search, which suits few entries. Adding or
 * erasing may move entries, so references and iterators from before must not be used afterwards.
 */
#pragma once
#include <algorithm>
#include <initializer_list>
#include <utility>
#include <vector>

/// A small map whose entries stay in the order in which their keys came. Stored records are written in that order.
template <class Key, class Value>
class OrderedMap {
public:
    OrderedMap() = default;
    OrderedMap(std::initializer_list<std::pair<Key, Value>> entries) {
        // A repeated key keeps its first place and takes the last value: a=1, b=2, a=3 becomes
        // a=3, b=2.
        for (const auto& [key, value] : entries) (*this)[key] = value;
    }
    // Reading a missing key this way adds it with a default value; find and contains don't.
    Value& operator[](const Key& key) {
        const auto found = find(key);
        return found == end() ? entries_.emplace_back(key, Value{}).second : found->second;
    }
    auto find(const Key& key) { return std::ranges::find(entries_, key, &std::pair<Key, Value>::first); }
    auto find(const Key& key) const { return std::ranges::find(entries_, key, &std::pair<Key, Value>::first); }
    bool contains(const Key& key) const { return find(key) != end(); }
    bool erase(const Key& key) {
        return std::erase_if(entries_, [&](const auto& e) { return e.first == key; }) > 0;
    }
    void clear() { entries_.clear(); }
    size_t size() const { return entries_.size(); }
    bool empty() const { return entries_.empty(); }
    auto begin() { return entries_.begin(); }
    auto end() { return entries_.end(); }
    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }
    // Order counts: the same pairs in another order are not equal.
    bool operator==(const OrderedMap&) const = default;

private:
    std::vector<std::pair<Key, Value>> entries_;
};
