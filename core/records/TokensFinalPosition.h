#pragma once

#include "platform/Record.h"

/// The state of an online match after a shot. The next turn starts from this state.
struct TokensFinalPosition {
    int turnNumber = 0; ///< counter of the turn that starts now; -2 while a skipped turn waits for the server
    long long startTime = 0; ///< server time in Unix milliseconds
    std::string
        shooter;    ///< next shooter's seat letter; "-" while a skipped turn waits, empty after the match
    std::string st; ///< "-1" after a shot
    std::string firstContactTime; ///< time at which the striker first hit something
    int stp = 0;
    int qnc = 0;
    std::string score1, score2, score3, score4;     ///< scores by seat letter, as "score:black:white:queens"
    std::string skippedSeat;                        ///< seat letter of the player whose turn was skipped
    int skippedTurn = 0;                            ///< counter of the skipped turn
    std::string isQueenHeld;                        ///< "1" while the queen waits for her cover, else "0"
    std::string streak1, streak2, streak3, streak4; ///< streaks by seat letter, as "streak:missed:queen"
    std::array<std::string, 19>
        tokens;             ///< positions of the tokens, as "x,height,z": 9 black, 9 white, the queen
    std::string timeRanOut; ///< "1" if the time for the last turn ran out, else "0"

    /// Returns whether the record names a next shooter, so that a turn can start.
    bool hasShooter() const { return !shooter.empty() && shooter != "-"; }

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"c", &Me::turnNumber},
        {"t", &Me::startTime},
        {"u", &Me::shooter},
        {"st", &Me::st},
        {"sfct", &Me::firstContactTime},
        {"stp", &Me::stp},
        {"qnc", &Me::qnc},
        {"i", &Me::score1},
        {"j", &Me::score2},
        {"k", &Me::score3},
        {"l", &Me::score4},
        {"sk", &Me::skippedSeat},
        {"tc", &Me::skippedTurn},
        {"d", &Me::isQueenHeld},
        {"si", &Me::streak1},
        {"sj", &Me::streak2},
        {"skk", &Me::streak3},
        {"sl", &Me::streak4},
        {"f0", &Me::tokens, 0},
        {"f1", &Me::tokens, 1},
        {"f2", &Me::tokens, 2},
        {"f3", &Me::tokens, 3},
        {"f4", &Me::tokens, 4},
        {"f5", &Me::tokens, 5},
        {"f6", &Me::tokens, 6},
        {"f7", &Me::tokens, 7},
        {"f8", &Me::tokens, 8},
        {"f9", &Me::tokens, 9},
        {"f10", &Me::tokens, 10},
        {"f11", &Me::tokens, 11},
        {"f12", &Me::tokens, 12},
        {"f13", &Me::tokens, 13},
        {"f14", &Me::tokens, 14},
        {"f15", &Me::tokens, 15},
        {"f16", &Me::tokens, 16},
        {"f17", &Me::tokens, 17},
        {"f18", &Me::tokens, 18},
        {"mi", &Me::timeRanOut},
    };
};
