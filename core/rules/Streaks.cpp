#include "rules/Streaks.h"

#include <algorithm>

/// Returns the number of this shot's tokens that count for the shooter.
int Streaks::ownPotted() const {
    return match.isFreeStyle() ? match.TempBlackToken + match.TempWhiteToken
                               : match.creditedCount(match.colourOf(shooter()));
}

void Streaks::Check_Streak() {
    if (!match.IsOnlineMode || !match.isLocalShot() || ownPotted() > 0) return;
    // The shooter plays again without own tokens, so the shot has pocketed the queen.
    ++match.streakLengths[shooter()];
    match.streakHasQueen[shooter()] = true;
}

void Streaks::Set_Streak() {
    int& streak = match.streakLengths[shooter()];

    // `addedToStreak` is added to the streak, and `hasCallout` decides whether the streak gets a callout.
    // Several tokens in one shot get a combo callout instead.
    int addedToStreak;
    bool hasCallout;
    if (match.IsOnlineMode) {
        int ownTokens = match.creditedCount(match.colourOf(shooter()));
        int opponentTokens = match.creditedCount(Tokens::otherColour(match.colourOf(shooter())));
        addedToStreak = ownTokens;
        hasCallout = ownTokens == 1;
        // In `FREESTYLE`, tokens of the other colour count, too. For the white side, only a single one does.
        bool isOtherColourCounted = match.isBlackSeat(shooter()) ? opponentTokens > 0 : opponentTokens == 1;
        if (match.isFreeStyle() && isOtherColourCounted) {
            addedToStreak += opponentTokens;
            hasCallout = true;
        }
    } else {
        // Offline, only a single black token adds to a streak, even if the shooter plays white. In
        // `FREESTYLE`, a single white token does so, too.
        bool addsBlack = match.TempBlackToken == 1;
        bool addsWhite = match.isFreeStyle() && match.TempWhiteToken == 1;
        addedToStreak = int(addsBlack) + int(addsWhite);
        hasCallout = addedToStreak > 0;
    }

    streak += std::max(addedToStreak, 0); // negative if more tokens went back than fell
    if (streak >= 2 && hasCallout)
        decide(Decide::ShowCallout{Callout::Streak, shooter(), std::min(streak, Rules::LongestStreak)});
    if (streak < Rules::LongestStreak) return;
    if (match.IsOnlineMode) reportXpEvent(XpEvent::FullStreak);
    streak = 0;
}

void Streaks::Reset_XP_Attributes() {
    match.streakLengths.fill(0);
    match.streakHasQueen.fill(false);
    match.hasLostTurn.fill(true);
}

void Streaks::Set_TokenPot_XP() {
    if (match.IsOnlineMode && match.isQueenSameTurn && ownPotted() > 0)
        reportXpEvent(XpEvent::QueenWithTokens);
}

void Streaks::reportQueenCovered() {
    reportXpEvent(XpEvent::QueenCovered);
    if (!match.streakHasQueen[shooter()]) ++match.streakLengths[shooter()];
}

void Streaks::Check_Perfact_Game() {
    if (!match.IsOnlineMode) return;
    if (!match.hasLostTurn[shooter()]) reportXpEvent(XpEvent::PerfectGame);
    match.hasLostTurn.fill(true);
}
