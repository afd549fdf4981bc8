#include "rules/MatchEnd.h"

bool MatchEnd::isOver() { return match.isFreeStyle() ? isOverByPoints() : isOverByColour(); }

/// True if all tokens of one colour and the queen are pocketed. If a colour's last token was pocketed too
/// early, such as before the queen, the token goes back and the match continues.
bool MatchEnd::isOverByColour() {
    const int own = match.colourOf(shooter()), theirs = Tokens::other(own);
    const bool ownGone = match.board.count(own) == 0, theirsGone = match.board.count(theirs) == 0;
    if (!ownGone && !theirsGone) return false;

    if (match.queenCoinAvailable() > 0) {
        // The last token of a colour must not be pocketed before the queen, so it goes back. If it belonged
        // to the other side, the shooter also loses a token of their own colour.
        if (ownGone) putBack.putColourBack(own);
        if (theirsGone) putBack.putColourBack(theirs);
        if (theirsGone) putBack.putColourBack(own);
        call(Callout::Foul);
        match.isSameTurn = match.isStrikerPotted = false;
        return false;
    }

    const bool striker = match.isStrikerPotted;
    if (ownGone && theirsGone && striker && match.isCoverPotteJust && !match.isQueenSameTurn) {
        // This shot covered the queen and pocketed the last tokens of both colours, but also the striker. So
        // the last token of each colour goes back.
        putBack.putColourBack(own);
        putBack.putColourBack(theirs);
        match.isSameTurn = false;
        return false;
    }
    if (match.isInFoul && match.isQueenHolding && !match.isQueenSameTurn) {
        // The queen still needs a cover, and a token of the other side can't cover her. So the newest token
        // of each side goes back. If the striker fell, too, `putCoinBack` puts back the shooter's token
        // later.
        if (!striker) putBack.putColourBack(own);
        putBack.putColourBack(theirs);
        match.whoHasQueen = -1;
        return false;
    }
    if (!striker) return true;

    // The shooter's last token fell together with the striker. The match continues: the token goes back, and
    // the turn passes.
    if (ownGone && !theirsGone) return false;
    putBack.putCoinBack();
    return true;
}

/// True if a side has enough points (offline only), or if the board is empty.
bool MatchEnd::isOverByPoints() {
    if (!match.IsOnlineMode && hasFreeStyleWinner()) return true;
    if (match.blackCoinsAvailable() + match.whiteCoinsAvailable() > 0) return false;
    if (match.queenCoinAvailable() == 0) return !match.isStrikerPotted;
    // The queen must not be the last token on the board, so the shooter's newest token goes back.
    // `putCoinBack` does this only if the striker was pocketed, so this flag is set first.
    match.isStrikerPotted = true;
    putBack.putCoinBack();
    match.isSameTurn = false;
    return false;
}
