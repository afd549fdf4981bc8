#pragma once

#include "rules/PutBack.h"

/// Whether a match is over when the board rests. Tokens that may not be the last ones go back first.
class MatchEnd : Ruling {
public:
    MatchEnd(const Ruling& ruling, PutBack& putBack) : Ruling(ruling), putBack(putBack) {}

    bool isOver();
    /// Who won an offline match that is over, 0 or 2; -1 is a draw, which only `FREESTYLE` knows.
    int winner() const;

private:
    bool isOverByColour();
    bool isOverByPoints();

    PutBack& putBack;
};
