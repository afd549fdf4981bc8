#pragma once

#include "rules/Decision.h"
#include "rules/Outcome.h"

/// The rules of one kind of match: what happens on the board goes in, what follows from it comes out.
class Rules {
public:
    virtual ~Rules() = default;

    /// Seconds for a shot, unless the striker brings a time of its own.
    static constexpr double TURN_TIME = 30;
    /// Points that end an offline match in `FREESTYLE`.
    static constexpr int FreeStyleTarget = 160;
    /// Scoring shots in a row. A streak that gets there starts anew.
    static constexpr int LongestStreak = 4;

    /// A token fell into a pocket and is off the board.
    virtual Decisions tokenPocketed(int token, int pocket) = 0;
    /// The striker fell into a pocket.
    virtual void strikerPocketed() = 0;
    /// All pieces rest after a shot, or the time for it ran out. The first call opens the match.
    virtual Decisions shotOver() = 0;
    /// The seat to shoot, 0 to 3; -1 before the first turn. Who plays alone always is.
    virtual int shooter() const { return 0; }
    /// Somebody else says who shoots next: the server's record, in an online match.
    virtual void giveTurn(int) {}
    /// The colour that a seat has to pocket; any where each token counts for everybody.
    virtual int colourToPlay(int) const { return Tokens::AnyKind; }
    /// Of a match between two sides. Who plays alone has none: nobody sits on either.
    virtual Outcome outcome() const { return {}; }
    /// Whether each shot has its time.
    virtual bool runsOnTime() const { return true; }
};
