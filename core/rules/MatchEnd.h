#pragma once

#include "rules/PutBack.h"

/// Whether a match is over when the board rests. Tokens that may not be the last ones go back first.
class MatchEnd : Ruling {
public:
    MatchEnd(const Ruling& ruling, PutBack& putBack) : Ruling(ruling), putBack(putBack) {}

    bool isOver();

private:
    bool isOverByColour();
    bool isOverByPoints();

    PutBack& putBack;
};
