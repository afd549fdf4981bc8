#pragma once

#include "platform/Record.h"

/// Settings of the daily, the lucky and the bumper wheel.
struct DailySpinWheelConfig {
    enum Wheel : int { Daily, Lucky, Bumper };

    /// One list for each wheel: the coins for a player's first spin, second spin and so on. After the last
    /// entry, the list starts again.
    std::vector<int> di, si, bi;
    TextMap<int> f;     ///< bonus for the daily spin by number of friends, in rising order
    std::vector<int> s; ///< bonus for the daily spin by number of days in a row
    /// Amounts on the sixteen segments of each wheel.
    std::vector<int> dwval, swval, bwval;
    int t = 0;  ///< minutes between two free lucky spins
    int nv = 0; ///< lucky spins that videos can bring between two free spins

    const std::vector<int>& results(int wheel) const {
        return wheel == Bumper ? bi : wheel == Lucky ? si : di;
    }
    const std::vector<int>& segments(int wheel) const {
        return wheel == Bumper ? bwval : wheel == Lucky ? swval : dwval;
    }
    /// Returns the reward of the next spin for a player who has made `count` spins. Returns 0 if the list is
    /// empty.
    static int at(const std::vector<int>& list, int64_t count) {
        return list.empty() || count < 0 ? 0 : list[size_t(count % int64_t(list.size()))];
    }

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"di", &Me::di},       {"si", &Me::si},       {"bi", &Me::bi},       {"f", &Me::f}, {"s", &Me::s},
        {"dwval", &Me::dwval}, {"swval", &Me::swval}, {"bwval", &Me::bwval}, {"t", &Me::t}, {"nv", &Me::nv}};
};
