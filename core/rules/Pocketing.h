#pragma once

#include "rules/Ruling.h"

/// What a token means that falls into a pocket: whose it is, whether the shooter goes on, and who gets the
/// queen.
class Pocketing : Ruling {
public:
    explicit Pocketing(const Ruling& ruling) : Ruling(ruling) {}

    void pocketed(int token, int pocket);

private:
    void rememberPocket(int kind, int pocket);
    void tally(int kind);
    void queenFell();
    void earn(int token);
    void giveToOwner(int token);
    void lookForCover();
};
