#include "rewards/wheel/WheelLayout.h"

#include "platform/Random.h"

#include <algorithm>
#include <numeric>

using Config = DailySpinWheelConfig;

namespace {

/// The order of the segments on the wheel. A segment is identified by its index in the configuration, because
/// several segments can have the same amount.
struct Ring {
    std::array<int, WheelLayout::Segments> order;

    Ring() { std::iota(order.begin(), order.end(), 0); }
    int placeOf(int segment) const { return int(std::ranges::find(order, segment) - order.begin()); }
    void move(int segment, int place) { std::swap(order[placeOf(segment)], order[place]); }
};

/// Returns the three segments with the highest amounts, highest first. Considers only the first `count`
/// segments. Of several segments with the same amount, chooses the last, as `WheelLayout::of` does.
std::array<int, 3> highest(const std::array<int, WheelLayout::Segments>& amounts, int count) {
    std::vector<int> sorted(count);
    std::iota(sorted.rbegin(), sorted.rend(), 0);
    auto falling = [&](int a, int b) { return amounts[a] > amounts[b]; };
    std::ranges::stable_sort(sorted, falling);
    std::vector<int> first, others;
    for (int i : sorted) (first.empty() || amounts[first.back()] != amounts[i] ? first : others).push_back(i);
    first.insert(first.end(), others.begin(), others.end());
    std::array<int, 3> chosen{first[0], first[1], first[2]};
    std::ranges::stable_sort(chosen, falling);
    return chosen;
}

} // namespace

std::array<int, 3> WheelLayout::places(int wheel, bool isFlipped) {
    if (wheel == Config::Bumper) return {0, 10, 5};
    return isFlipped ? std::array{0, 5, 11} : std::array{0, 11, 5};
}

WheelLayout WheelLayout::of(const Config& config, int wheel, int64_t index, bool isFlipped) {
    auto& listed = config.segments(wheel);
    int result = Config::nextReward(config.rewards(wheel), index);

    std::array<int, Segments> amounts;
    int count = std::min(Segments, int(listed.size()));
    std::copy_n(listed.begin(), count, amounts.begin());
    // The seed depends only on the spin. So a spin has the same layout each time it is computed.
    Random random(uint64_t(index) * 3 + wheel);
    for (int i = count; i < Segments; ++i) amounts[i] = 500 + random.range(0, result);

    // The three highest amounts come from the configuration. Random amounts are used only if fewer than three
    // are configured.
    auto best = highest(amounts, count < 3 ? Segments : count);
    int target = Segments - 1;
    while (target >= 0 && amounts[target] != result) --target;
    if (target < 0) {
        // No segment has the amount that this spin pays, so replace the amount of one segment. Keep the three
        // highest amounts, and prefer to replace a duplicate.
        auto isFree = [&](int i) { return !std::ranges::count(best, i); };
        for (int i = 0; i < Segments; ++i)
            if (isFree(i) && (target < 0 || std::ranges::count(amounts, amounts[i]) > 1)) target = i;
        amounts[target] = result;
    }

    Ring ring;
    auto places = WheelLayout::places(wheel, isFlipped);
    for (int prize = 0; prize < 3; ++prize) ring.move(best[prize], places[prize]);

    WheelLayout layout;
    for (int i = 0; i < Segments; ++i) layout.amounts[i] = amounts[ring.order[i]];
    for (int prize = 0; prize < 3; ++prize) layout.prizes[prize] = amounts[best[prize]];
    layout.target = ring.placeOf(target);
    return layout;
}

void WheelLayout::show(int paid) {
    if (auto same = std::ranges::find(amounts, paid); same != amounts.end())
        std::swap(*same, amounts[target]);
    else
        amounts[target] = paid;
}
