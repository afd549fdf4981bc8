#include "FakeAds.h"
#include "backend/hub/AccountSession.h"
#include "home/HomeWorld.h"
#include "rewards/deals/LockedDeals.h"
#include "rewards/deals/LockedDealsManager.h"
#include "store/purchases/PurchaseManager.h"
#include "store/purchases/TestStorePage.h"

namespace {

using State = LockedDealCard::State;

struct Deals : HomeWorld {
    FakeAds& ads = app().make<FakeAds>();

    static HomeEntry& icon() {
        return dynamic_cast<HomeEntry&>(
            *home().tabViewScroll.page(TabNumber::Home)->node("icons")->node("LockedDealsIcon"));
    }
    LockedDealsManager& openDeals() {
        if (!findScreen<LockedDealsManager>()) press(icon(), 1);
        return openScreen<LockedDealsManager>();
    }
    LockedDealCard& card(int number) { return openDeals().cards[size_t(number - 1)]; }
    void watch(Button& button) {
        press(button, 0);
        ads.running(true);
        wait(0.5);
    }
    int64_t coins() { return serverValue("default/Y/" + game.uid() + "/m/c"); }
};

TEST_F(Deals, EachDealUnlocksTheNext) {
    visit(2);
    ASSERT_TRUE(icon().shown());
    auto before = coins();
    EXPECT_EQ(card(1).coins.text(), "2000");
    EXPECT_FALSE(card(2).dealBtn.press());
    press(card(1).dealBtn);
    EXPECT_TRUE(card(1).granted);
    EXPECT_EQ(card(1).state, State::Claimed);

    EXPECT_EQ(card(2).price.text(), "×3");
    watch(card(2).dealBtn);
    EXPECT_EQ(card(2).price.text(), "×2");
    press(card(2).dealBtn, 0);
    ads.running(false);
    wait(0.5);
    EXPECT_EQ(card(2).price.text(), "×2") << "a video that was closed early doesn't count";
    for (int i = 0; i < 2; ++i) watch(card(2).dealBtn);
    EXPECT_EQ(coins() - before, 5000);

    press(card(3).dealBtn, 0.5);
    press(openScreen<TestStorePage>().cancelBtn, 1);
    EXPECT_EQ(card(3).state, State::Open);
    press(card(3).dealBtn, 0.5);
    press(openScreen<TestStorePage>().buyBtn, 1);
    EXPECT_EQ(coins() - before, 105000);
    EXPECT_TRUE(card(3).granted);
    wait(5);
    EXPECT_FALSE(findScreen<LockedDealsManager>() || icon().shown());
}

TEST_F(Deals, PurchasedDealCountsOnAnyScreen) {
    visit(2);
    press(card(1).dealBtn);
    for (int i = 0; i < 3; ++i) watch(card(2).dealBtn);
    purchases().Buy("deal_3", {});
    wait(0.5);
    app().scenes().load("Elsewhere");
    wait(0.5);
    press(openScreen<TestStorePage>().buyBtn);
    visit(1);
    EXPECT_FALSE(icon().shown());
}

// The player claims the first of three deals, but the server answers too late. The late answer must not use
// up the second deal.
TEST_F(Deals, LateClaimCountsOnceForItsOwnDeal) {
    visit(2);
    auto before = coins();
    press(card(1).dealBtn, 0);
    waitWithoutServer(10);
    EXPECT_TRUE(card(1).dealBtn.canTouch()) << "the screen is enabled again after the timeout";
    press(card(1).dealBtn, 0);
    waitWithoutServer(1);
    app().scenes().load("Elsewhere");
    wait(10);
    EXPECT_EQ(coins() - before, 2000);
    EXPECT_EQ(lockedDeals().FetchlockedDealsData()->currentDeal, 2);
    EXPECT_EQ(lockedDeals().deal(2)->videosWatched, 0);
}

TEST_F(Deals, DealsBelongToTheAccount) {
    auto first = game.uid();
    visit(2);
    press(card(1).dealBtn);
    accountSession().signOutUser();
    wait(1);
    EXPECT_FALSE(lockedDeals().isOnOffer());
    accountSession().playAsGuest({});
    wait(1);
    ASSERT_NE(game.uid(), first);
    ASSERT_TRUE(lockedDeals().isOnOffer());
    EXPECT_EQ(lockedDeals().FetchlockedDealsData()->currentDeal, 1);
}

TEST_F(Deals, DealsAndOneTimeOfferAlternate) {
    setServerValue("default/Y/" + game.uid() + "/m/p", 12); // only players with online matches get an offer
    wait(2);
    visit(2); // the offer loads during this visit, when the deals are visible already
    auto areShown = [] {
        auto* offer = home().tabViewScroll.page(TabNumber::Home)->node("icons")->node("OneTimeSaleIcon");
        return std::pair(offer->shown(), icon().shown());
    };
    EXPECT_EQ(areShown(), std::pair(false, true));
    for (bool isOffers : {true, false, true}) {
        visit(1);
        EXPECT_EQ(areShown(), std::pair(isOffers, !isOffers));
    }
}

} // namespace
