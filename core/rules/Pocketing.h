#pragma once

#include "rules/Ruling.h"

/// Handles a pocketed token: decides which side is credited, whether the shooter plays again, and who gets
/// the queen.
class Pocketing : Ruling {
public:
    explicit Pocketing(const Ruling& ruling) : Ruling(ruling) {}

    void handlePocketed(int token, int pocket);

private:
    void rememberPocket(int kind, int pocket);
    void countOnlineToken(int kind);
    void handleQueen();
    void creditShooter(int token);
    void creditOpponent(int token);
    void checkQueenCover();
};
