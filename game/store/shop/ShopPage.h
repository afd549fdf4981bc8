#pragma once

#include "shell/home/HomePage.h"
#include "store/shop/ShopUI.h"

/// The shop as a page of home. The bar of home shows the balances.
class ShopPage : public HomePage {
public:
    explicit ShopPage(Node& pages) : HomePage(pages, "ShopPage", TabNumber::Shop, "shop", "Shop") {}

    ShopUI shopui{*this, "SHOP_HOME"};

private:
    /// Scrolls to the requested panel if the page is visible already: after a swipe, or if home starts with
    /// this page.
    void OnPageChanged(int page) override {
        if (page == number && shown()) shopui.GoToShoptype();
    }
    /// Scrolls to the requested panel, unless the player has used the tab. Then the shop stays as they left
    /// it.
    void arrived(bool byTab) override {
        if (!byTab) shopui.GoToShoptype();
    }
};
