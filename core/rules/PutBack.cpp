#include "rules/PutBack.h"

void PutBack::putCoinBack() {
    if (!match.isStrikerPotted) return;
    match.isStrikerPotted = false;
    if (match.whoHasQueen >= 0 && coverGoesBack()) match.whoHasQueen = match.opponentOf(match.whoHasQueen);
    takeNewestFrom(shooter());
    settleQueen();
}

void PutBack::putColourBack(int colour) {
    if (match.GameMode != GameModeEnum::BW) return;
    takeNewestFrom(match.colourOf(shooter()) == colour ? shooter() : match.opponentOf(shooter()));
}

void PutBack::takeNewestFrom(int seat) {
    auto& potted = match.pottedBy(seat);
    if (potted.empty()) return;
    int token = potted.back(), colour = Tokens::kindOf(token);
    potted.pop_back();
    if (int payer = payerFor(token, seat); payer >= 0) scores.deductPlayerScore(payer, colour);
    --match.credited(colour);
    returnToken(token);
}

/// Returns the seat that loses the points for a token that goes back. Of two partners, this is the first one
/// who has such a token and any points. Returns -1 if neither has.
int PutBack::payerFor(int token, int seat) const {
    int colour = Tokens::kindOf(token);
    // If the black side loses a white token, seat 0 is checked first.
    if (match.isBlackSeat(seat) && colour == Tokens::White) seat = 0;
    for (int payer : {seat, match.partnerOf(seat)})
        if (match.isBlackSeat(payer) == match.isBlackSeat(seat) && scores.getPlayerScore(payer) > 0 &&
            scores.getPlayerCoinCountForColor(payer, colour) > 0)
            return payer;
    return -1;
}

/// `BW`: true if the queen's cover goes back, and the queen goes to the other side. The cover was the
/// shooter's only token of this turn, and the other side was credited with a token, too.
bool PutBack::coverGoesBack() const {
    int own = match.colourOf(shooter());
    return match.GameMode == GameModeEnum::BW && match.credited(own) == 1 &&
           match.credited(Tokens::other(own)) >= 1;
}

void PutBack::settleQueen() {
    // True if the queen fell in an earlier shot, and this shot pocketed both the striker and a token of the
    // other side.
    bool forfeited = match.GameMode == GameModeEnum::BW && !match.isQueenSameTurn && match.isInFoul;
    if (forfeited && (match.isQueenHolding || match.isCoverPotteJust)) match.whoHasQueen = -1;
    if (forfeited && match.isQueenHolding) queen.putBack();

    if (match.isCoverPotteJust) {
        bool nothingLeft = match.TempBlackToken < 1 && match.TempWhiteToken < 1;
        if (nothingLeft || match.whoHasQueen < 0) {
            match.whoHasQueen = -1;
            queen.QueenReturn(shooter());
            return;
        }
    }
    queen.UpdateQueenScore();
}
