#pragma once

#include "shell/home/HomePage.h"
#include "store/shop/ShopUI.h"

/// The shop as a page of home, whose bar has the balances.
class ShopPage : public HomePage {
public:
    explicit ShopPage(Node& pages) : HomePage(pages, "ShopPage", TabNumber::Shop, "shop", "Shop") {}

    ShopUI shopui{*this, "SHOP_HOME"};

private:
    /// In sight already: a finger has drawn it in, or home begins with it.
    void OnPageChanged(int page) override {
        if (page == number && shown()) shopui.GoToShoptype();
    }
    /// By its tab he finds it as he has left it.
    void arrived(bool byTab) override {
        if (!byTab) shopui.GoToShoptype();
    }
};
