#pragma once

#include "rules/Ruling.h"
#include "rules/Streaks.h"

/// Decides where a pocketed queen goes: to a seat, or back to the board.
class QueenRules : Ruling {
public:
    QueenRules(const Ruling& ruling, Streaks& streaks) : Ruling(ruling), streaks(streaks) {}

    /// Puts the queen back on the board if she was pocketed, but isn't credited to a player yet. Returns
    /// whether she was put back.
    bool returnIfUncredited();
    /// Puts the queen back after a foul has undone her cover. The seat loses the points for her.
    void QueenReturn(int seat);
    /// Online: puts the queen back if this shot has pocketed only her. The seat loses the points for her.
    void MultiplayerQueenReturn(int seat);
    /// Credits the queen to the seat that covered her, if there is one.
    void UpdateQueenScore();

private:
    void deductQueen(int seat);

    Streaks& streaks;
};
