#include "rewards/wheel/WheelLayout.h"

#include "platform/Random.h"

#include <algorithm>
#include <numeric>

using Config = DailySpinWheelConfig;

namespace {

/// The order of the segments on the wheel. A segment is identified by its index in the configuration, because
/// several segments can have the same amount.
struct Arrangement {
    std::array<int, WheelLayout::Segments> order;

    Arrangement() { std::iota(order.begin(), order.end(), 0); }
    int positionOf(int segment) const { return int(std::ranges::find(order, segment) - order.begin()); }
    void move(int segment, int position) { std::swap(order[positionOf(segment)], order[position]); }
};

/// Returns the three segments with the highest amounts, highest first. Considers only the first `count`
/// segments. Of several segments with the same amount, chooses the last, as `WheelLayout::of` does.
std::array<int, 3> highestSegments(const std::array<int, WheelLayout::Segments>& amounts, int count) {
    std::vector<int> sorted(count);
    std::iota(sorted.rbegin(), sorted.rend(), 0);
    auto isHigher = [&](int a, int b) { return amounts[a] > amounts[b]; };
    std::ranges::stable_sort(sorted, isHigher);
    std::vector<int> distinct, duplicates;
    for (int i : sorted)
        (distinct.empty() || amounts[distinct.back()] != amounts[i] ? distinct : duplicates).push_back(i);
    distinct.insert(distinct.end(), duplicates.begin(), duplicates.end());
    std::array<int, 3> chosen{distinct[0], distinct[1], distinct[2]};
    std::ranges::stable_sort(chosen, isHigher);
    return chosen;
}

} // namespace

std::array<int, 3> WheelLayout::prizeSegments(int wheel, bool isFlipped) {
    if (wheel == Config::Bumper) return {0, 10, 5};
    return isFlipped ? std::array{0, 5, 11} : std::array{0, 11, 5};
}

WheelLayout WheelLayout::of(const Config& config, int wheel, int64_t index, bool isFlipped) {
    auto& configured = config.segments(wheel);
    int reward = Config::nextReward(config.rewards(wheel), index);

    std::array<int, Segments> amounts;
    int count = std::min(Segments, int(configured.size()));
    std::copy_n(configured.begin(), count, amounts.begin());
    // The seed depends only on the spin. So a spin has the same layout each time it is computed.
    Random random(uint64_t(index) * 3 + wheel);
    for (int i = count; i < Segments; ++i) amounts[i] = 500 + random.range(0, reward);

    // The three highest amounts come from the configuration. Random amounts are used only if fewer than three
    // are configured.
    auto best = highestSegments(amounts, count < 3 ? Segments : count);
    int target = Segments - 1;
    while (target >= 0 && amounts[target] != reward) --target;
    if (target < 0) {
        // No segment has the amount that this spin pays, so replace the amount of one segment. Keep the three
        // highest amounts, and prefer to replace a duplicate.
        auto isReplaceable = [&](int i) { return !std::ranges::count(best, i); };
        for (int i = 0; i < Segments; ++i)
            if (isReplaceable(i) && (target < 0 || std::ranges::count(amounts, amounts[i]) > 1)) target = i;
        amounts[target] = reward;
    }

    Arrangement arrangement;
    auto positions = WheelLayout::prizeSegments(wheel, isFlipped);
    for (int prize = 0; prize < 3; ++prize) arrangement.move(best[prize], positions[prize]);

    WheelLayout layout;
    for (int i = 0; i < Segments; ++i) layout.amounts[i] = amounts[arrangement.order[i]];
    for (int prize = 0; prize < 3; ++prize) layout.prizes[prize] = amounts[best[prize]];
    layout.target = arrangement.positionOf(target);
    return layout;
}

void WheelLayout::setReward(int paid) {
    if (auto same = std::ranges::find(amounts, paid); same != amounts.end())
        std::swap(*same, amounts[target]);
    else
        amounts[target] = paid;
}
