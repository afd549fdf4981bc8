#include "store/shop/ShopPopup.h"

#include "platform/Scenes.h"
#include "shared/prefs/ShopPrefs.h"

ShopPopup::ShopPopup(ShopPanel first) : PopupAnimation("ShopPopup") {
    Prefs::ShopType = int(first);
    shopui.GoToShoptype();
    closeBtn.onClick = [this] { HideAnim(); };
}

void leadToShop(ProfileBar& bar) {
    for (auto [button, first] :
         {std::pair{&bar.CoinShopBtn, ShopPanel::Coins}, {&bar.GemShopBtn, ShopPanel::Gems}})
        button->onClick = [first] { openShop(first); };
}

void openShop(ShopPanel first) { app().scenes().root()->make<ShopPopup>(first); }
