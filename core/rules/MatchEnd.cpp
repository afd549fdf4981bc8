#include "rules/MatchEnd.h"

bool MatchEnd::checkOver() { return match.isFreeStyle() ? checkPoints() : checkColours(); }

/// True if all tokens of one colour and the queen are pocketed. If the queen isn't covered yet, the last
/// token goes back on the board, and the match continues.
bool MatchEnd::checkColours() {
    const int ownColour = match.colourOf(shooter()), opponentColour = Tokens::otherColour(ownColour);
    const bool isOwnCleared = match.board.count(ownColour) == 0,
               isOpponentCleared = match.board.count(opponentColour) == 0;
    if (!isOwnCleared && !isOpponentCleared) return false;

    if (match.queenCoinAvailable() > 0) {
        // The queen is still on the board, so the match can't end. The last token of a colour goes back.
        if (isOwnCleared) putBack.returnNewestOfColour(ownColour);
        if (isOpponentCleared) putBack.returnNewestOfColour(opponentColour);
        if (isOpponentCleared)
            putBack.returnNewestOfColour(ownColour); // penalty for the other side's last token
        showCallout(Callout::Foul);
        // The turn passes. If the striker fell, too, this penalty replaces the usual one.
        match.isSameTurn = match.isStrikerPotted = false;
        return false;
    }

    const bool isStrikerPotted = match.isStrikerPotted;
    // True if this shot has covered a queen that fell in an earlier shot.
    const bool hasCoveredEarlierQueen = match.isCoverPotteJust && !match.isQueenSameTurn;
    if (isOwnCleared && isOpponentCleared && isStrikerPotted && hasCoveredEarlierQueen) {
        // The last tokens of both colours fell together with the striker, so both go back.
        putBack.returnNewestOfColour(ownColour);
        putBack.returnNewestOfColour(opponentColour);
        match.isSameTurn = false;
        return false;
    }
    const bool isEarlierQueenUncovered = match.isQueenHolding && !match.isQueenSameTurn;
    if (match.isInFoul && isEarlierQueenUncovered) { // `isInFoul`: a token of the other side fell
        // The shooter pocketed a token of the other side instead of covering the queen. So the newest token
        // of each side goes back.
        if (!isStrikerPotted)
            putBack.returnNewestOfColour(ownColour); // otherwise, `putCoinBack` puts it back later
        putBack.returnNewestOfColour(opponentColour);
        match.whoHasQueen = -1; // neither side gets the queen
        return false;
    }
    if (!isStrikerPotted) return true;

    // The shooter's last token fell together with the striker. The match continues: `MatchRules::shotOver`
    // puts the token back and passes the turn.
    if (isOwnCleared && !isOpponentCleared) return false;
    // The other side's last token fell. The match is over, after the penalty for the pocketed striker.
    putBack.putCoinBack();
    return true;
}

/// True if a side has enough points (offline only), or if the board is empty.
bool MatchEnd::checkPoints() {
    if (!match.IsOnlineMode && hasFreeStyleWinner()) return true;
    if (match.blackCoinsAvailable() + match.whiteCoinsAvailable() > 0) return false;
    // The board is empty. If the striker fell, too, a token goes back later, so the match continues.
    if (match.queenCoinAvailable() == 0) return !match.isStrikerPotted;
    // The queen must not be the last token on the board, so the shooter's newest token goes back.
    // `putCoinBack` does this only if the flag for a pocketed striker is set. `putCoinBack` resets the flag.
    match.isStrikerPotted = true;
    putBack.putCoinBack();
    match.isSameTurn = false;
    return false;
}
