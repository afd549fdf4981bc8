#include "home/HomeWorld.h"

#include "records/MultiplayerStats_Node.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/PlayerStats.h"
#include "store/purchases/TestStorePage.h"
#include "store/sales/SaleManager.h"
#include "store/shop/ShopPage.h"
#include "store/shop/ShopPopup.h"
#include "store/shop/ShopRedirectionManager.h"

using Currency = ShopRedirection::Currency;

namespace {

ResponseOb::ShopDetails pack(const char* type, long long quantity, bool isConsumable = true) {
    return {.skuId = type, .itemType = type, .quantity = quantity, .isConsumable = isConsumable};
}

TEST(ShopPacks, SmallestSufficientPackIsOffered) {
    const ShopRedirectionManager::Packs packs{
        pack("coins", 400000), pack("gems", 60),          pack("coins", 25000), pack("coins", 90000),
        pack("coins", 25000),  pack("coins", 100, false), pack("coins", 0),     pack("booster", 7)};
    const struct {
        ShopPanel panel;
        int64_t missing;
        int place;
    } cases[] = {
        {ShopPanel::Coins, 100, 2},    {ShopPanel::Coins, 25000, 2},  {ShopPanel::Coins, 25001, 3},
        {ShopPanel::Coins, 400000, 0}, {ShopPanel::Coins, 500000, 0}, {ShopPanel::Coins, 0, 2},
        {ShopPanel::Coins, -5, 2},     {ShopPanel::Gems, 1000, 1},    {ShopPanel::Voice, 1, -1},
    };
    for (auto& c : cases)
        EXPECT_EQ(ShopRedirectionManager::findCoveringPack(packs, c.panel, c.missing), c.place)
            << int(c.panel) << " " << c.missing;
}

struct Shop : HomeWorld {
    void pay(ShopItem& item, Button TestStorePage::*how = &TestStorePage::buyBtn) {
        press(item.shopItemButton, 0.5);
        press(openScreen<TestStorePage>().*how, 1);
    }
    static ShopUI& shop() {
        return dynamic_cast<ShopPage&>(*home().tabViewScroll.page(TabNumber::Shop)).shopui;
    }
    static std::string amounts(ShopUI::Panel& panel) {
        std::string all;
        for (auto& item : panel.items) all += item.amount.text() + (item.isSale ? "! " : " ");
        return all;
    }
    /// Starts a limited sale.
    void beginSale(int configId) {
        limitedSale().getSaleDataDebug(configId);
        wait(2);
        ASSERT_TRUE(limitedSale().isOnOffer());
    }
};

TEST_F(Shop, MissingCoinsCanBeBoughtWithoutLeaving) {
    visit();
    EXPECT_FALSE(requireBalance(Currency::Coins, 26000));
    wait(1);
    auto& card = openScreen<ShopCard>();
    EXPECT_EQ(card.quantityRequired.text(), "1000 more coins needed");
    EXPECT_EQ(card.shopItem[0].amount.text() + " " + card.shopItem[0].price.text(), "25K $0.99");
    pay(card.shopItem[0], &TestStorePage::cancelBtn);
    EXPECT_TRUE(findScreen<ShopCard>()) << "the purchase can be repeated";
    press(card.shopItem[0].shopItemButton, 0.5);
    app().pause(true); // as when a phone's store opens
    app().pause(false);
    press(openScreen<TestStorePage>().buyBtn, 1);
    EXPECT_EQ(card.shopItem[0].bought, 1);
    wait(3);
    EXPECT_FALSE(findScreen<ShopCard>());
    EXPECT_EQ(home().topBar.coins.text(), "50K");
    EXPECT_TRUE(requireBalance(Currency::Coins, 26000));
    back();
    EXPECT_EQ(scene(), "ExitScene") << "no closed card handles the back key";
}

TEST_F(Shop, CardClosesByEachAction) {
    visit();
    auto& redirection = *find<ShopRedirection>();
    const std::function<void()> ways[] = {
        [&] { back(); },
        [&] { press(openScreen<ShopCard>().closeBtn); },
        [&] { redirection.Hide_ShopRedirection(); },
        [&] { app().pause(true), app().pause(false); },
        [&] { redirection.Show_ShopRedirection(Currency::Coins, 1), wait(1), back(); },
        [&] { press(openScreen<ShopCard>().viewMoreBtn), back(); },
    };
    for (auto& close : ways) {
        redirection.Show_ShopRedirection(Currency::Gems, 70);
        wait(1);
        ASSERT_TRUE(findScreen<ShopCard>());
        close();
        wait(1);
        EXPECT_FALSE(findScreen<ShopCard>() || findScreen<ShopPopup>()) << &close - ways;
        EXPECT_FALSE(redirection.Hide_ShopRedirection());
        EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);
    }
}

