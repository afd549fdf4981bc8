#include "FakeAds.h"
#include "backend/hub/AccountSession.h"
#include "home/HomeWorld.h"
#include "rewards/deals/LockedDeals.h"
#include "rewards/deals/LockedDealsManager.h"
#include "server/numbers/RewardsData.h"
#include "store/purchases/PurchaseManager.h"
#include "store/purchases/TestStorePage.h"

namespace {

using State = LockedDealCard::State;

/// Fixture with a guest who can get three deals, one after the other: the first is free, the second costs
/// three videos, and the third is a purchase.
struct DealsTest : HomeWorld {
    FakeAds& ads = app().make<FakeAds>();

    static HomeEntry& icon() { return homeIcon("LockedDealsIcon"); }
    /// Returns the card of a deal, from 1 to 3. Opens the popup with the deals if necessary.
    LockedDealCard& card(int deal) {
        if (!findScreen<LockedDealsManager>()) press(icon(), 1);
        return openScreen<LockedDealsManager>().cards[size_t(deal - 1)];
    }
    void watchVideo(Button& button, bool toTheEnd = true) {
        press(button, 0);
        ads.endVideo(toTheEnd);
        wait(0.5);
    }
    int64_t coins() { return coinsOnServer(game.uid()); }
    int coinsOfDeal(int deal) { return data->rewards->deals[size_t(deal - 1)].coins; }
};

TEST_F(DealsTest, EachDealUnlocksTheNext) {
    openHome(2);
    ASSERT_TRUE(icon().shown());
    auto coinsBefore = coins();

    // The first deal is free.
    EXPECT_EQ(card(1).coins.text(), "2000") << "the coins that rewards.json sets for this deal";
    EXPECT_FALSE(card(2).dealBtn.press()) << "locked until the first deal is claimed";
    press(card(1).dealBtn);
    EXPECT_TRUE(card(1).granted) << "the card plays the animation of its reward";
    EXPECT_EQ(card(1).state, State::Claimed);

    // The second deal costs three videos.
    EXPECT_EQ(card(2).price.text(), "×3");
    watchVideo(card(2).dealBtn);
    EXPECT_EQ(card(2).price.text(), "×2");
    watchVideo(card(2).dealBtn, /*toTheEnd=*/false);
    EXPECT_EQ(card(2).price.text(), "×2") << "a video that was closed early doesn't count";
    for (int i = 0; i < 2; ++i) watchVideo(card(2).dealBtn);
    EXPECT_EQ(coins() - coinsBefore, coinsOfDeal(1) + coinsOfDeal(2));

    // The third deal is a purchase, which the player cancels at first.
    press(card(3).dealBtn, 0.5);
    press(openScreen<TestStorePage>().cancelBtn, 1);
    EXPECT_EQ(card(3).state, State::Open);
    press(card(3).dealBtn, 0.5);
    press(openScreen<TestStorePage>().buyBtn, 1);
    EXPECT_EQ(coins() - coinsBefore, coinsOfDeal(1) + coinsOfDeal(2) + coinsOfDeal(3));
    EXPECT_TRUE(card(3).granted);
    wait(5);
    EXPECT_FALSE(findScreen<LockedDealsManager>() || icon().shown()) << "no deal is left";
}

TEST_F(DealsTest, PurchasedDealCountsOnAnyScreen) {
    openHome(2);
    press(card(1).dealBtn);                                  // the first deal is free
    for (int i = 0; i < 3; ++i) watchVideo(card(2).dealBtn); // the second costs three videos
    purchases().Buy("deal_3", {});                           // the third costs money
    wait(0.5);
    app().scenes().load("Elsewhere");
    wait(0.5);
    press(openScreen<TestStorePage>().buyBtn);
    openHome(1);
    EXPECT_FALSE(icon().shown()) << "no deal is left";
}

// The player claims the first of three deals, but the server answers too late. The late answer must not use
// up the second deal.
TEST_F(DealsTest, LateClaimCountsOnceForItsOwnDeal) {
    openHome(2);
    auto coinsBefore = coins();
    press(card(1).dealBtn, 0);
    waitWithoutServer(10);
    EXPECT_TRUE(card(1).dealBtn.canTouch()) << "the screen is enabled again after the timeout";
    press(card(1).dealBtn, 0);
    waitWithoutServer(1);
    app().scenes().load("Elsewhere");
    wait(10);
    EXPECT_EQ(coins() - coinsBefore, coinsOfDeal(1));
    EXPECT_EQ(lockedDeals().FetchlockedDealsData()->currentDeal, 2);
    EXPECT_EQ(lockedDeals().deal(2)->videosWatched, 0) << "the player hasn't watched any of its videos";
}

TEST_F(DealsTest, DealsBelongToTheAccount) {
    auto firstAccount = game.uid();
    openHome(2);
    press(card(1).dealBtn);
    accountSession().signOutUser();
    wait(1);
    EXPECT_FALSE(lockedDeals().isOnOffer()) << "nobody is signed in";

    accountSession().playAsGuest({});
    wait(1);
    ASSERT_NE(game.uid(), firstAccount);
    ASSERT_TRUE(lockedDeals().isOnOffer());
    EXPECT_EQ(lockedDeals().FetchlockedDealsData()->currentDeal, 1) << "a new account has claimed no deal";
}

// The deals and the one-time offer share a place on the home screen. Each visit shows the other icon.
TEST_F(DealsTest, DealsAndOneTimeOfferAlternate) {
    auto visibleIcons = [] {
        std::vector<std::string> visible;
        for (auto* name : {"LockedDealsIcon", "OneTimeSaleIcon"})
            if (homeIcon(name).shown()) visible.push_back(name);
        return visible;
    };
    openHome(2); // the one-time offer loads during this visit, when the deals are visible already
    EXPECT_THAT(visibleIcons(), testing::ElementsAre("LockedDealsIcon"));
    for (auto* icon : {"OneTimeSaleIcon", "LockedDealsIcon", "OneTimeSaleIcon"}) {
        openHome(1);
        EXPECT_THAT(visibleIcons(), testing::ElementsAre(icon));
    }
}

} // namespace
