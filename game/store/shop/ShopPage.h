#pragma once

#include "shell/home/HomePage.h"
#include "store/shop/ShopUI.h"

/// The shop as a page of home, whose bar has the balances.
class ShopPage : public HomePage {
public:
    explicit ShopPage(Node& pages) : HomePage(pages, "ShopPage", TabNumber::Shop, "shop", "Shop") {}

    ShopUI shopui{*this, "SHOP_HOME"};

private:
    void OnPageChanged(int page) override {
        if (page == number) shopui.GoToShoptype();
    }
    /// He was here, and has asked for another panel.
    void arrived(bool) override { shopui.GoToShoptype(); }
};
