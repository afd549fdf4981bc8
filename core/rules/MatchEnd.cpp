#include "rules/MatchEnd.h"

bool MatchEnd::isOver() { return match.isFreeStyle() ? isOverByPoints() : isOverByColour(); }

/// Over when a colour is gone, and the queen not after it.
bool MatchEnd::isOverByColour() {
    const int own = match.colourOf(shooter()), theirs = Tokens::other(own);
    const bool ownGone = match.board.count(own) == 0, theirsGone = match.board.count(theirs) == 0;
    if (!ownGone && !theirsGone) return false;

    if (match.queenCoinAvailable() > 0) {
        // The last of a colour may not fall before the queen. Who took the other side's pays with one more.
        if (ownGone) putBack.putColourBack(own);
        if (theirsGone) putBack.putColourBack(theirs);
        if (theirsGone) putBack.putColourBack(own);
        call(Callout::Foul);
        match.isSameTurn = match.isStrikerPotted = false;
        return false;
    }

    const bool striker = match.isStrikerPotted;
    if (ownGone && theirsGone && striker && match.isCoverPotteJust && !match.isQueenSameTurn) {
        // The shot that covered the queen with the last tokens does not count.
        putBack.putColourBack(own);
        putBack.putColourBack(theirs);
        match.isSameTurn = false;
        return false;
    }
    if (match.isInFoul && match.isQueenHolding && !match.isQueenSameTurn) {
        // The queen waited for her cover, and the other side's last token is none.
        if (!striker) putBack.putColourBack(own);
        putBack.putColourBack(theirs);
        match.whoHasQueen = -1;
        return false;
    }
    if (!striker) return true;

    // The last own token fell with the striker: it goes back with the turn.
    if (ownGone && !theirsGone) return false;
    putBack.putCoinBack();
    return true;
}

/// Over when a side has the points or, at the latest, when the board is empty.
bool MatchEnd::isOverByPoints() {
    if (!match.IsOnlineMode && hasFreeStyleWinner()) return true;
    if (match.blackCoinsAvailable() + match.whiteCoinsAvailable() > 0) return false;
    if (match.queenCoinAvailable() == 0) return !match.isStrikerPotted;
    // The queen may not be the last one.
    match.isStrikerPotted = true;
    putBack.putCoinBack();
    match.isSameTurn = false;
    return false;
}
