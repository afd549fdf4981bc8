#include "rules/QueenRules.h"

bool QueenRules::returnIfUncredited() {
    if (!match.queenObjectRef) return false;
    match.queenObjectRef = false;
    returnToken(Tokens::Queen);
    return true;
}

void QueenRules::QueenReturn(int seat) {
    if (returnIfUncredited()) deductQueen(seat);
}

void QueenRules::MultiplayerQueenReturn(int seat) {
    if (match.MqueenObjectRef) {
        match.MqueenObjectRef = match.queenObjectRef = false;
        returnToken(Tokens::Queen);
        deductQueen(seat);
    }
    match.OnlineTotalPottedTokens = 0;
}

void QueenRules::deductQueen(int seat) {
    if (!match.IsOnlineMode) decide(Decide::MarkQueen{-1});
    scores.setPlayerScore(seat, Tokens::CoverMissed);
}

void QueenRules::UpdateQueenScore() {
    int seat = match.whoHasQueen;
    match.whoHasQueen = -1; // so that she is credited only once
    if (seat < 0) return;

    if (match.IsOnlineMode) {
        if (seat == shooter()) streaks.reportQueenCovered();
    } else {
        decide(Decide::MarkQueen{seat});
    }
    scores.setPlayerScore(seat, Tokens::Red);
    if (match.QueenPocket >= 0)
        decide(Decide::FlyToken{
            .kind = Tokens::Red, .panelSeat = panelOf(seat), .pocket = match.QueenPocket, .order = 0});
    match.QueenPocket = -1;
    match.isQueenHolding = match.queenObjectRef = false;

    // The callout praises the shooter for covering the queen, unless the match is over.
    bool isPraised = match.IsOnlineMode ? seat == shooter() : !match.isInFoul;
    if (!isPraised) return;
    // In an offline `FREESTYLE` match, the queen's points may have just decided the match. `isGameOver` isn't
    // set yet then.
    bool isWon = match.isFreeStyle() && !match.IsOnlineMode ? hasFreeStyleWinner() : match.isGameOver;
    if (!isWon) showCallout(Callout::Queen);
}
