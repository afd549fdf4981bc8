#pragma once

#include "records/StrikerAttributes.h"
#include "rules/TurnRecord.h"

#include <vector>

/// Simulates a shot, with exactly the same result as on the players' devices, and applies the rules to it.
///
/// `match` has the variant, the number of seats and the number of tokens. The returned boards have no turn
/// counter, time and next shooter: the caller adds them.
namespace Referee {

struct Shot {
    int seat = 0;
    float slider = 0; ///< position of the striker on its base line
    float yaw = 0;    ///< in degrees
    float thrust = 0;
    std::optional<StrikerAttributes> striker = {}; ///< the standard striker if empty
};

/// Returns the thrust of a shot after the longest possible pull of the striker.
float mostThrust(const std::optional<StrikerAttributes>& striker);

struct Verdict {
    TokensFinalPosition board;
    /// Seat of the next shooter, or -1 if the match is over.
    int nextSeat = -1;
    /// A seat of the winning side, or -1 if the match continues.
    int winnerSeat = -1;
    /// Events that earn experience points, each with the seat of the player. The letters "b" to "e" are
    /// explained at `Decide::FireXpEvent`.
    std::vector<std::pair<char, int>> events;
    /// Duration of the shot, until all tokens are at rest.
    double seconds = 0;
};

/// Returns the board before the first shot.
TokensFinalPosition openingBoard(const MatchState& match);

/// Returns the result of a shot. Returns nothing if the board is invalid, or if no player could make this
/// shot.
std::optional<Verdict> judge(const MatchState& match, const TokensFinalPosition& before, const Shot& shot);

/// Returns the board after a turn without a shot, or nothing if the board is invalid.
std::optional<TokensFinalPosition> skipTurn(const MatchState& match, const TokensFinalPosition& before);

} // namespace Referee
