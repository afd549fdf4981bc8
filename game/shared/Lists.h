#pragma once

#include <algorithm>
#include <vector>

/// Advances a cyclic number, such as a seat, by `step`. After `end` it continues at `start`.
inline void Next(int& value, int step, int start, int end) {
    value += step;
    if (value > end) value -= end - start + 1;
}

/// Returns the sum of the last `count` entries.
inline int Sum(const std::vector<int>& list, int count) {
    int sum = 0;
    for (auto it = list.rbegin(); it != list.rend() && count > 0; ++it, --count) sum += *it;
    return sum;
}

/// Splits a list into chunks of `size` entries. `size` must be at least 1. The last chunk may be shorter.
template <class T> std::vector<std::vector<T>> Split(const std::vector<T>& list, size_t size) {
    std::vector<std::vector<T>> chunks;
    for (size_t at = 0; at < list.size(); at += size)
        chunks.emplace_back(list.begin() + at, list.begin() + std::min(at + size, list.size()));
    return chunks;
}
