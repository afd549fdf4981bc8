#pragma once

#include "records/StrikerAttributes.h"
#include "rules/TurnRecord.h"

#include <vector>

/// Plays a shot as the devices of its match do, to the bit, and says what it comes to.
///
/// `match` says what is played: variant, seats and the tokens of each side. Boards come without counter, time
/// and seats, which are left to whoever publishes them.
namespace Referee {

struct Shot {
    int seat = 0;
    float slider = 0; ///< where the striker stands on its base line
    float yaw = 0;    ///< degrees
    float thrust = 0;
    std::optional<StrikerAttributes> striker = {}; ///< the usual one without
};

/// Of the longest pull.
float mostThrust(const std::optional<StrikerAttributes>& striker);

struct Verdict {
    TokensFinalPosition board;
    /// The seat to shoot; -1 when the match is over.
    int next = -1;
    /// A seat of the side that has won; -1 when the match goes on.
    int winner = -1;
    /// Experience earned: "b" to "e", and by whom.
    std::vector<std::pair<char, int>> events;
    /// Until all rests.
    double seconds = 0;
};

/// How the tokens lie before the first shot.
TokensFinalPosition opening(const MatchState& match);

/// Nothing for a board that can't be read, or a shot that no finger could make.
std::optional<Verdict> judge(const MatchState& match, const TokensFinalPosition& before, const Shot& shot);

/// The board after a turn that ended without a shot. Nothing for a board that can't be read.
std::optional<TokensFinalPosition> skip(const MatchState& match, const TokensFinalPosition& before);

} // namespace Referee