TEST_F(Shop, PageOpensTheRequestedPanelAndSellsOnce) {
    auto& top = visit().topBar;
    press(top.GemShopBtn);
    EXPECT_EQ(shop().allContentPanels[size_t(shop().goal)].kind, ShopPanel::Gems);
    press(top.CoinShopBtn);
    EXPECT_EQ(shop().goal, 0);
    shop().allContentPanels[1].tab.press();
    home().ShowPage(TabNumber::Home);
    wait(1);
    home().ShowPage(TabNumber::Shop);
    wait(1);
    EXPECT_EQ(shop().goal, 0) << "a panel that a button opened isn't remembered";
    shop().allContentPanels[1].tab.press();
    home().ShowPage(TabNumber::Home);
    wait(1);
    press(*home().tabViewScroll.page(TabNumber::Shop)->tab);
    EXPECT_EQ(shop().goal, 1) << "the panel that the player chose is remembered";
    Prefs::ShopType = int(ShopPanel::Gems);
    userPrefs().TabNumber = TabNumber::Shop;
    visit();
    EXPECT_EQ(shop().goal, 1) << "another scene requested this panel";

    auto& gems = shop().allContentPanels[1];
    EXPECT_EQ(amounts(gems), "60 150 1000 3000 ");
    auto before = onlineStats().totalGems;
    pay(gems.items[1]);
    wait(2);
    EXPECT_EQ(onlineStats().totalGems, std::max(0LL, before) + 150);
    EXPECT_EQ(events.back(), "150 gems");
    EXPECT_FALSE(gems.items[1].loadingIcon.IsActive());
}

TEST_F(Shop, SaleIsInEachPanelUntilBought) {
    constexpr int CoinSale = 301; // id of a sale of 400,000 coins
    visit();
    beginSale(CoinSale);
    auto& panels = shop().allContentPanels;
    EXPECT_EQ(amounts(panels[0]), "400K! 25K 90K 400K 800K 2.5M ");
    EXPECT_EQ(amounts(panels[1]), "400K! 60 150 1000 3000 ");
    EXPECT_EQ(panels[1].items[0].fills.get(), "coins") << "the coins fly to the coin counter";

    auto offered = [&](Currency currency, int64_t missing) {
        find<ShopRedirection>()->Show_ShopRedirection(currency, missing);
        wait(1);
        return openScreen<ShopCard>().shopItem[0].amount.text() +
               (openScreen<ShopCard>().shopItem[0].isSale ? "!" : "");
    };
    EXPECT_EQ(offered(Currency::Gems, 10), "60");
    back();
    EXPECT_EQ(offered(Currency::Coins, 500000), "800K");
    back();
    EXPECT_EQ(offered(Currency::Coins, 10), "400K!");
    pay(openScreen<ShopCard>().shopItem[0]);
    wait(3);
    EXPECT_EQ(amounts(panels[0]), "25K 90K 400K 800K 2.5M ");
    EXPECT_EQ(amounts(panels[1]), "60 150 1000 3000 ");
    EXPECT_EQ(offered(Currency::Coins, 10), "25K");
}

} // namespace
