#include "progression/hotwheel/HotWheelManager.h"

#include "home/HomeWorld.h"
#include "progression/hotwheel/HotWheelMatchStartedResponse.h"
#include "records/MultiplayerStats_Node.h"
#include "server/KilledGame.h"
#include "server/numbers/AccountData.h"
#include "server/numbers/HotWheelData.h"
#include "server/rewards/HotWheelLobbies.h"
#include "shared/prefs/HotWheelPrefs.h"

#include <fstream>

namespace {

using C = ColorCodeEnum;
using Phase = HotWheelCycle::Phase;

/// Fixture with complete apps. The player bets without opening the wheel's screen.
struct HotWheelManagerTest : HomeWorld {
    int64_t coins() { return serverValue("default/Y/" + game.uid() + "/m/c").get<int64_t>(); }
    HotWheelBid bet() {
        auto held = World::serverValue("event/E/" + game.uid() + "/W");
        return held.is_null() ? HotWheelBid() : readRecord<HotWheelBid>(held).value();
    }
    static const HotWheelCycle& cycle() { return hotWheel().cycle(); }
    void until(Phase phase) {
        for (int frames = 0; cycle().phase() != phase && frames < 2000; ++frames) frame();
        ASSERT_EQ(cycle().phase(), phase);
    }
    bool place(C color, int card = 0) {
        Replies<bool> done;
        hotWheel().JoinHotWheel_Cloud(color, card, done);
        wait(0.5);
        return done.last();
    }
    /// Returns the colour that will win the current betting round.
    C coming() {
        auto color = C::NONE;
        server->change([&](Change& change) {
            color = HotWheelLobbies::colorOf(change, std::atoll(cycle().lobbyId().c_str()));
        });
        return color;
    }
    static C another(C color) { return color == C::PINK ? C::PURPLE : C::PINK; }
};

TEST_F(HotWheelManagerTest, CompleteCycleFromHomeToTheNextBets) {
    addScene(SceneManager::HotWheel);
    auto card = [&]() -> HomeEntry& {
        return dynamic_cast<HomeEntry&>(
            *home().tabViewScroll.page(TabNumber::Home)->node("icons")->node("HotWheelCard"));
    };
    Prefs::IsHotWheelActive = true;
    data->hotWheel->hours.clear();
    visit();
    EXPECT_FALSE(card().live.shown());
    press(card(), 0.2);
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2) << "the card only announces the wheel";
    data->hotWheel = ServerData::read("server/data").hotWheel;
    visit();
    EXPECT_TRUE(card().live.shown());
    press(card());
    EXPECT_EQ(scene(), SceneManager::HotWheel);

    hotWheel().AddCurrentLobbyListner();
    until(Phase::Bets);
    auto had = coins();
    auto color = coming();
    ASSERT_TRUE(place(color, 1));
    EXPECT_FALSE(place(another(color))) << "only one colour for each player";
    ASSERT_TRUE(place(color));
    EXPECT_EQ(cycle().ownBid()->TotalBidAmount, 5500);
    EXPECT_EQ(onlineStats().totalCoins, had - 5500);
    until(Phase::Draw);
    EXPECT_TRUE(cycle().freezesBalance());
    until(Phase::Land);
    EXPECT_EQ(cycle().winner(), color);
    wait(1.5);
    hotWheel().wheelStopped();
    EXPECT_EQ(cycle().phase(), Phase::Callout);
    int64_t paid = color == C::GOLDEN ? 22000 : 11000;
    EXPECT_EQ(cycle().ownBid()->Paid, paid);
    EXPECT_EQ(onlineStats().totalCoins, had - 5500 + paid);
    hotWheel().resultShown();
    wait(1);
    EXPECT_EQ(bet().TotalBidAmount, 0) << "the bet is deleted, so the result isn't shown again";
    EXPECT_THAT(events, testing::Contains(std::to_string(paid) + " coins"));
    EXPECT_EQ(hotWheel().TrendRecords.back(), int(color));
    hotWheel().coinsMoved();
    EXPECT_EQ(cycle().phase(), Phase::Wait);
    until(Phase::Bets);
    EXPECT_EQ(cycle().ownBid(), nullptr);
    hotWheel().ClearHotWheelData();
    visit(15);
    EXPECT_EQ(message(), "");
}

TEST_F(HotWheelManagerTest, HomeShowsTheResultOnceAfterLeaving) {
    for (bool wins : {true, false}) {
        hotWheel().AddCurrentLobbyListner();
        until(Phase::Bets);
        ASSERT_TRUE(place(wins ? coming() : another(coming())));
        hotWheel().ClearHotWheelData();
        visit();
        while (bet().BidStatus != BidStatus::BiddingOver) frame();
        wait(9);
        EXPECT_EQ(message(), "") << "home waits, because another device may show the result";
        wait(2);
        EXPECT_EQ(message(), wins ? "HotWheel_Won" : "HotWheel_Lose");
        EXPECT_NE(bet().TotalBidAmount, 0) << "the bet is stored until the player has seen the result";
        press(openScreen<PopupUi>().YesBtn);
        EXPECT_EQ(bet().TotalBidAmount, 0);
        visit(15);
        EXPECT_EQ(message(), "");
    }
}

