#include "shared/session/Tutorials.h"

#include "records/UserStats_Node.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerStats.h"

bool Tutorials::Tutorial() { return checkTutorial(_tutorialShown, Prefs::canShowTutorial); }
bool Tutorials::Tutorial2() { return checkTutorial(_tutorialShown2, Prefs::canShowTutorial2); }

void Tutorials::SetTutorial(bool due) {
    _tutorialShown = !due;
    Prefs::canShowTutorial = due;
}

void Tutorials::SetTutorial2(bool due) {
    _tutorialShown2 = !due;
    Prefs::canShowTutorial2 = due;
}

bool Tutorials::hasPlayed() {
    auto& stats = PlayerStats();
    // `totalPlayed` doesn't count matches with friends.
    bool hasPlayedOnline = !localStorage().getLastGameId().empty();
    return hasPlayedOnline || stats.multiplayerStats.totalPlayed >= 1 || stats.challengeStats.level >= 1 ||
           stats.soloStats.playedCount >= 1;
}

bool Tutorials::isNewPlayer() { return !hasPlayed() && (Prefs::canShowTutorial || Prefs::canShowTutorial2); }

bool Tutorials::checkTutorial(bool& shown, const Pref<bool>& stored) {
    if (shown) return false;         // already shown, or not needed
    if (!hasPlayed()) return stored; // true while the tutorial is due
    // A player who has already played needs no tutorial, unless a developer has enabled it.
    stored = false;
    shown = true;
    return enableTutorial_session;
}
