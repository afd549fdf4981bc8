#pragma once

#include "rules/QueenRules.h"

/// Tokens that a foul puts back on the board, with their points.
class PutBack : Ruling {
public:
    PutBack(const Ruling& ruling, QueenRules& queen) : Ruling(ruling), queen(queen) {}

    /// The price of a pocketed striker: the newest token of the shooter's side, and the queen if that token
    /// was her cover.
    void putCoinBack();
    /// `BW`: the newest token of a colour, whoever shot.
    void putColourBack(int colour);

private:
    void takeNewestFrom(int seat);
    int payerFor(int token, int seat) const;
    bool coverGoesBack() const;
    void settleQueen();

    QueenRules& queen;
};
