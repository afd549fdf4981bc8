#pragma once

#include "rules/Decision.h"
#include "rules/Outcome.h"

/// The rules of one kind of match. The match reports events on the board, and the rules return decisions.
class Rules {
public:
    virtual ~Rules() = default;

    /// Seconds for a shot, unless the player's striker has its own time.
    static constexpr double TURN_TIME = 30;
    /// Points that win an offline match in `FREESTYLE`.
    static constexpr int FreeStyleTarget = 160;
    /// Longest streak of scoring shots. The streak then restarts at 0.
    static constexpr int LongestStreak = 4;

    /// Call this when a token has been pocketed and is no longer on the board.
    virtual Decisions tokenPocketed(int token, int pocket) = 0;
    /// Call this when the striker has been pocketed.
    virtual void strikerPocketed() = 0;
    /// Call this after a shot, when all pieces rest or the time has run out. The first call starts the match.
    virtual Decisions shotOver() = 0;
    /// Returns the seat whose turn it is, 0 to 3, or -1 before the first turn. Always 0 if there is only one
    /// player.
    virtual int shooter() const { return 0; }
    /// Sets the next shooter. Used in online matches, where the server's record decides who shoots.
    virtual void setShooter(int) {}
    /// Returns the colour that a seat has to pocket, or `AnyKind` if the player can pocket any token.
    virtual int colourToPlay(int) const { return Tokens::AnyKind; }
    /// Returns the result of a match between two sides. If there is only one player, both sides are empty.
    virtual Outcome outcome() const { return {}; }
    /// True if there is a time limit for each shot.
    virtual bool hasTimeLimit() const { return true; }
};
