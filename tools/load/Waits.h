#pragma once

#include <algorithm>
#include <chrono>
#include <limits>
#include <vector>

/// Collects how long messages took to arrive.
class Waits {
public:
    using Clock = std::chrono::steady_clock;

    void add(Clock::time_point since) {
        all.push_back(std::chrono::duration<float, std::milli>(Clock::now() - since).count());
    }
    /// Adds a message that never arrived.
    void addLost() { all.push_back(std::numeric_limits<float>::infinity()); }

    void add(const Waits& others) { all.insert(all.end(), others.all.begin(), others.all.end()); }

    size_t size() const { return all.size(); }
    /// Returns the milliseconds within which this share of the messages arrived. For example, half of them
    /// arrived within `within(0.5)`.
    double within(double part) {
        if (all.empty()) return std::numeric_limits<double>::infinity();
        auto at = all.begin() + ptrdiff_t(double(all.size() - 1) * part);
        std::ranges::nth_element(all, at);
        return *at;
    }

private:
    std::vector<float> all;
};
