#pragma once

#include "match/rules/TurnRecord.h"
#include "shared/records/StrikerAttributes.h"

#include <vector>

/// Plays a shot as the devices of its match do, to the bit, and says what it comes to.
namespace Referee {

struct Shot {
    int seat = 0;
    float slider = 0; ///< where the striker stands on its base line
    float yaw = 0;    ///< degrees
    float thrust = 0;
    std::optional<StrikerAttributes> striker = {}; ///< the usual one without
};

struct Verdict {
    /// Without counter, time and seats.
    TokensFinalPosition board;
    /// The seat to shoot; -1 when the match is over.
    int next = -1;
    /// Experience earned: "b" to "e", and by whom.
    std::vector<std::pair<char, int>> events;
    /// Until all rests.
    double seconds = 0;
};

/// `match` says what is played: variant, seats and the tokens of each side. Nothing for a board that can't be
/// read, or a shot that no finger could make.
std::optional<Verdict> judge(const MatchState& match, const TokensFinalPosition& before, const Shot& shot);

/// How far the boards of two devices may be apart that have played the same shot; infinite when another token
/// is off the board.
float distance(const TokensFinalPosition& one, const TokensFinalPosition& other);

} // namespace Referee
