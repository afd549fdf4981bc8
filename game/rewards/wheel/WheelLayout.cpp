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
/// segments. Of several segments with the same amount, chooses the last, because the wheel also stops on
/// the last segment with an amount.
std::array<int, 3> highestSegments(const std::array<int, WheelLayout::Segments>& amounts, int count) {
    std::vector<int> sorted(count);
    std::iota(sorted.rbegin(), sorted.rend(), 0); // from the last segment to the first
    auto isHigher = [&](int a, int b) { return amounts[a] > amounts[b]; };
    std::ranges::stable_sort(sorted, isHigher);
    std::vector<int> distinct, duplicates;
    for (int i : sorted) {
        bool isDuplicate = !distinct.empty() && amounts[distinct.back()] == amounts[i];
        (isDuplicate ? duplicates : distinct).push_back(i);
    }
    // Duplicates are used only if there are fewer than three different amounts.
    distinct.insert(distinct.end(), duplicates.begin(), duplicates.end());
    std::array<int, 3> chosen{distinct[0], distinct[1], distinct[2]};
    std::ranges::stable_sort(chosen, isHigher); // because duplicates were added at the end
    return chosen;
}

} // namespace

std::array<int, 3> WheelLayout::prizeSegments(int wheel, bool isFlipped) {
    // The wheel's image has medals on these segments: gold, silver and bronze.
    if (wheel == Config::Bumper) return {0, 10, 5};
    return isFlipped ? std::array{0, 5, 11} : std::array{0, 11, 5};
}

WheelLayout WheelLayout::forSpin(const Config& config, int wheel, int64_t index, bool isFlipped) {
    auto& configured = config.segments(wheel);
    int reward = Config::nextReward(config.rewards(wheel), index);

    std::array<int, Segments> amounts;
    int configuredCount = std::min(Segments, int(configured.size()));
    std::copy_n(configured.begin(), configuredCount, amounts.begin());
    // Fills the remaining segments with random amounts. The seed depends only on the spin. So a spin has the
    // same layout each time it is computed.
    constexpr int Wheels = 3, MinAmount = 500;
    Random random(uint64_t(index) * Wheels + wheel);
    for (int i = configuredCount; i < Segments; ++i) amounts[i] = MinAmount + random.range(0, reward);

    // The three highest amounts come from the configuration. Random amounts are used only if fewer than three
    // are configured.
    auto best = highestSegments(amounts, configuredCount < 3 ? Segments : configuredCount);
    // The wheel stops on the last segment that has the amount of this spin.
    int target = Segments - 1;
    while (target >= 0 && amounts[target] != reward) --target;
    bool isRewardMissing = target < 0;
    if (isRewardMissing) {
        // Replaces the amount of one segment. Keeps the three highest amounts, and prefers to replace a
        // duplicate.
        for (int i = 0; i < Segments; ++i) {
            bool isPrize = std::ranges::count(best, i) > 0;
            bool isDuplicate = std::ranges::count(amounts, amounts[i]) > 1;
            if (!isPrize && (target < 0 || isDuplicate)) target = i;
        }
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
