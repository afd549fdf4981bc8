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

/// The seat that loses the points: of two partners the first who has such a token and any points, -1 when
/// nobody has.
int PutBack::payerFor(int token, int seat) const {
    int colour = Tokens::kindOf(token);
    // The black side answers for white tokens with seat 0 first.
    if (match.isBlackSeat(seat) && colour == Tokens::White) seat = 0;
    for (int payer : {seat, match.partnerOf(seat)})
        if (match.isBlackSeat(payer) == match.isBlackSeat(seat) && scores.getPlayerScore(payer) > 0 &&
            scores.getPlayerCoinCountForColor(payer, colour) > 0)
            return payer;
    return -1;
}

/// `BW`: the shooter's only token is about to go back, and the other side got one: the queen changes sides.
bool PutBack::coverGoesBack() const {
    int own = match.colourOf(shooter());
    return match.GameMode == GameModeEnum::BW && match.credited(own) == 1 &&
           match.credited(Tokens::other(own)) >= 1;
}

void PutBack::settleQueen() {
    // She fell in an earlier shot, and this one was a foul in every way.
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
