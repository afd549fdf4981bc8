#include "rules/Streaks.h"

#include <algorithm>

/// Returns the number of this shot's tokens that count for the shooter.
int Streaks::earned() const {
    return match.isFreeStyle() ? match.TempBlackToken + match.TempWhiteToken
                               : match.credited(match.colourOf(shooter()));
}

void Streaks::Check_Streak() {
    if (!match.IsOnlineMode || !match.isLocalShot() || earned() > 0) return;
    ++match.Streak[shooter()];
    match.Streak_q[shooter()] = true;
}

void Streaks::Set_Streak() {
    int& streak = match.Streak[shooter()];

    // `steps` is added to the streak, and `calls` decides whether the streak gets a callout. Several tokens
    // in one shot get a combo callout instead.
    int steps;
    bool calls;
    if (match.IsOnlineMode) {
        bool black = match.isBlackSeat(shooter());
        int own = match.credited(match.colourOf(shooter()));
        int others = match.credited(Tokens::otherColour(match.colourOf(shooter())));
        steps = own;
        calls = own == 1;
        if (match.isFreeStyle() && (black ? others > 0 : others == 1)) {
            steps += others;
            calls = true;
        }
    } else {
        // Offline, only a single black token adds to a streak, even if the shooter plays white. In
        // `FREESTYLE`, a single white token does so, too.
        steps = (match.TempBlackToken == 1) + (match.isFreeStyle() && match.TempWhiteToken == 1);
        calls = steps > 0;
    }

    streak += std::max(steps, 0);
    if (streak >= 2 && calls)
        decide(Decide::ShowCallout{Callout::Streak, shooter(), std::min(streak, Rules::LongestStreak)});
    if (streak < Rules::LongestStreak) return;
    if (match.IsOnlineMode) fire('e');
    streak = 0;
}

void Streaks::Reset_XP_Attributes() {
    match.Streak.fill(0);
    match.Streak_q.fill(false);
    match.Striker_miss.fill(true);
}

void Streaks::Set_TokenPot_XP() {
    if (match.IsOnlineMode && match.isQueenSameTurn && earned() > 0) fire('b');
}

void Streaks::queenCovered() {
    fire('c');
    if (!match.Streak_q[shooter()]) ++match.Streak[shooter()];
}

void Streaks::Check_Perfact_Game() {
    if (!match.IsOnlineMode) return;
    if (!match.Striker_miss[shooter()]) fire('d');
    match.Striker_miss.fill(true);
}
