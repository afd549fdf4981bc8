#include "app/ScreenRows.h"
#include "home/screen/MainMenuUI.h"
#include "shared/services/ShopRedirection.h"
#include "shared/session/Tutorials.h"
#include "shared/session/UserPrefs.h"
#include "store/shop/ShopManager.h"
#include "store/shop/ShopPopup.h"

namespace {

using Currency = ShopRedirection::Currency;

/// Its packs are drawn one after the other.
void waitForAll() {
    for (int i = 0; i < 25; ++i) app().tick(0.1, 0);
}

void openPage() {
    tutorials().SetTutorial(false);
    tutorials().SetTutorial2(false);
    userPrefs().TabNumber = TabNumber::Shop;
    app().scenes().load("MainMenu_NewUI");
    waitForAll();
}

const ScreenRows shopScreens{
    {"ShopPage", openPage},
    {"ShopPopup",
     [] {
         app().make<ShopPopup>(ShopPanel::Gems);
         waitForAll();
     }},
    {"ShopManager", [] { app().make<ShopManager>(); }},
    {"ShopCard", [] { find<ShopRedirection>()->Show_ShopRedirection(Currency::Coins, 123450); }},
    {"ShopCard/Gems", [] { find<ShopRedirection>()->Show_ShopRedirection(Currency::Gems, 9999); }},
};

} // namespace
