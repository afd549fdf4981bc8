#pragma once

#include "rules/QueenRules.h"

/// Puts tokens back on the board after a foul, and takes back their points.
class PutBack : Ruling {
public:
    PutBack(const Ruling& ruling, QueenRules& queenRules) : Ruling(ruling), queenRules(queenRules) {}

    /// Applies the penalty for a pocketed striker: the newest token of the shooter's side goes back. If that
    /// token was the queen's cover, she goes back, too.
    void putCoinBack();
    /// `BW`: puts back the newest token of a colour, no matter which side shot.
    void returnNewestOfColour(int colour);

private:
    void returnNewestOfSeat(int seat);
    int seatToPenalize(int token, int seat) const;
    bool isQueenLostToOpponent() const;
    void returnOrCreditQueen();

    QueenRules& queenRules;
};
