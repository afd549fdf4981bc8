#include "rooms/bets/BetEntry.h"

#include "backend/hub/MatchRecord.h"
#include "records/PlayerStatus.h"
#include "shared/services/ShopRedirection.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"

bool BetEntry::startMatch(const BetRoom& bet) {
    if (sceneManager().isLeaving()) return false;
    // A player who is still in a match returns to that match instead of starting another one.
    if (auto runningMatch = localStorage().runningMatch()) {
        ReConnectToOldGame(*runningMatch);
        return sceneManager().isLeaving(); // true if the match's scene is opening
    }
    if (!requireFee(bet.fee)) return false;
    auto match = sceneManager().matchToBetOn;
    match.Selected_BetID = bet.id;
    match.Fee = bet.fee;
    return sceneManager().startMatch(match);
}

bool BetEntry::goHome() {
    if (sceneManager().isLeaving()) return false;
    userPrefs().TabNumber = TabNumber::Home;
    return sceneManager().GoToMainMenu();
}
