#pragma once

#include "rules/PutBack.h"

/// Checks after a shot whether the match is over. If the queen isn't covered yet, the last token of a colour
/// goes back on the board, and the match continues.
class MatchEnd : Ruling {
public:
    MatchEnd(const Ruling& ruling, PutBack& putBack) : Ruling(ruling), putBack(putBack) {}

    bool checkOver();

private:
    bool checkColours();
    bool checkPoints();

    PutBack& putBack;
};
