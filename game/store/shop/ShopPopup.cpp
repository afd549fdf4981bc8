/*
 * Opens the shop as a popup over the current scene. The requested panel travels through a
 * preference that the shop page reads too, so opening the popup can also change where that page
 * scrolls.
 */
#include "store/shop/ShopPopup.h"

#include "platform/Scenes.h"
#include "shared/prefs/ShopPrefs.h"

ShopPopup::ShopPopup(ShopPanel firstPanel) : PopupAnimation("ShopPopup") {
    // `GoToShoptype` scrolls to the panel that is stored in this preference.
    Prefs::ShopType = int(firstPanel);
    shopui.GoToShoptype();
    closeBtn.onClick = [this] { HideAnim(); };
}

void connectShopButtons(ProfileBar& bar) {
    for (auto [button, panel] :
         {std::pair{&bar.CoinShopBtn, ShopPanel::Coins}, {&bar.GemShopBtn, ShopPanel::Gems}})
        button->onClick = [panel] { openShop(panel); };
}

void openShop(ShopPanel firstPanel) { app().scenes().root()->make<ShopPopup>(firstPanel); }
