#include "rules/PutBack.h"

void PutBack::putCoinBack() {
    if (!match.isStrikerPotted) return;
    match.isStrikerPotted = false;
    if (match.whoHasQueen >= 0 && isQueenLostToOpponent())
        match.whoHasQueen = match.opponentOf(match.whoHasQueen);
    returnNewestOfSeat(shooter());
    returnOrCreditQueen();
}

void PutBack::returnNewestOfColour(int colour) {
    if (match.GameMode != GameModeEnum::BW) return;
    returnNewestOfSeat(match.colourOf(shooter()) == colour ? shooter() : match.opponentOf(shooter()));
}

/// Puts the last token that was credited to this seat's side back on the board, and takes its points away.
void PutBack::returnNewestOfSeat(int seat) {
    auto& potted = match.pottedBy(seat); // in a match of four, includes the partner's tokens
    if (potted.empty()) return;
    int token = potted.back(), colour = Tokens::kindOf(token);
    potted.pop_back();
    if (int penalizedSeat = seatToPenalize(token, seat); penalizedSeat >= 0)
        scores.deductPlayerScore(penalizedSeat, colour);
    --match.creditedCount(colour);
    returnToken(token);
}

/// Returns the seat that loses the points for a token that goes back. This is the partner of `seat` if only
/// the partner has such a token. Returns -1 if neither has one.
int PutBack::seatToPenalize(int token, int seat) const {
    int colour = Tokens::kindOf(token);
    // In `FREESTYLE`, the black side can have white tokens, too. For these, check seat 0 before seat 2.
    if (match.isBlackSeat(seat) && colour == Tokens::White) seat = 0;
    for (int candidate : {seat, match.partnerOf(seat)}) {
        // In a match of two, `partnerOf` returns the opponent.
        bool isSameSide = match.isBlackSeat(candidate) == match.isBlackSeat(seat);
        if (isSameSide && scores.getPlayerScore(candidate) > 0 &&
            scores.getPlayerCoinCountForColor(candidate, colour) > 0)
            return candidate;
    }
    return -1;
}

/// `BW`: true if the shooter loses the queen's cover, but has also pocketed a token of the other side. The
/// other side then gets the queen.
bool PutBack::isQueenLostToOpponent() const {
    int ownColour = match.colourOf(shooter());
    return match.GameMode == GameModeEnum::BW && match.creditedCount(ownColour) == 1 &&
           match.creditedCount(Tokens::otherColour(ownColour)) >= 1;
}

/// Decides about the queen after a shot that pocketed the striker: she goes back on the board, or a side gets
/// her.
void PutBack::returnOrCreditQueen() {
    // The shooter loses a queen from an earlier shot by pocketing both the striker and a token of the other
    // side.
    bool isQueenForfeited = match.GameMode == GameModeEnum::BW && !match.isQueenSameTurn && match.isInFoul;
    if (isQueenForfeited && (match.isQueenHolding || match.isCoverPotteJust))
        match.whoHasQueen = -1; // neither side gets her
    if (isQueenForfeited && match.isQueenHolding) queenRules.returnIfUncredited();

    if (match.isCoverPotteJust) {
        // This shot has pocketed the queen's cover. If the cover has gone back, the queen goes back, too.
        // `TempBlackToken` and `TempWhiteToken` count this shot's tokens, minus those that went back.
        bool hasNoCreditLeft = match.TempBlackToken < 1 && match.TempWhiteToken < 1;
        if (hasNoCreditLeft || match.whoHasQueen < 0) {
            match.whoHasQueen = -1;
            queenRules.QueenReturn(shooter());
            return;
        }
    }
    queenRules.UpdateQueenScore();
}
