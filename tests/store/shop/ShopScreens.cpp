#include "Game.h"
#include "ServerInGame.h"
#include "app/ScreenRows.h"
#include "backend/hub/AccountSession.h"
#include "home/screen/MainMenuUI.h"
#include "shared/services/ShopRedirection.h"
#include "shared/session/Tutorials.h"
#include "shared/session/UserPrefs.h"
#include "store/DearStore.h"
#include "store/sales/SaleManager.h"
#include "store/shop/ShopPopup.h"

namespace {

using Currency = ShopRedirection::Currency;

/// Waits until the shop shows all its packs, because it creates them one after the other.
void waitForPacks() {
    for (int i = 0; i < 25; ++i) app().tick(0.1, 0);
}

/// Opens the shop during a limited sale. Each panel of the shop shows the sale.
void openShopInSale() {
    constexpr int64_t Now = 1767340800000;
    app().tick(0.1, Now);
    installServer(app(), "server/data");
    app().make<DearStore>();
    accountSession().resumeSignIn();
    for (int i = 0; i < 20; ++i) app().tick(0.1, Now);
    constexpr int SaleOf400KCoins = 301;
    limitedSale().getSaleDataDebug(SaleOf400KCoins);
    for (int i = 0; i < 20; ++i) app().tick(0.1, Now);
    app().make<ShopPopup>(ShopPanel::Coins);
    waitForPacks();
}

void openShopPage() {
    tutorials().SetTutorial(false);
    tutorials().SetTutorial2(false);
    userPrefs().TabNumber = TabNumber::Shop;
    app().scenes().load("MainMenu_NewUI");
    waitForPacks();
}

const ScreenRows shopScreens{
    {"ShopPage", openShopPage},
    {"ShopPopup",
     [] {
         app().make<ShopPopup>(ShopPanel::Gems);
         waitForPacks();
     }},
    {"ShopPopup/Sale", openShopInSale},
    {"ShopCard", [] { find<ShopRedirection>()->Show_ShopRedirection(Currency::Coins, 123450); }},
    {"ShopCard/Gems", [] { find<ShopRedirection>()->Show_ShopRedirection(Currency::Gems, 9999); }},
};

} // namespace
