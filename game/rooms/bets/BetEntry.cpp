#include "rooms/bets/BetEntry.h"

#include "backend/hub/FirebaseHelper.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/services/ShopRedirection.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"

bool BetEntry::enter(const BetRoom& bet) {
    if (sceneManager().isLeaving()) return false;
    if (auto running = readRecordText<PlayerStatus>(localStorage().getPsNodeData())) {
        hub().ReConnectToOldGame(*running);
        return sceneManager().isLeaving();
    }
    if (!canPay(ShopRedirection::Currency::Coins, bet.a)) return false;
    Prefs::Selected_BetID = bet.i;
    Prefs::IsGold = false;
    chosenMatch().GameType = GameTypeEnum::MULTIPLAYER; // the gold mode's may be left over
    return sceneManager().GoToPreGameScene();
}

bool BetEntry::leaveHome() {
    auto& chosen = userPrefs();
    if (sceneManager().isLeaving()) return false;
    // The next choice of a match begins with as many players.
    if (chosenMatch().IsGame1VS1()) Prefs::IsComingFromBetRoom = 1;
    if (chosenMatch().IsGame2VS2()) Prefs::IsComingFromBetRoom = 2;
    chosen.TabNumber = TabNumber::Home;
    return sceneManager().GoToMainMenu();
}
