#pragma once

#include "platform/Record.h"

/// Settings of the daily, the lucky and the bumper wheel.
struct DailySpinWheelConfig {
    enum Wheel : int { Daily, Lucky, Bumper };

    /// One list for each wheel: the coins for a player's first spin, second spin and so on. After the last
    /// entry, the list starts again.
    std::vector<int> dailyRewards, luckyRewards, bumperRewards;
    TextMap<int> friendBonuses;     ///< bonus for the daily spin by number of friends, in rising order
    std::vector<int> streakBonuses; ///< bonus for the daily spin by number of days in a row
    /// Amounts on the sixteen segments of each wheel.
    std::vector<int> dailySegments, luckySegments, bumperSegments;
    int freeSpinMinutes = 0; ///< minutes between two free lucky spins
    int videoSpins = 0;      ///< lucky spins that videos can bring between two free spins

    const std::vector<int>& rewards(int wheel) const {
        return wheel == Bumper ? bumperRewards : wheel == Lucky ? luckyRewards : dailyRewards;
    }
    const std::vector<int>& segments(int wheel) const {
        return wheel == Bumper ? bumperSegments : wheel == Lucky ? luckySegments : dailySegments;
    }
    /// Returns the reward of the next spin for a player who has made `spinsMade` spins. Returns 0 if the list
    /// is empty.
    static int nextReward(const std::vector<int>& list, int64_t spinsMade) {
        return list.empty() || spinsMade < 0 ? 0 : list[size_t(spinsMade % int64_t(list.size()))];
    }

    template <class Me>
    static inline const Field<Me> fields[] = {{"di", &Me::dailyRewards},     {"si", &Me::luckyRewards},
                                              {"bi", &Me::bumperRewards},    {"f", &Me::friendBonuses},
                                              {"s", &Me::streakBonuses},     {"dwval", &Me::dailySegments},
                                              {"swval", &Me::luckySegments}, {"bwval", &Me::bumperSegments},
                                              {"t", &Me::freeSpinMinutes},   {"nv", &Me::videoSpins}};
};
