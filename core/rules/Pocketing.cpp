#include "rules/Pocketing.h"

void Pocketing::pocketed(int token, int pocket) {
    int kind = Tokens::kindOf(token);
    match.board.reset(token);
    if (match.isLocalShot()) rememberPocket(kind, pocket);
    if (match.IsOnlineMode) tally(kind);

    if (match.GameMode == GameModeEnum::DISCPOOL && !match.firstPottedToken) {
        match.firstPottedToken = true;
        match.isWhitePottedFirst = kind == Tokens::White;
    }
    ++match.turnPottedTotal;
    if (kind != Tokens::Red) ++match.turnPotted(kind);

    if (kind == Tokens::Red)
        queenFell();
    else if (match.isFreeStyle() || kind == match.colourOf(shooter()))
        earn(token);
    else
        giveToOwner(token);

    if (match.isQueenHolding) lookForCover();
}

void Pocketing::rememberPocket(int kind, int pocket) {
    if (kind == Tokens::Red)
        match.QueenPocket = pocket;
    else
        (kind == Tokens::Black ? match.BlackPocketList : match.WhitePocketList).push_back(pocket);
}

void Pocketing::tally(int kind) {
    bool queenFirst = kind == Tokens::Red && match.OnlineTotalPottedTokens == 0;
    ++match.OnlineTotalPottedTokens;
    match.MqueenObjectRef = queenFirst;
    bool counts = queenFirst || match.isFreeStyle() || kind == match.colourOf(match.localSeat);
    if (counts && match.isLocalShot()) decide(Decide::TallyToken{});
}

void Pocketing::queenFell() {
    match.queenObjectRef = match.isQueenHolding = true;
    match.isQueenSameTurn = true;
    match.isSameTurn = true;
}

void Pocketing::earn(int token) {
    int colour = Tokens::kindOf(token);
    match.isSameTurn = true;
    match.pottedBy(shooter()).push_back(token);
    ++match.credited(colour);
    scores.setPlayerScore(shooter(), colour);
}

void Pocketing::giveToOwner(int token) {
    int colour = Tokens::kindOf(token), owner = match.opponentOf(shooter());
    match.isInFoul = true;
    match.pottedBy(owner).push_back(token);
    ++match.credited(colour);
    scores.setPlayerScore(owner, colour);
}

/// Checks whether the queen is covered now. A token that fell before her in the same shot covers her, too.
void Pocketing::lookForCover() {
    int own = match.colourOf(shooter()), theirs = Tokens::otherColour(own);
    bool covered = match.turnPotted(own) > 0;
    if (match.GameMode != GameModeEnum::BW) covered |= match.turnPotted(theirs) > 0;

    if (covered) {
        match.whoHasQueen = shooter();
        match.isQueenHolding = false;
        match.isCoverPotteJust = true;
        if (!match.IsOnlineMode && !match.isBlackSeat(shooter())) decide(Decide::MarkQueen{shooter()});
    } else if (match.turnPotted(theirs) > 0) {
        // Only tokens of the other side fell. If the queen fell in this shot, too, the other side gets her.
        if (match.isQueenSameTurn) match.whoHasQueen = match.opponentOf(shooter());
        match.isSameTurn = false;
    }
}
