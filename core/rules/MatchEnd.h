#pragma once

#include "rules/PutBack.h"

/// Checks whether a match is over when all pieces rest. If a colour's last token was pocketed too early, such
/// as before the queen, the token goes back and the match continues.
class MatchEnd : Ruling {
public:
    MatchEnd(const Ruling& ruling, PutBack& putBack) : Ruling(ruling), putBack(putBack) {}

    bool isOver();

private:
    bool isOverByColour();
    bool isOverByPoints();

    PutBack& putBack;
};
