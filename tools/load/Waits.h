#pragma once

#include <algorithm>
#include <chrono>
#include <limits>
#include <vector>

/// Collects how long messages took to arrive.
class Waits {
public:
    using Clock = std::chrono::steady_clock;

    void add(Clock::time_point sentAt) {
        durations.push_back(std::chrono::duration<float, std::milli>(Clock::now() - sentAt).count());
    }
    /// Adds a message that never arrived.
    void addLost() { durations.push_back(std::numeric_limits<float>::infinity()); }

    void add(const Waits& others) {
        durations.insert(durations.end(), others.durations.begin(), others.durations.end());
    }

    size_t size() const { return durations.size(); }
    /// Returns the milliseconds within which this share of the messages arrived. For example, half of them
    /// arrived within `quantile(0.5)`.
    double quantile(double share) {
        if (durations.empty()) return std::numeric_limits<double>::infinity();
        auto at = durations.begin() + ptrdiff_t(double(durations.size() - 1) * share);
        std::ranges::nth_element(durations, at);
        return *at;
    }

private:
    std::vector<float> durations;
};
