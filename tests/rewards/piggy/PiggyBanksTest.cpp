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

struct PiggyBanksTest : HomeWorld {
    static HomeEntry& icon() {
        auto* icons = home().tabViewScroll.page(TabNumber::Home)->node("icons");
        return dynamic_cast<HomeEntry&>(*icons->node("piggyBankIcon"));
    }
    /// Sets the coins in the player's money box to `coins`, and notifies the app of a deposit.
    void save(Game& game, int coins) {
        setServerValue("system/rewards/" + game.uid() + "/piggy",
                       {{"c", 1}, {"p1", {{"c", coins}, {"rc", 50000}}}, {"p2", {{"rc", 200000}}}});
        setServerValue("event/E/" + game.uid() + "/p",
                       {{"c", 100}, {"i", "0/match" + std::to_string(coins)}});
        wait(1);
    }
    int64_t coins(Game& game) { return serverValue("default/Y/" + game.uid() + "/m/c").get<int64_t>(); }
    void pay() { press(openScreen<TestStorePage>().buyBtn, 1); }
};

TEST_F(PiggyBanksTest, BrokenBoxIsPaidAndTheNextBoxFollows) {
    visit(2);
    press(icon());
    EXPECT_EQ(openScreen<PiggyBankPopUp>().saved.text(), "25K")
        << "an empty box shows what the shop sells for its price";
    EXPECT_TRUE(openScreen<PiggyBankPopUp>().breakBtn.canTouch());
    press(openScreen<PiggyBankPopUp>().closeBtn);
    save(game, 30000);
    ASSERT_TRUE(icon().shown());
    EXPECT_EQ(icon().note.text(), "30K");

    waitWithoutServer(1);
    auto away = std::move(server);
    piggyBanks().GetPiggyBankData();
    wait(12);
    EXPECT_TRUE(icon().shown()) << "a missing answer doesn't hide the box";
    server = std::move(away);
    wait(10);

    press(icon());
    auto& popup = openScreen<PiggyBankPopUp>();
    EXPECT_EQ(popup.saved.text(), "30K");
    EXPECT_EQ(popup.filled, 0.6);
    EXPECT_THAT(popup.note.text(), HasSubstr("25K"));
    EXPECT_THAT(popup.breakText.text(), HasSubstr("$0.99"));
    press(popup.breakBtn);
    press(openScreen<TestStorePage>().cancelBtn, 1);
    EXPECT_FALSE(popup.isBroken);
    auto before = coins(game);
    press(popup.breakBtn);
    pay();
    EXPECT_TRUE(popup.isBroken);
    EXPECT_EQ(coins(game) - before, 30000);
    wait(3);
    EXPECT_FALSE(findScreen<PiggyBankPopUp>());
    press(icon());
    auto& next = openScreen<PiggyBankPopUp>();
    EXPECT_EQ(next.saved.text() + " of " + next.full.text(), "90K of 200K");
    press(next.breakBtn);
    pay();
    wait(3);
    EXPECT_FALSE(findScreen<PiggyBankPopUp>() || icon().shown());
}

TEST_F(PiggyBanksTest, PurchaseOnAnyScreenBreaksTheBox) {
    visit(2);
    save(game, 26700);
    purchases().Buy("piggy_1", {});
    wait(0.5);
    pay();
    EXPECT_EQ(icon().note.text(), "90K");
    EXPECT_EQ(piggyBanks().box()->number, 2);
}

TEST_F(PiggyBanksTest, BoxBelongsToTheAccountEvenOffline) {
    auto& device = guest(true);
    save(device, 25900);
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
    EXPECT_FALSE(piggyBanks().box());
}

TEST_F(PiggyBanksTest, PurchaseBeforeAKillIsCreditedOnce) {
    auto& device = guest(true);
    save(device, 32345);
    auto before = coins(device);
    {
        Game::In in(device);
        purchases().Buy("piggy_1", {});
        wait(0.5);
        auto away = std::move(server);
        press(openScreen<TestStorePage>().buyBtn, 1);
        server = std::move(away);
    }
    for (int kills = 0; kills < 2; ++kills) {
        restart(device);
        signIn(device);
        wait(10);
        EXPECT_EQ(coins(device) - before, 32345);
    }
}

/// Plays complete matches, and checks the gifts in the results: the winner's chest and the coins for the
/// money boxes.
TEST(MatchGifts, ResultShowsTheGiftsOfEachPlayer) {
    auto data = std::make_shared<ServerData>(ServerData::read("server/data"));
    int India = std::stoi(data->configured->bet_city.begin()->first); // only bets with a city have chests
    auto bet = std::ranges::find(data->bets, India, &BetRoom::id);
    auto share = "+" + std::to_string(bet->fee * data->rewards->bankShare / 100);
    for (int seats : {2, 4}) {
        SCOPED_TRACE(seats);
        Duel duel({.wantedMatch = {.seats = seats, .bet = India}, .seed = 3}, data);
        std::map<AutomaticPlayer*, bool> hasWon;
        for (int frames = 0; frames < 20000 && hasWon.size() < size_t(seats); ++frames) {
            duel.runFrame();
            for (auto& player : duel.players) {
                App::Enter in(player.app);
                for (auto* screen : app().screens())
                    if (auto* result = dynamic_cast<GameOverMultiplayer*>(screen)) {
                        if (result->skipBtn.shown()) result->skipBtn.press();
                        if (!result->gifts.saved.shown()) continue;
                        EXPECT_EQ(result->gifts.saved.text(), share);
                        EXPECT_EQ(result->gifts.chest.get().empty(), !result->outcome.hasWon);
                        hasWon[&player] = result->outcome.hasWon;
                    }
            }
        }
        EXPECT_EQ(hasWon.size(), size_t(seats));
        EXPECT_EQ(std::ranges::count(hasWon, true, &decltype(hasWon)::value_type::second), seats / 2);
    }
}

} // namespace
