#include "backend/hub/AccountSession.h"
#include "duel/Duel.h"
#include "home/HomeWorld.h"
#include "rewards/piggy/PiggyBankPopUp.h"
#include "rooms/result/GameOverMultiplayer.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/RewardsData.h"
#include "store/purchases/PurchaseManager.h"
#include "store/purchases/TestStorePage.h"

using testing::HasSubstr;

namespace {

/// Fixture with a guest. Their coins are saved in a money box, which they break by buying a product. The
/// first box holds 50,000 coins, and the second 200,000.
struct PiggyBanksTest : HomeWorld {
    static constexpr const char* FirstBox = "piggy_1"; ///< the product that breaks the first box

    static HomeEntry& icon() { return homeIcon("piggyBankIcon"); }
    /// Sets the coins in the player's first money box, and notifies the app as after a match.
    void setSavedCoins(Game& game, int coins) {
        PiggyBanksData boxes{.currentBank = 1,
                             .bank1 = PiggyBank{.coins = coins, .capacity = 50000},
                             .bank2 = PiggyBank{.capacity = 200000}};
        setServerValue("system/rewards/" + game.uid() + "/piggy", recordJson(boxes));
        const int coinsFromMatch = 100;
        setServerValue("event/E/" + game.uid() + "/p",
                       {{"c", coinsFromMatch}, {"i", "0/match" + std::to_string(coins)}});
        wait(1);
    }
    void confirmPurchase() { press(openScreen<TestStorePage>().buyBtn, 1); }
};

TEST_F(PiggyBanksTest, BrokenBoxIsPaidAndTheNextBoxFollows) {
    openHome(2);
    press(icon());
    EXPECT_EQ(openScreen<PiggyBankPopUp>().saved.text(), "25K")
        << "an empty box shows what the shop sells for its price";
    EXPECT_TRUE(openScreen<PiggyBankPopUp>().breakBtn.canTouch());
    press(openScreen<PiggyBankPopUp>().closeBtn);
    setSavedCoins(game, 30000);
    ASSERT_TRUE(icon().shown());
    EXPECT_EQ(icon().note.text(), "30K");

    piggyBanks().GetPiggyBankData();
    waitWithoutServer(12);
    EXPECT_TRUE(icon().shown()) << "a missing answer doesn't hide the box";
    wait(10);

    press(icon());
    auto& popup = openScreen<PiggyBankPopUp>();
    EXPECT_EQ(popup.saved.text(), "30K");
    EXPECT_EQ(popup.filled, 0.6) << "30,000 of 50,000";
    EXPECT_THAT(popup.note.text(), HasSubstr("25K")) << "the shop sells less for the same price";
    EXPECT_THAT(popup.breakText.text(), HasSubstr("$0.99"));

    // The player cancels the first purchase, and confirms the second.
    press(popup.breakBtn);
    press(openScreen<TestStorePage>().cancelBtn, 1);
    EXPECT_FALSE(popup.isBroken);
    auto coinsBefore = coinsOnServer(game);
    press(popup.breakBtn);
    confirmPurchase();
    EXPECT_TRUE(popup.isBroken);
    EXPECT_EQ(coinsOnServer(game) - coinsBefore, 30000);
    wait(3);
    EXPECT_FALSE(findScreen<PiggyBankPopUp>());

    press(icon());
    auto& secondBox = openScreen<PiggyBankPopUp>();
    EXPECT_EQ(secondBox.saved.text() + " of " + secondBox.full.text(), "90K of 200K")
        << "the shop sells 90,000 coins for the price of the second box";
    press(secondBox.breakBtn);
    confirmPurchase();
    wait(3);
    EXPECT_FALSE(findScreen<PiggyBankPopUp>() || icon().shown()) << "there is no third box";
}

TEST_F(PiggyBanksTest, PurchaseOnAnyScreenBreaksTheBox) {
    openHome(2);
    setSavedCoins(game, 26700);
    purchases().Buy(FirstBox, {});
    wait(0.5);
    confirmPurchase();
    EXPECT_EQ(piggyBanks().box()->number, 2) << "the first box is broken";
    EXPECT_EQ(icon().note.text(), "90K") << "an empty second box shows what the shop sells for its price";
}

TEST_F(PiggyBanksTest, BoxBelongsToTheAccountEvenOffline) {
    auto& device = guest(StoresData);
    setSavedCoins(device, 25900);
    restart(device);
    {
        Game::In in(device);
        waitWithoutServer(1);
        ASSERT_TRUE(piggyBanks().box());
        EXPECT_EQ(piggyBanks().box()->coins, 25900);
    }
    signIn(device);
    Game::In in(device);
    accountSession().signOutUser();
    wait(1);
    EXPECT_FALSE(piggyBanks().box()) << "nobody is signed in";
}

TEST_F(PiggyBanksTest, PurchaseBeforeAKillIsCreditedOnce) {
    auto& device = guest(StoresData);
    setSavedCoins(device, 32345);
    auto coinsBefore = coinsOnServer(device);
    {
        Game::In in(device);
        purchases().Buy(FirstBox, {});
        wait(0.5);
        auto stoppedServer = std::move(server); // the server doesn't hear of the purchase before the kill
        confirmPurchase();
        server = std::move(stoppedServer);
    }
    for (int kills = 0; kills < 2; ++kills) {
        restart(device);
        signIn(device);
        wait(10);
        EXPECT_EQ(coinsOnServer(device) - coinsBefore, 32345) << "the coins that were in the box";
    }
}

/// Plays complete matches, and checks the gifts in the results. Each winner gets a chest. A percentage of the
/// match's fee is saved in each player's money box. With four seats, two players form a team.
TEST(MatchGifts, ResultShowsTheGiftsOfEachPlayer) {
    auto data = std::make_shared<ServerData>(ServerData::read("server/data"));
    int betWithCity = std::stoi(data->configured->bet_city.begin()->first); // other bets have no chests
    auto bet = std::ranges::find(data->bets, betWithCity, &BetRoom::id);
    auto savedCoins = "+" + std::to_string(bet->fee * data->rewards->bankShare / 100);
    for (int seats : {2, 4}) {
        SCOPED_TRACE(seats);
        Duel duel({.wantedMatch = {.seats = seats, .bet = betWithCity}, .seed = 3}, data);
        std::map<AutomaticPlayer*, bool> hasWon; // the players whose results have appeared
        for (int frames = 0; frames < 20000 && hasWon.size() < size_t(seats); ++frames) {
            duel.runFrame();
            for (auto& player : duel.players) {
                App::Enter in(player.app);
                for (auto* screen : app().screens())
                    if (auto* result = dynamic_cast<GameOverMultiplayer*>(screen)) {
                        if (result->skipBtn.shown()) result->skipBtn.press();
                        if (!result->gifts.saved.shown()) continue;
                        EXPECT_EQ(result->gifts.saved.text(), savedCoins);
                        bool hasChest = !result->gifts.chest.get().empty();
                        EXPECT_EQ(hasChest, result->outcome.hasWon);
                        hasWon[&player] = result->outcome.hasWon;
                    }
            }
        }
        EXPECT_EQ(hasWon.size(), size_t(seats));
        auto winners = std::ranges::count(hasWon, true, &decltype(hasWon)::value_type::second);
        EXPECT_EQ(winners, seats / 2);
    }
}

} // namespace