/// Two results wait until another popup closes. The player has already seen the first result on a second
/// device.
TEST_F(HotWheelManagerTest, OutdatedResultDoesNotBlockTheNextPopup) {
    visit();
    auto& before = *homePopupQueue().ShowOverlayPopup(loggedPopup(HomePopupType::ReviewPopup, popups));
    for (bool isHeardElsewhere : {true, false}) {
        hotWheel().AddCurrentLobbyListner();
        until(Phase::Wait);
        until(Phase::Bets);
        ASSERT_TRUE(place(isHeardElsewhere ? another(coming()) : coming()));
        hotWheel().ClearHotWheelData();
        while (bet().BidStatus != BidStatus::BiddingOver) frame();
        wait(11);
        if (isHeardElsewhere) (hub().ownRecord("event", "E") / "W").set(bet().LobbyId);
        wait(1);
    }
    before.ClosePopup();
    wait(3);
    EXPECT_EQ(message(), "HotWheel_Won");
}

/// The same player uses two devices at the same time.
TEST_F(HotWheelManagerTest, TwoDevicesShareOneBetAndOneResult) {
    auto& other = signedInPlayer(Asha);
    logIn(Asha);
    choose(true);
    ASSERT_EQ(game.uid(), other.uid());
    auto on = [](Game& device, auto&& act) {
        Game::In in(device);
        return act();
    };
    on(other, [] { hotWheel().AddCurrentLobbyListner(); });
    hotWheel().AddCurrentLobbyListner();
    until(Phase::Wait);
    until(Phase::Bets);
    auto color = coming();
    auto had = coins();
    ASSERT_TRUE(place(color));
    on(other, [&] {
        EXPECT_EQ(cycle().ownBid()->TotalBidAmount, 500);
        EXPECT_FALSE(place(another(color)));
        EXPECT_TRUE(place(color));
    });
    // The player's total bet is the sum of the bets from both devices.
    EXPECT_EQ(cycle().ownBid()->TotalBidAmount, 1000);
    on(other, [] { hotWheel().ClearHotWheelData(); });
    until(Phase::Land);
    wait(1.5);
    hotWheel().wheelStopped();
    ASSERT_EQ(cycle().phase(), Phase::Callout);
    EXPECT_EQ(coins() - had, cycle().ownBid()->Paid - 1000);
    hotWheel().resultShown();
    on(other, [&] {
        visit(15);
        EXPECT_EQ(message(), "");
    });
}

/// Fixture with an app that contains its own server. The tests pause and close the app.
struct HotWheelWithBuiltInServer : testing::Test {
    ScratchFolder folder;
    std::optional<App> game;
    std::optional<App::Enter> in;
    int64_t utc = 1767225600000;

    void begin() {
        game.emplace(
            App::Options{.data = folder.path, .assets = "assets", .seed = 3, .utc = utc, .log = [](auto) {}});
        in.emplace(*game);
        installGame(*game);
        installServer(*game, "server/data", true);
        accountSession().resumeSignIn();
        wait(1);
    }
    void end() {
        in.reset();
        game.reset();
    }
    void wait(double seconds) {
        for (; seconds > 1e-9; seconds -= 0.05) game->tick(0.05, utc += 50);
    }
    void until(Phase phase) {
        for (int frames = 0; hotWheel().cycle().phase() != phase && frames < 2000; ++frames) wait(0.05);
        ASSERT_EQ(hotWheel().cycle().phase(), phase);
    }
    void bet() {
        hotWheel().AddCurrentLobbyListner();
        until(Phase::Bets);
        hotWheel().JoinHotWheel_Cloud(C::PINK, 0, {});
        wait(0.5);
        ASSERT_TRUE(hotWheel()._EventBidData);
    }
    static int secondsLeft() { return hotWheel().cycle().secondsLeft(serverNow()); }
};

TEST_F(HotWheelWithBuiltInServer, WheelIsPausedWithTheGame) {
    begin();
    bet();
    int left = secondsLeft();
    utc += 600'000;
    wait(0.5);
    EXPECT_EQ(hotWheel().cycle().phase(), Phase::Bets);
    EXPECT_NEAR(secondsLeft(), left, 3);
    until(Phase::Draw);
    left = secondsLeft();
    utc += 7'000'000;
    wait(0.5);
    EXPECT_EQ(hotWheel().cycle().phase(), Phase::Draw);
    EXPECT_NEAR(secondsLeft(), left, 3);
    EXPECT_EQ(hotWheel()._EventBidData->BidStatus, BidStatus::BiddingAllow);
    until(Phase::Land);
    wait(1.5);
    EXPECT_EQ(hotWheel()._EventBidData->BidStatus, BidStatus::BiddingOver);
    EXPECT_EQ(hotWheel()._EventBidData->WinnerColorCode, hotWheel().cycle().winner());
}

