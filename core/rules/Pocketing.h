#pragma once

#include "rules/Ruling.h"

/// Handles a pocketed token: decides which side is credited, whether the shooter plays again, and who gets
/// the queen.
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
