#pragma once

#include <algorithm>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// A small map with text keys. It keeps the order in which the keys were added.
template <class T> class TextMap {
public:
    using Entry = std::pair<std::string, T>;

    TextMap() = default;
    TextMap(std::initializer_list<Entry> entries) {
        for (const Entry& entry : entries) (*this)[entry.first] = entry.second;
    }

    /// Returns the value of a key. If the key is new, adds it at the end with a default value.
    T& operator[](std::string_view key) {
        if (T* value = find(key)) return *value;
        return entries.emplace_back(std::string(key), T{}).second;
    }
    /// Returns a pointer to the value of a key, or null. Adding or erasing any key makes the pointer invalid.
    T* find(std::string_view key) { return const_cast<T*>(std::as_const(*this).find(key)); }
    const T* find(std::string_view key) const {
        auto found = std::find_if(begin(), end(), [&](const Entry& entry) { return entry.first == key; });
        return found == end() ? nullptr : &found->second;
    }
    bool contains(std::string_view key) const { return find(key) != nullptr; }
    /// Removes a key. Returns false if there was no such key.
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