/// The player closes the app after a bet. They return after an hour, or so soon that the wheel still turns.
TEST_F(HotWheelWithBuiltInServer, AbandonedBetIsPaidAndShownAtTheNextStart) {
    begin();
    for (int64_t away : {3'600'000, 2'000}) {
        utc += 300'000; // so that the wheel's clock is behind the device's clock
        wait(1);
        auto had = onlineStats().totalCoins;
        bet();
        end();
        utc += away;
        begin();
        SignInWorld::markDailyPopupsSeen();
        app().scenes().load(SceneManager::maineMenuSceneName2);
        wait(away > 60'000 ? 4 : 63);
        auto& left = hotWheel()._EventBidData;
        ASSERT_TRUE(left);
        EXPECT_EQ(left->BidStatus, BidStatus::BiddingOver);
        EXPECT_EQ(onlineStats().totalCoins, had - 500 + left->Paid);
        auto* popup = SignInWorld::findScreen<PopupUi>();
        ASSERT_TRUE(popup);
        EXPECT_EQ(popup->message.term(), left->Paid ? "HotWheel_Won" : "HotWheel_Lose");
        popup->YesBtn.press();
        wait(1);
        EXPECT_FALSE(left);
    }
}

TEST_F(HotWheelWithBuiltInServer, HomeKnowsTheOpeningHoursWithoutAServer) {
    auto isLive = [this] {
        Prefs::IsHotWheelActive = true;
        app().scenes().load(SceneManager::maineMenuSceneName2);
        wait(1);
        auto* icons =
            SignInWorld::openScreen<MainMenuUI>().tabViewScroll.page(TabNumber::Home)->node("icons");
        return dynamic_cast<HomeEntry&>(*icons->node("HotWheelCard")).live.shown();
    };
    begin();
    EXPECT_TRUE(isLive());
    EXPECT_EQ(Prefs::HotWheelFileVersion, 1);
    find<ServerConnector>()->isOffline = true;
    wait(1);
    EXPECT_TRUE(isLive());
    std::filesystem::remove(folder.path / "tournamentFileVersion.json");
    EXPECT_FALSE(isLive());
    EXPECT_EQ(StoredHotWheelHours::version(), 0) << "so that the server sends them again";
}

/// Fixture with a player who bets all the time, while the app and the server are killed at random moments. A
/// file records the result of each betting round that the player has seen.
struct KilledBets : KilledGame {
    const std::string seen = scratch.path / "seen";
    bool isLooking = false, isBetting = true;

    KilledBets() {
        data->hotWheel->betSeconds = 2;
        data->hotWheel->turnSeconds = 0;
        data->hotWheel->resultSeconds = 1;
    }
    void installed() override { isLooking = false; }
    void play(Random& random) override {
        if (hub().getCurrentUserId().empty()) return;
        if (!std::exchange(isLooking, true)) hotWheel().AddCurrentLobbyListner();
        if (auto& bet = hotWheel()._EventBidData; bet && bet->BidStatus == BidStatus::BiddingOver) {
            std::ofstream(seen, std::ios::app) << bet->LobbyId + " " + std::to_string(bet->TotalBidAmount) +
                                                      " " + std::to_string(bet->Paid) + "\n"
                                               << std::flush;
            (hub().ownRecord("event", "E") / "W").set(bet->LobbyId);
        } else if (isBetting && random.uniform() < 0.2) {
            hotWheel().JoinHotWheel_Cloud(C(random.range(1, 4)), 0, {});
        }
        // Reports all animations as ended, because no screen plays them.
        hotWheel().wheelStopped();
        hotWheel().resultShown();
        hotWheel().coinsMoved();
    }
};

TEST_F(KilledBets, EachBetIsPaidOnceAndItsResultShown) {
    data->account->coins = 1'000'000;
    int kills = liveAndDie();
    Random random(1);
    for (int frames = 0; frames < 400; ++frames) {
        Game::In in(*game);
        isBetting = frames < 200;
        play(random);
        frame();
    }
    std::map<std::string, std::pair<int64_t, int64_t>> told;
    std::ifstream notes(seen);
    std::string lobby;
    for (int64_t bet, paid; notes >> lobby >> bet >> paid;) {
        std::pair its(bet, paid);
        EXPECT_EQ(told.emplace(lobby, its).first->second, its) << "the result of a lobby has changed";
    }
    int64_t coins = data->account->coins, won = 0;
    for (auto& [its, amounts] : told) {
        coins += amounts.second - amounts.first;
        won += amounts.second > 0;
    }
    std::cout << kills << " kills, " << told.size() << " lobbies, " << won << " won\n";
    EXPECT_GT(int(told.size()), kills / 5);
    EXPECT_EQ(serverValue("default/Y/" + game->uid() + "/m/c"), coins);
}

} // namespace
