#include "rooms/result/ResultShow.h"

#include <algorithm>

std::vector<ResultShow::Step> ResultShow::schedule(bool hasWon, bool fourSeats, bool isPrivate,
                                                   bool hasChest) {
    // In a row, `Never` means that this step is omitted. `ChestTime` is the number of seconds that the steps
    // with the chest take.
    constexpr double Never = -1, ChestTime = 1.9;
    struct Row {
        Moment moment;
        double withTwo[2], withFour[2]; ///< seconds if lost, and if won
        bool isInPrivate;
    };
    // clang-format off
    static constexpr Row rows[] = {
        {Sides,      { 0.2,   0.2 }, { 0.5,   0.5 }, true},
        {Blow,       { 0.35,  0.35}, { 0.75,  0.75}, true},
        {Crown,      { 0.6,   0.6 }, { 0.5,   0.5 }, true},
        {Names,      { 0.6,   0.6 }, { 1.05,  1.05}, true},
        {Emoji,      { 0.7,   0.7 }, { 3.75,  3.75}, true},
        {Shine,      { 1.3,   1.3 }, { 5.05,  5.05}, true},
        {Coins,      {Never,  1.8 }, {Never,  2.2 }, true},
        {Savings,    { 2.3,   2.5 }, { 2.7,   3.0 }, true},
        {Chest,      {Never,  3.1 }, {Never,  3.6 }, true},
        {ChestRests, {Never,  4.7 }, {Never,  5.2 }, true},
        {Experience, {Never,  3.1 }, {Never,  3.6 }, false},
        {Growth,     { 1.8,   4.4 }, { 2.2,   4.9 }, false},
        {Streak,     { 3.2,   4.5 }, { 3.2,   3.2 }, false},
        {End,        { 4,     4.6 }, { 5.1,   5.1 }, true},
    };
    // clang-format on
    std::vector<Step> steps;
    for (auto& row : rows) {
        auto& times = fourSeats ? row.withFour : row.withTwo;
        double time = times[hasWon ? 1 : 0];
        bool isChestStep = row.moment == Chest || row.moment == ChestRests;
        if (time == Never || (isPrivate && !row.isInPrivate) || (isChestStep && !hasChest)) continue;
        bool followsChest = row.moment >= Experience;
        if (hasChest && followsChest) time += ChestTime;
        steps.push_back({row.moment, time});
    }
    std::ranges::stable_sort(steps, {}, &Step::time);
    return steps;
}
