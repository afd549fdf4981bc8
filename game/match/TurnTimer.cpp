#include "match/TurnTimer.h"

#include "match/GameAudioHolder.h"
#include "match/roles.h"
#include "platform/App.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"

#include <algorithm>
#include <cmath>

void TurnTimer::resetTimer(int shooter, double turnTime) {
    pauseTimer();
    seat = shooter;
    turnSeconds = timeLeftToPlay = turnTime;
    timeLeftToSkip = turnTime + 1;        // online, this device then asks the server to skip the turn
    if (auto* link = find<MatchLink>()) { // only online matches have a `MatchLink`
        // Ignore a start time in the future. It would lengthen the turn.
        double elapsed = std::max(0.0, std::trunc(link->elapsedTurnTime()));
        timeLeftToPlay -= elapsed;
        timeLeftToSkip -= elapsed;
        // The shooter's own device ends the turn first. Other devices wait two seconds longer.
        if (seat != localStorage().online_me_playerIndex) timeLeftToSkip += 2;
    }
    unpauseTimer();
}

void TurnTimer::pauseTimer() {
    isTimerPaused = true;
    setTimeAlert(false);
}

void TurnTimer::frame() {
    if (isTimerPaused) return;
    if (app().frameTime() <= 0) return setTimeAlert(false); // stop the ticking while the game is paused
    timeLeftToPlay -= app().frameTime();
    if (timeLeftToPlay <= 0) {
        pauseTimer();
        onTimeUp();
        return;
    }
    // Warn the player about 5 s before the turn ends. In team-up matches, warn when a quarter of the time is
    // left. For example, 25.9 percent still counts as 25, so the limit is 1 higher.
    double percentPerSecond = 100 / turnSeconds, percentLeft = timeLeftToPlay * percentPerSecond;
    double alertPercent = chosenMatch().IsTeamUpMode() ? 25 : 5 * std::trunc(percentPerSecond);
    setTimeAlert(percentLeft < alertPercent + 1);
    if (auto* hud = find<MatchHud>()) hud->setProgress(seat, percentLeft / 100);
}

void TurnTimer::setTimeAlert(bool on) {
    if (isAlert == on) return;
    isAlert = on;
    // Online, the clock doesn't tick in an opponent's turn.
    bool isOwnTurn = !find<MatchLink>() || seat == localStorage().online_me_playerIndex;
    auto* sounds = find<GameAudioHolder>();
    if (sounds && on && isOwnTurn) sounds->PlayTurnTimer();
    if (sounds && !on) sounds->StopPlayTurnTimer();
    if (auto* hud = find<MatchHud>()) hud->showTimeAlert(on);
}
