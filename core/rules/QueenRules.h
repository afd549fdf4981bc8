#pragma once

#include "rules/Ruling.h"
#include "rules/Streaks.h"

/// Where the queen goes once she has fallen: to a seat, or back to the board.
class QueenRules : Ruling {
public:
    QueenRules(const Ruling& ruling, Streaks& streaks) : Ruling(ruling), streaks(streaks) {}

    /// Puts her back, if she lies beside the board.
    bool putBack();
    /// The same after a cover that a foul undid, which costs the seat.
    void QueenReturn(int seat);
    /// Online, when she was the only token of the shot.
    void MultiplayerQueenReturn(int seat);
    /// Gives her to the seat that covered her, if one did.
    void UpdateQueenScore();

private:
    void coverMissed(int seat);

    Streaks& streaks;
};
