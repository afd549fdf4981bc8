#pragma once

#include "platform/Vec2.h"
#include "records/TokensFinalPosition.h"
#include "rules/MatchRules.h"

#include <array>
#include <optional>

/// The position of a token between two shots of an online match.
struct TokenState {
    enum Kind {
        Unused, ///< not used in this match
        OnBoard,
        Pocketed,
    };
    Kind kind = Unused;
    Vec2 position; ///< position on the board

    /// Returns the position as it is written in records: "x,height,z".
    std::string encode() const;
    /// Reads a position from a record. Returns nothing if the text isn't a valid position.
    static std::optional<TokenState> decode(std::string_view text);
};

/// A decoded board record: the state of an online match between two shots. All devices and the server
/// continue from this record, even the device that played the shot. So the next shot is the same for all.
struct TurnRecord {
    struct Score {
        int score = 0;
        std::array<int, 3> tokens{}; ///< black, white, queens
    };
    struct Streak {
        int count = 0;
        bool hasLostTurn = false, includesQueen = false;
    };

    /// True if the record contains positions of tokens. Otherwise, `applyTo` doesn't change tokens and
    /// scores.
    bool hasTokens = false;
    /// A token without a position in the record stays where it is.
    std::array<std::optional<TokenState>, Tokens::Count> tokens;
    // By seat. A seat without a score in the record has no points. A seat without a streak in the record
    // keeps its old streak.
    std::array<Score, 4> scores;
    std::array<std::optional<Streak>, 4> streaks;
    bool isQueenHeld = false; ///< the queen is pocketed, but not covered yet

    /// Decodes a record. Returns nothing if any part of the record is invalid.
    static std::optional<TurnRecord> decode(const TokensFinalPosition& record, bool fourSeats);

    /// Replaces the state of `match` and `scores` with this record, except for `match.currentPlayerTurn`. The
    /// caller sets `currentPlayerTurn` when the turn starts.
    void applyTo(MatchState& match, ScoreManager& scores) const;

    /// Creates the record of a match after a shot. The caller sets the record's turn counter, time and seats
    /// before publishing it.
    static TokensFinalPosition encode(const MatchState& match, const ScoreManager& scores,
                                      const std::array<TokenState, Tokens::Count>& tokens);
};

/// Returns the points that win a `FREESTYLE` match with this number of black and white tokens. With all 18
/// tokens, this is 160.
int freeStyleTarget(int tokens);
