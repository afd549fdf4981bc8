/*
 * Checks how the shop picks, shows and sells packs of coins and gems. The first test runs the
 * search for a suitable pack on a hand-made list, without a game. The others use the Shop fixture,
 * which acts as a player on the home screen: a purchase goes from an item's button to the test
 * store page, and its effects on the item and the balance show up later. The waits between the
 * steps therefore belong to the tests. The panels are compared as lists of texts, in their order
 * on the screen.
 */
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

using testing::ElementsAre;

namespace {

using Currency = ShopRedirection::Currency;

// A player who lacks some coins or gems gets an offer: the smallest pack that is enough. Packs that can be
// bought only once, and empty ones, are never offered.
TEST(ShopPacks, SmallestSufficientPackIsOffered) {
    auto pack = [](const char* product, const char* type, long long quantity, bool isConsumable = true) {
        return ResponseOb::ShopDetails{
            .skuId = product, .itemType = type, .quantity = quantity, .isConsumable = isConsumable};
    };
    // The order is mixed on purpose: for 100 missing coins, the first pack that is enough has
    // 400K, but the right one has 25K. The two packs of 25K show that the earlier one wins a tie.
    // "once 100 coins" and "nothing" would match 100 and 0 exactly, so they would be found if they
    // weren't excluded.
    const ShopRedirectionManager::Packs packs{pack("400K coins", "coins", 400000),
                                              pack("60 gems", "gems", 60),
                                              pack("25K coins", "coins", 25000),
                                              pack("90K coins", "coins", 90000),
                                              pack("more 25K coins", "coins", 25000),
                                              pack("once 100 coins", "coins", 100, false),
                                              pack("nothing", "coins", 0),
                                              pack("booster", "booster", 7)};
    // The cases lie at the limits: 25,000 is still covered by the pack of 25K, and 25,001 needs
    // the next one. An amount of zero or less gives the smallest pack, and an amount above all
    // packs gives the largest. No pack is for Voice, so its result is a negative index.
    const struct {
        ShopPanel panel;
        int64_t missing;
        std::string offeredPack;
    } cases[] = {
        {ShopPanel::Coins, 100, "25K coins"},     {ShopPanel::Coins, 25000, "25K coins"},
        {ShopPanel::Coins, 25001, "90K coins"},   {ShopPanel::Coins, 400000, "400K coins"},
        {ShopPanel::Coins, 500000, "400K coins"}, // no pack is large enough
        {ShopPanel::Coins, 0, "25K coins"},       {ShopPanel::Coins, -5, "25K coins"},
        {ShopPanel::Gems, 1000, "60 gems"},       {ShopPanel::Voice, 1, "none"},
    };
    for (auto& c : cases) {
        int found = ShopRedirectionManager::findCoveringPack(packs, c.panel, c.missing);
        EXPECT_EQ(found < 0 ? "none" : packs[size_t(found)].skuId, c.offeredPack) << c.missing;
    }
}

/// Fixture with a guest who has 25,000 coins.
struct Shop : HomeWorld {
    // The button is given as a pointer to a member because the store page doesn't exist until the
    // item's button has been pressed.
    void pay(ShopItem& item, Button TestStorePage::*button = &TestStorePage::buyBtn) {
        press(item.shopItemButton, 0.5);
        press(openScreen<TestStorePage>().*button, 1);
    }
    static ShopUI& shop() {
        return dynamic_cast<ShopPage&>(*home().tabViewScroll.page(TabNumber::Shop)).shopui;
    }
    static ShopUI::Panel& panel(ShopPanel kind) {
        for (auto& panel : shop().allContentPanels)
            if (panel.kind == kind) return panel;
        throw std::runtime_error("the shop has no such panel");
    }
    /// Returns the panel that the shop has scrolled to.
    static ShopPanel visiblePanel() { return shop().allContentPanels[size_t(shop().goal)].kind; }
    // The suffix tells the sale's 400K from the ordinary pack of 400K, which can be in the same
    // panel.
    static std::string amountOf(const ShopItem& item) {
        return item.amount.text() + (item.isSale ? " in the sale" : "");
    }
    static std::vector<std::string> amountsIn(ShopPanel kind) {
        std::vector<std::string> amounts;
        for (auto& item : panel(kind).items) amounts.push_back(amountOf(item));
        return amounts;
    }
    // The ASSERT needs a function that returns void, and a failure leaves only this function.
    void beginLimitedSale(int catalogue) {
        limitedSale().getSaleDataDebug(catalogue);
        wait(2);
        ASSERT_TRUE(limitedSale().isOnOffer());
    }
};

TEST_F(Shop, MissingCoinsCanBeBoughtWithoutLeaving) {
    openHome();
    // 26,000 - 25,000 = 1,000 coins are missing, and the smallest pack that covers them has 25K.
    EXPECT_FALSE(requireBalance(Currency::Coins, 26000)) << "the player has 25,000";
    wait(1);
    auto& card = openScreen<ShopCard>();
    auto& pack = card.shopItem[0];
    EXPECT_EQ(card.quantityRequired.text(), "1000 more coins needed");
    EXPECT_EQ(pack.amount.text(), "25K");
    EXPECT_EQ(pack.price.text(), "$0.99");
    pay(pack, &TestStorePage::cancelBtn);
    EXPECT_TRUE(findScreen<ShopCard>()) << "the purchase can be repeated";

    press(pack.shopItemButton, 0.5);
    // With the store page open, the card must survive this pause, although leaving the app
    // otherwise closes it.
    app().pause(true); // as when a phone's store opens
    app().pause(false);
    // No wait here: the loop has to stop at the frame that completes the purchase, because the
    // next check comes 1.5 seconds later, just 0.1 seconds before the coins land.
    press(openScreen<TestStorePage>().buyBtn, 0);
    for (int frames = 0; !pack.bought && frames < 20; ++frames) frame();
    ASSERT_EQ(pack.bought, 1);
    wait(1.5); // the bought coins fly to the balance for 1.6 seconds
    ASSERT_TRUE(findScreen<ShopCard>() && !card.leaving) << "the card stays open until the coins have landed";
    wait(2);
    EXPECT_FALSE(findScreen<ShopCard>());
    EXPECT_EQ(home().topBar.coins.text(), "50K") << "25,000 at first, and 25,000 from the pack";
    EXPECT_TRUE(requireBalance(Currency::Coins, 26000));
    back();
    EXPECT_EQ(scene(), "ExitScene") << "the back key leaves home, and no closed card handles it";
}

TEST_F(Shop, CardClosesByEachAction) {
    openHome();
    auto& redirection = *find<ShopRedirection>();
    // Each action starts with a card for gems on the home screen and must end there without a
    // card. Actions that open something else also close it with the back key.
    const std::pair<const char*, std::function<void()>> actions[] = {
        {"the back key", [&] { back(); }},
        {"the close button", [&] { press(openScreen<ShopCard>().closeBtn); }},
        {"a call", [&] { redirection.Hide_ShopRedirection(); }},
        {"leaving the app", [&] { app().pause(true), app().pause(false); }},
        {"another card", [&] { redirection.Show_ShopRedirection(Currency::Coins, 1), wait(1), back(); }},
        {"opening the shop", [&] { press(openScreen<ShopCard>().viewMoreBtn), back(); }},
    };
    for (auto& [name, closeCard] : actions) {
        SCOPED_TRACE(name);
        redirection.Show_ShopRedirection(Currency::Gems, 70);
        wait(1);
        ASSERT_TRUE(findScreen<ShopCard>());
        closeCard();
        wait(1);
        EXPECT_FALSE(findScreen<ShopCard>() || findScreen<ShopPopup>());
        EXPECT_FALSE(redirection.Hide_ShopRedirection()) << "nothing is left to hide";
        // A back key that no card had handled would have left home for another scene.
        EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);
    }
}

