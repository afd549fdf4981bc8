#include "rooms/bets/BetEntry.h"

#include "backend/hub/MatchRecord.h"
#include "records/PlayerStatus.h"
#include "shared/services/ShopRedirection.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"

bool BetEntry::enter(const BetRoom& bet) {
    if (sceneManager().isLeaving()) return false;
    if (auto running = readRecordText<PlayerStatus>(localStorage().getPsNodeData())) {
        ReConnectToOldGame(*running);
        return sceneManager().isLeaving();
    }
    if (!canPayFee(bet.fee)) return false;
    auto match = sceneManager().matchToBetOn;
    match.Selected_BetID = bet.id;
    match.Fee = bet.fee;
    return sceneManager().begin(match);
}

bool BetEntry::leaveHome() {
    if (sceneManager().isLeaving()) return false;
    userPrefs().TabNumber = TabNumber::Home;
    return sceneManager().GoToMainMenu();
}
