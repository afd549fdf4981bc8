#include "rules/Pocketing.h"

/// Updates the match after a token was pocketed. The striker isn't a token.
void Pocketing::handlePocketed(int token, int pocket) {
    int kind = Tokens::kindOf(token);
    match.board.reset(token);
    if (match.isLocalShot()) rememberPocket(kind, pocket); // a copy of the token later flies from there
    if (match.IsOnlineMode) countOnlineToken(kind);

    // In `DISCPOOL`, the colour that falls first in the last shot wins if both sides have equal points.
    if (match.GameMode == GameModeEnum::DISCPOOL && !match.firstPottedToken) {
        match.firstPottedToken = true;
        match.isWhitePottedFirst = kind == Tokens::White;
    }
    ++match.turnPottedTotal;
    if (kind != Tokens::Red) ++match.turnPotted(kind);

    if (kind == Tokens::Red)
        handleQueen();
    else if (match.isFreeStyle() || kind == match.colourOf(shooter()))
        creditShooter(token);
    else
        creditOpponent(token);

    if (match.isQueenHolding) checkQueenCover();
}

void Pocketing::rememberPocket(int kind, int pocket) {
    if (kind == Tokens::Red)
        match.QueenPocket = pocket;
    else
        (kind == Tokens::Black ? match.BlackPocketList : match.WhitePocketList).push_back(pocket);
}

/// Counts a pocketed token of an online match. Also reports it for the daily tasks, although the server
/// counts by itself now.
void Pocketing::countOnlineToken(int kind) {
    bool isQueenFirst = kind == Tokens::Red && match.OnlineTotalPottedTokens == 0;
    ++match.OnlineTotalPottedTokens;
    match.MqueenObjectRef = isQueenFirst;
    bool isForDailyTasks = isQueenFirst || match.isFreeStyle() || kind == match.colourOf(match.localSeat);
    if (isForDailyTasks && match.isLocalShot()) decide(Decide::CountDailyToken{});
}

void Pocketing::handleQueen() {
    match.queenObjectRef = match.isQueenHolding = true;
    match.isQueenSameTurn = true;
    match.isSameTurn = true;
}

void Pocketing::creditShooter(int token) {
    int colour = Tokens::kindOf(token);
    match.isSameTurn = true;
    match.pottedBy(shooter()).push_back(token);
    ++match.creditedCount(colour);
    scores.setPlayerScore(shooter(), colour);
}

void Pocketing::creditOpponent(int token) {
    int colour = Tokens::kindOf(token), opponent = match.opponentOf(shooter());
    match.isInFoul = true;
    match.pottedBy(opponent).push_back(token);
    ++match.creditedCount(colour);
    scores.setPlayerScore(opponent, colour);
}

/// Checks whether the queen is covered now. A token that fell before her in the same shot covers her, too.
void Pocketing::checkQueenCover() {
    int ownColour = match.colourOf(shooter()), opponentColour = Tokens::otherColour(ownColour);
    bool isCovered = match.turnPotted(ownColour) > 0;
    bool isAnyColourCover = match.GameMode != GameModeEnum::BW;
    if (isAnyColourCover) isCovered |= match.turnPotted(opponentColour) > 0;

    if (isCovered) {
        match.whoHasQueen = shooter();
        match.isQueenHolding = false;
        match.isCoverPotteJust = true; // if a foul puts the cover back, the queen goes back, too
        // Offline, white's panel shows the queen immediately. Black's panel shows her after the shot, when
        // `QueenRules` credits her.
        if (!match.IsOnlineMode && !match.isBlackSeat(shooter())) decide(Decide::MarkQueen{shooter()});
    } else if (match.turnPotted(opponentColour) > 0) {
        // Only tokens of the other side fell. If the queen fell in this shot, too, the other side gets her.
        if (match.isQueenSameTurn) match.whoHasQueen = match.opponentOf(shooter());
        match.isSameTurn = false;
    }
}