TEST_F(Shop, PageOpensTheRequestedPanelAndSellsOnce) {
    auto& topBar = openHome().topBar;
    press(topBar.GemShopBtn);
    EXPECT_EQ(visiblePanel(), ShopPanel::Gems);
    press(topBar.CoinShopBtn);
    EXPECT_EQ(visiblePanel(), ShopPanel::Coins);

    // The player looks at another panel and leaves the page. Only the page's own tab opens this panel again.
    panel(ShopPanel::Gems).tab.press();
    home().ShowPage(TabNumber::Home);
    wait(1);
    home().ShowPage(TabNumber::Shop);
    wait(1);
    EXPECT_EQ(visiblePanel(), ShopPanel::Coins) << "the last panel that a button has requested";
    panel(ShopPanel::Gems).tab.press();
    home().ShowPage(TabNumber::Home);
    wait(1);
    // Unlike ShowPage(), a press on the tab keeps the panel that the player chose.
    press(*home().tabViewScroll.page(TabNumber::Shop)->tab);
    EXPECT_EQ(visiblePanel(), ShopPanel::Gems) << "the panel that the player has left";
    // Both values must be set before openHome(), as the new home screen takes its page and panel
    // from them.
    Prefs::ShopType = int(ShopPanel::Gems);
    userPrefs().TabNumber = TabNumber::Shop;
    openHome();
    EXPECT_EQ(visiblePanel(), ShopPanel::Gems) << "another scene requested this panel";

    EXPECT_THAT(amountsIn(ShopPanel::Gems), ElementsAre("60", "150", "1000", "3000"));
    // The purchase is measured against the gems before it, so the test doesn't depend on the
    // guest's initial number.
    auto gemsBefore = onlineStats().totalGems;
    auto& packOf150 = panel(ShopPanel::Gems).items[1];
    pay(packOf150);
    wait(2);
    EXPECT_EQ(onlineStats().totalGems, gemsBefore + 150);
    EXPECT_EQ(events.back(), "earned 150 gems SHOP_HOME iap");
    EXPECT_FALSE(packOf150.loadingIcon.IsActive());
}

