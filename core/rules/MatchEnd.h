#pragma once

#include "rules/PutBack.h"

/// Checks whether a match is over when all pieces rest. Puts back tokens that must not be pocketed last.
class MatchEnd : Ruling {
public:
    MatchEnd(const Ruling& ruling, PutBack& putBack) : Ruling(ruling), putBack(putBack) {}

    bool isOver();

private:
    bool isOverByColour();
    bool isOverByPoints();

    PutBack& putBack;
};
