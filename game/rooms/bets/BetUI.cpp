#include "rooms/bets/BetUI.h"

#include "rooms/bets/BetEntry.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"
#include "store/purchases/PurchaseManager.h"

BetUI::BetUI() : Screen("BetUI", Layer::Scene) {
    // Two scenes use this screen. "Bet_Scene" has the simpler rows.
    isPlain = SceneManager::GetCurrentSceneName() == "Bet_Scene";
    BackBtn.onClick = [this] { back(); };
    topBar.CoinShopBtn.onClick = [this] { ShopBtn_OnClick(int(ShopPanel::Coins)); };
    topBar.GemShopBtn.onClick = [this] { ShopBtn_OnClick(int(ShopPanel::Gems)); };
    auto bets = BetRooms::forOlderScreen();
    for (auto& bet : bets) rooms.add(bet);
    suited = int(BetRooms::suggestedCity(bets).value_or(0)); // the list scrolls to this row
    topBar.player.onRefresh.connect(this, [this] {
        for (auto& room : rooms) room.checkBetLock();
    });
}

void BetUI::ShopBtn_OnClick(int shopType) {
    Prefs::ShopType = shopType;
    userPrefs().TabNumber = TabNumber::Shop;
    sceneManager().GoToMainMenu();
}

bool BetUI::back() {
    BetEntry::goHome();
    return true;
}
