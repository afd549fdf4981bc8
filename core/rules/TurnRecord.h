#pragma once

#include "platform/Vec2.h"
#include "records/TokensFinalPosition.h"
#include "rules/MatchRules.h"

#include <array>
#include <optional>

/// Where a token of an online match is between two shots.
struct TokenPlace {
    enum Kind {
        Away, ///< takes no part in the match
        OnBoard,
        Pocketed,
    };
    Kind kind = Away;
    Vec2 spot; ///< on the board

    /// As records have it: "x,height,z".
    std::string text() const;
    /// Nothing for a text that is no place on or off the board.
    static std::optional<TokenPlace> read(std::string_view text);
};

/// A board record, decoded: how an online match stands between two shots. All devices and the server go on
/// from the record, also the one that played the shot, so that the next shot is the same for all.
struct TurnRecord {
    struct Score {
        int score = 0;
        std::array<int, 3> tokens{}; ///< black, white, queens
    };
    struct Streak {
        int count = 0;
        bool missed = false, queen = false;
    };

    /// Whether it says where tokens are; one that it leaves out stays where it is.
    bool hasTokens = false;
    std::array<std::optional<TokenPlace>, Tokens::Count> tokens;
    // By seat. What the record leaves out is nothing scored, or a streak that stays.
    std::array<Score, 4> scores;
    std::array<std::optional<Streak>, 4> streaks;
    bool isQueenHeld = false; ///< she waits for her cover

    /// Whole, or nothing where any part of it can't be read.
    static std::optional<TurnRecord> read(const TokensFinalPosition& record, bool fourSeats);

    /// Has the rules go on from here. `match.currentPlayerTurn` is set by whoever gives the turn.
    void applyTo(MatchState& match, ScoreManager& scores) const;

    /// What a match comes to after a shot; counter, time and seats are left to whoever publishes it.
    static TokensFinalPosition of(const MatchState& match, const ScoreManager& scores,
                                  const std::array<TokenPlace, Tokens::Count>& tokens);
};

/// Points that win a `FREESTYLE` match with so many black and white tokens: 160 with all 18.
int freeStyleTarget(int tokens);
