#pragma once

#include "platform/Record.h"

/// What the three wheels pay, and what stands on them.
struct DailySpinWheelConfig {
    enum Wheel : int { Daily, Lucky, Bumper };

    /// What the spins of a player bring, one after the other and then from the start: of the daily wheel, the
    /// lucky one and the bumper wheel.
    std::vector<int> di, si, bi;
    TextMap<int> f;     ///< what so many friends add to the daily spin, in rising order
    std::vector<int> s; ///< the same for days in a row
    /// The amounts on the sixteen segments of each.
    std::vector<int> dwval, swval, bwval;
    int t = 0;  ///< minutes from one free lucky spin to the next
    int nv = 0; ///< lucky spins for a video between two free ones

    const std::vector<int>& results(int wheel) const {
        return wheel == Bumper ? bi : wheel == Lucky ? si : di;
    }
    const std::vector<int>& segments(int wheel) const {
        return wheel == Bumper ? bwval : wheel == Lucky ? swval : dwval;
    }
    /// The one after so many others; 0 in an empty list.
    static int at(const std::vector<int>& list, int64_t count) {
        return list.empty() || count < 0 ? 0 : list[size_t(count % int64_t(list.size()))];
    }

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"di", &Me::di},       {"si", &Me::si},       {"bi", &Me::bi},       {"f", &Me::f}, {"s", &Me::s},
        {"dwval", &Me::dwval}, {"swval", &Me::swval}, {"bwval", &Me::bwval}, {"t", &Me::t}, {"nv", &Me::nv}};
};
