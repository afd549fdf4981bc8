#pragma once

#include "platform/Record.h"

/// The state of an online match after a shot. The next turn starts from this state.
struct TokensFinalPosition {
    int c = 0;        ///< counter of the turn that starts now; -2 while a skipped turn waits for the server
    long long t = 0;  ///< server time in Unix milliseconds
    std::string u;    ///< next shooter's seat letter; "-" while a skipped turn waits, empty after the match
    std::string st;   ///< "-1" after a shot
    std::string sfct; ///< time at which the striker first hit something
    int stp = 0;
    int qnc = 0;
    std::string i, j, k, l;        ///< scores by seat letter, as "score:black:white:queens"
    std::string sk;                ///< seat letter of the player whose turn was skipped
    int tc = 0;                    ///< counter of the skipped turn
    std::string d;                 ///< "1" while the queen waits for her cover, else "0"
    std::string si, sj, skk, sl;   ///< streaks by seat letter, as "streak:missed:queen"
    std::array<std::string, 19> f; ///< positions of the tokens, as "x,height,z": 9 black, 9 white, the queen
    std::string mi;                ///< "1" if the time for the last turn ran out, else "0"

    /// Returns whether the record names a next shooter, so that a turn can start.
    bool hasShooter() const { return !u.empty() && u != "-"; }

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"c", &Me::c},       {"t", &Me::t},       {"u", &Me::u},       {"st", &Me::st},
        {"sfct", &Me::sfct}, {"stp", &Me::stp},   {"qnc", &Me::qnc},   {"i", &Me::i},
        {"j", &Me::j},       {"k", &Me::k},       {"l", &Me::l},       {"sk", &Me::sk},
        {"tc", &Me::tc},     {"d", &Me::d},       {"si", &Me::si},     {"sj", &Me::sj},
        {"skk", &Me::skk},   {"sl", &Me::sl},     {"f0", &Me::f, 0},   {"f1", &Me::f, 1},
        {"f2", &Me::f, 2},   {"f3", &Me::f, 3},   {"f4", &Me::f, 4},   {"f5", &Me::f, 5},
        {"f6", &Me::f, 6},   {"f7", &Me::f, 7},   {"f8", &Me::f, 8},   {"f9", &Me::f, 9},
        {"f10", &Me::f, 10}, {"f11", &Me::f, 11}, {"f12", &Me::f, 12}, {"f13", &Me::f, 13},
        {"f14", &Me::f, 14}, {"f15", &Me::f, 15}, {"f16", &Me::f, 16}, {"f17", &Me::f, 17},
        {"f18", &Me::f, 18}, {"mi", &Me::mi},
    };
};
