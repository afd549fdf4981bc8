#pragma once

#include <algorithm>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// A small map from text that keeps the order in which keys were added.
template <class T> class TextMap {
public:
    using Entry = std::pair<std::string, T>;

    TextMap() = default;
    TextMap(std::initializer_list<Entry> entries) {
        for (const Entry& entry : entries) (*this)[entry.first] = entry.second;
    }

    /// The value under a key; a new key gets a default value at the end.
    T& operator[](std::string_view key) {
        if (T* value = find(key)) return *value;
        return entries.emplace_back(std::string(key), T{}).second;
    }
    /// The value under a key, or null. Adding or erasing keys ends the pointer.
    T* find(std::string_view key) { return const_cast<T*>(std::as_const(*this).find(key)); }
    const T* find(std::string_view key) const {
        auto found = std::find_if(begin(), end(), [&](const Entry& entry) { return entry.first == key; });
        return found == end() ? nullptr : &found->second;
    }
    bool contains(std::string_view key) const { return find(key) != nullptr; }
    /// Takes a key out; says whether it was there.
    bool erase(std::string_view key) {
        return std::erase_if(entries, [&](const Entry& entry) { return entry.first == key; }) > 0;
    }
    void clear() { entries.clear(); }

    std::size_t size() const { return entries.size(); }
    bool empty() const { return entries.empty(); }

    auto begin() { return entries.begin(); }
    auto end() { return entries.end(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }

    bool operator==(const TextMap&) const = default;

private:
    std::vector<Entry> entries;
};