TEST_F(Shop, SaleIsInEachPanelUntilBought) {
    constexpr int SaleOf400KCoins = 301;
    openHome();
    beginLimitedSale(SaleOf400KCoins);
    EXPECT_THAT(amountsIn(ShopPanel::Coins),
                ElementsAre("400K in the sale", "25K", "90K", "400K", "800K", "2.5M"));
    EXPECT_THAT(amountsIn(ShopPanel::Gems), ElementsAre("400K in the sale", "60", "150", "1000", "3000"));
    EXPECT_EQ(panel(ShopPanel::Gems).items[0].fills.get(), "coins") << "the coins fly to the coin counter";

    // If the sale has enough of the missing currency, it is offered first.
    auto offerFor = [&](Currency currency, int64_t missing) {
        // Returns a copy of the text, so it stays valid after the card closes. The card stays
        // open, and the caller has to close it or buy from it.
        find<ShopRedirection>()->Show_ShopRedirection(currency, missing);
        wait(1);
        return amountOf(openScreen<ShopCard>().shopItem[0]);
    };
    EXPECT_EQ(offerFor(Currency::Gems, 10), "60") << "the sale has only coins";
    back();
    EXPECT_EQ(offerFor(Currency::Coins, 500000), "800K") << "the sale has too few coins";
    back();
    // Without the sale this would be the pack of 25K, as the last check shows: a sale that is
    // enough goes before smaller packs.
    EXPECT_EQ(offerFor(Currency::Coins, 10), "400K in the sale");
    pay(openScreen<ShopCard>().shopItem[0]);
    wait(3);
    EXPECT_THAT(amountsIn(ShopPanel::Coins), ElementsAre("25K", "90K", "400K", "800K", "2.5M"));
    EXPECT_THAT(amountsIn(ShopPanel::Gems), ElementsAre("60", "150", "1000", "3000"));
    EXPECT_EQ(offerFor(Currency::Coins, 10), "25K");
}

} // namespace
