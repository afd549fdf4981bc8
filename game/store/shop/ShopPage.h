#pragma once

#include "shell/home/HomePage.h"
#include "store/shop/ShopUI.h"

/// The shop as a page of the home screen. The bar of the home screen shows the player's coins and gems.
class ShopPage : public HomePage {
public:
    explicit ShopPage(Node& pages) : HomePage(pages, "ShopPage", TabNumber::Shop, "shop", "Shop") {}

    ShopUI shopui{*this, "SHOP_HOME"};

private:
    /// Scrolls to the requested panel if the shop is already visible. Otherwise, `onPageShown` does this
    /// later.
    void OnPageChanged(int page) override {
        if (page == number && shown()) shopui.GoToShoptype();
    }
    /// Scrolls to the requested panel of the shop, unless the player has pressed the page's tab. Then the
    /// shop stays as they left it.
    void onPageShown(bool byTab) override {
        if (!byTab) shopui.GoToShoptype();
    }
};
