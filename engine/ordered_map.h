#pragma once
#include <map>
#include <ranges>
#include <utility>
#include <vector>

// A map that keeps its values in the order in which the keys were added. A new key takes the position that the last
// removed one has left.
template <class K, class V>
class OrderedMap {
public:
    auto begin() const { return std::views::values(entries_).begin(); }
    auto end() const { return std::views::values(entries_).end(); }
    std::size_t size() const { return index_.size(); }
    bool empty() const { return index_.empty(); }
    bool contains(const K& key) const { return index_.contains(key); }

    // The value of a key; a default one if there is none.
    V get(const K& key) const {
        const auto found = index_.find(key);
        return found == index_.end() ? V() : entries_.at(found->second).second;
    }
    V& operator[](const K& key) { return entries_.at(findOrAdd(key)).second; }

    // Returns false if the key exists already, and keeps its value.
    bool add(const K& key, V value) {
        if (contains(key)) return false;
        (*this)[key] = std::move(value);
        return true;
    }
    bool erase(const K& key) {
        const auto found = index_.find(key);
        if (found == index_.end()) return false;
        entries_.erase(found->second);
        free_.push_back(found->second);
        index_.erase(found);
        return true;
    }
    void clear() { *this = {}; }

private:
    std::size_t findOrAdd(const K& key) {
        const auto [found, added] = index_.try_emplace(key, free_.empty() ? entries_.size() : free_.back());
        if (added) {
            if (!free_.empty()) free_.pop_back();
            entries_.emplace(found->second, std::pair<K, V>(key, V()));
        }
        return found->second;
    }

    std::map<std::size_t, std::pair<K, V>> entries_;
    std::map<K, std::size_t> index_;
    std::vector<std::size_t> free_;
};
