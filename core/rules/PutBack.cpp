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

/// Returns the seat that loses the points for a token that goes back. This is the partner of `seat` if only
/// the partner has such a token. Returns -1 if neither has one.
int PutBack::payerFor(int token, int seat) const {
    int colour = Tokens::kindOf(token);
    // In `FREESTYLE`, the black side can have white tokens, too. For these, check seat 0 before seat 2.
    if (match.isBlackSeat(seat) && colour == Tokens::White) seat = 0;
    for (int payer : {seat, match.partnerOf(seat)})
        if (match.isBlackSeat(payer) == match.isBlackSeat(seat) && scores.getPlayerScore(payer) > 0 &&
            scores.getPlayerCoinCountForColor(payer, colour) > 0)
            return payer;
    return -1;
}

/// `BW`: true if the shooter loses the queen's cover, but has also pocketed a token of the other side. The
/// other side then gets the queen.
bool PutBack::coverGoesBack() const {
    int own = match.colourOf(shooter());
    return match.GameMode == GameModeEnum::BW && match.credited(own) == 1 &&
           match.credited(Tokens::otherColour(own)) >= 1;
}

void PutBack::settleQueen() {
    // The shooter loses a queen from an earlier shot by pocketing both the striker and a token of the other
    // side.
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
