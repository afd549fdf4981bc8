#include "progression/hotwheel/HotWheelManager.h"

#include "home/HomeWorld.h"
#include "progression/hotwheel/HotWheelMatchStartedResponse.h"
#include "records/MultiplayerStats_Node.h"
#include "server/KilledGame.h"
#include "server/numbers/AccountData.h"
#include "server/numbers/HotWheelData.h"
#include "server/rewards/HotWheelLobbies.h"
#include "shared/prefs/HotWheelPrefs.h"
#include "time/Spans.h"

#include <fstream>

using enum ColorCodeEnum;

namespace {

using Phase = HotWheelCycle::Phase;
using Span::Hour, Span::Minute, Span::Second;

// --- What the wheel's screen does. These tests have no screen.

void openWheel() { hotWheel().AddCurrentLobbyListner(); }
void closeWheel() { hotWheel().ClearHotWheelData(); }
/// Tells the server that the player has seen the result of this lobby. The server then deletes the bet.
void markResultSeen(const std::string& lobby) { (hub().ownRecord("event", "E") / "W").set(lobby); }

/// The smallest stakes of the wheel in `server/data/hotwheel.json`, as numbers of coins.
constexpr int64_t LowStake = 500, HighStake = 5000;

/// Fixture with complete apps. The player bets without opening the wheel's screen.
struct HotWheelManagerTest : HomeWorld {
    /// The player's bet in the server's records. Without coins if there is none.
    HotWheelBid betOnServer() {
        auto record = serverValue("event/E/" + game.uid() + "/W");
        return record.is_null() ? HotWheelBid() : readRecord<HotWheelBid>(record).value();
    }
    void waitForResultOnServer() {
        while (betOnServer().BidStatus != BidStatus::BiddingOver) frame();
    }
    static const HotWheelCycle& cycle() { return hotWheel().cycle(); }
    void waitForPhase(Phase phase) {
        for (int frames = 0; cycle().phase() != phase && frames < 2000; ++frames) frame();
        ASSERT_EQ(cycle().phase(), phase);
    }
    /// Waits until a new lobby accepts bets.
    void waitForNextLobby() {
        waitForPhase(Phase::Wait);
        waitForPhase(Phase::Bets);
    }
    /// Returns whether the server has accepted the bet.
    bool placeBet(ColorCodeEnum color, int64_t stake = LowStake) {
        auto& stakes = hotWheel()._HotWheelConfig->BetCards;
        Replies<bool> accepted;
        hotWheel().JoinHotWheel_Cloud(color, int(std::ranges::find(stakes, stake) - stakes.begin()),
                                      accepted);
        wait(0.5);
        return accepted.last();
    }
    /// Returns the colour that will win in the current lobby.
    ColorCodeEnum winningColor() {
        auto color = NONE;
        server->change([&](Change& change) {
            color = HotWheelLobbies::colorOf(change, std::atoll(cycle().lobbyId().c_str()));
        });
        return color;
    }
    ColorCodeEnum losingColor() { return winningColor() == PINK ? PURPLE : PINK; }
};

/// The test reports the end of each animation, because it has no wheel's screen.
TEST_F(HotWheelManagerTest, CompleteCycleFromHomeToTheNextBets) {
    addScene(SceneManager::HotWheel);
    auto card = []() -> HomeEntry& { return homeIcon("HotWheelCard"); };
    Prefs::IsHotWheelActive = true;

    // Outside its opening hours, the wheel can't be opened.
    data->hotWheel->hours.clear();
    openHome();
    EXPECT_FALSE(card().live.shown());
    press(card(), 0.2);
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2) << "the card only announces the wheel";
    data->hotWheel = ServerData::read("server/data").hotWheel;
    openHome();
    EXPECT_TRUE(card().live.shown());
    press(card());
    EXPECT_EQ(scene(), SceneManager::HotWheel);

    openWheel();
    waitForPhase(Phase::Bets);
    auto coinsBefore = coinsOnServer(game);
    auto color = winningColor();
    ASSERT_TRUE(placeBet(color, HighStake));
    EXPECT_FALSE(placeBet(losingColor())) << "only one colour for each player";
    ASSERT_TRUE(placeBet(color, LowStake));
    constexpr int64_t TotalBet = HighStake + LowStake;
    EXPECT_EQ(cycle().ownBid()->TotalBidAmount, TotalBet);
    EXPECT_EQ(onlineStats().totalCoins, coinsBefore - TotalBet);

    waitForPhase(Phase::Draw);
    EXPECT_TRUE(cycle().freezesBalance()) << "a new balance would reveal the result";
    waitForPhase(Phase::Land);
    EXPECT_EQ(cycle().winner(), color);
    wait(1.5);
    hotWheel().wheelStopped();
    EXPECT_EQ(cycle().phase(), Phase::Callout);
    int64_t prize = TotalBet * (color == GOLDEN ? 4 : 2); // golden pays four times the bet, the others twice
    EXPECT_EQ(cycle().ownBid()->Paid, prize);
    EXPECT_EQ(onlineStats().totalCoins, coinsBefore - TotalBet + prize);

    hotWheel().resultShown();
    wait(1);
    EXPECT_EQ(betOnServer().TotalBidAmount, 0) << "the bet is deleted, so the result isn't shown again";
    EXPECT_THAT(events, testing::Contains("earned " + std::to_string(prize) + " coins hotwheel free"));
    EXPECT_EQ(hotWheel().TrendRecords.back(), int(color));
    hotWheel().coinsMoved();
    EXPECT_EQ(cycle().phase(), Phase::Wait);

    waitForPhase(Phase::Bets);
    EXPECT_EQ(cycle().ownBid(), nullptr);
    closeWheel();
    openHome(15);
    EXPECT_EQ(messageKey(), "") << "the wheel has already shown the result";
}

TEST_F(HotWheelManagerTest, WheelCanBeSwitchedOnWhileHomeIsOpen) {
    addScene(SceneManager::HotWheel);
    openHome();
    Prefs::IsHotWheelActive = true; // the remote configuration arrives
    wait(2);
    press(homeIcon("HotWheelCard"));
    EXPECT_EQ(scene(), SceneManager::HotWheel);
}

TEST_F(HotWheelManagerTest, HomeShowsTheResultOnceAfterLeaving) {
    for (bool wins : {true, false}) {
        openWheel();
        waitForPhase(Phase::Bets);
        ASSERT_TRUE(placeBet(wins ? winningColor() : losingColor()));
        closeWheel();
        openHome();
        waitForResultOnServer();
        wait(9);
        EXPECT_EQ(messageKey(), "") << "home waits, because another device may show the result";
        wait(2);
        EXPECT_EQ(messageKey(), wins ? "HotWheel_Won" : "HotWheel_Lose");
        EXPECT_NE(betOnServer().TotalBidAmount, 0)
            << "the bet is stored until the player has seen the result";

        press(openScreen<PopupUi>().YesBtn);
        EXPECT_EQ(betOnServer().TotalBidAmount, 0);
        openHome(15);
        EXPECT_EQ(messageKey(), "") << "the player has seen the result";
    }
}

/// Two results wait until another popup closes. Meanwhile, the player sees the first result, a loss, on a
/// second device.
TEST_F(HotWheelManagerTest, OutdatedResultDoesNotBlockTheNextPopup) {
    openHome();
    auto& otherPopup = *homePopupQueue().ShowOverlayPopup(loggedPopup(HomePopupType::ReviewPopup, popups));
    for (bool isSeenElsewhere : {true, false}) {
        openWheel();
        waitForNextLobby();
        ASSERT_TRUE(placeBet(isSeenElsewhere ? losingColor() : winningColor()));
        closeWheel();
        waitForResultOnServer();
        wait(11);
        if (isSeenElsewhere) markResultSeen(betOnServer().LobbyId);
        wait(1);
    }
    otherPopup.ClosePopup();
    wait(3);
    EXPECT_EQ(messageKey(), "HotWheel_Won") << "only the second result, a win, is new to the player";
}

TEST_F(HotWheelManagerTest, TwoDevicesOfAPlayerShareOneBetAndOneResult) {
    auto& secondDevice = signedInPlayer(Asha);
    logIn(Asha);
    chooseAccount(OtherAccount); // the account that the second device uses
    ASSERT_EQ(game.uid(), secondDevice.uid());
    auto onSecondDevice = [&](auto&& action) {
        Game::In in(secondDevice);
        return action();
    };

    onSecondDevice(openWheel);
    openWheel();
    waitForNextLobby();
    auto coinsBefore = coinsOnServer(game);
    ASSERT_TRUE(placeBet(winningColor()));
    onSecondDevice([&] {
        EXPECT_EQ(cycle().ownBid()->TotalBidAmount, LowStake);
        EXPECT_FALSE(placeBet(losingColor())) << "only one colour for each player";
        EXPECT_TRUE(placeBet(winningColor()));
    });
    EXPECT_EQ(cycle().ownBid()->TotalBidAmount, 2 * LowStake) << "the sum of both devices";

    onSecondDevice(closeWheel);
    waitForPhase(Phase::Land);
    wait(1.5);
    hotWheel().wheelStopped(); // the end of the animation
    ASSERT_EQ(cycle().phase(), Phase::Callout);
    EXPECT_EQ(coinsOnServer(game) - coinsBefore, cycle().ownBid()->Paid - 2 * LowStake);
    hotWheel().resultShown();
    onSecondDevice([&] {
        openHome(15);
        EXPECT_EQ(messageKey(), "") << "the first device has shown the result";
    });
}

/// Fixture with an app that contains its own server. The tests pause and close the app.
struct HotWheelWithBuiltInServer : testing::Test {
    ScratchFolder folder;
    std::optional<App> game;
    std::optional<App::Enter> in;
    int64_t utc = 1767225600000;

    void startApp() {
        game.emplace(
            App::Options{.data = folder.path, .assets = "assets", .seed = 3, .utc = utc, .log = [](auto) {}});
        in.emplace(*game);
        installGame(*game);
        installServer(*game, "server/data");
        accountSession().resumeSignIn();
        wait(1);
    }
    void closeApp() {
        in.reset();
        game.reset();
    }
    void wait(double seconds) {
        for (; seconds > 1e-9; seconds -= 0.05) game->tick(0.05, utc += 50);
    }
    /// The app and its server don't run during the pause, but the device's clock does.
    void pauseApp(int64_t milliseconds) {
        utc += milliseconds;
        wait(0.5);
    }
    void waitForPhase(Phase phase) {
        for (int frames = 0; hotWheel().cycle().phase() != phase && frames < 2000; ++frames) wait(0.05);
        ASSERT_EQ(hotWheel().cycle().phase(), phase);
    }
    void placeBet() {
        openWheel();
        waitForPhase(Phase::Bets);
        hotWheel().JoinHotWheel_Cloud(PINK, /*betId=*/0, {}); // the first stake, which is `LowStake`
        wait(0.5);
        ASSERT_TRUE(ownBet());
    }
    static const std::optional<HotWheelBid>& ownBet() { return hotWheel()._EventBidData; }
    static int secondsLeft() { return hotWheel().cycle().secondsLeft(serverNow()); }
};

TEST_F(HotWheelWithBuiltInServer, WheelIsPausedWithTheGame) {
    startApp();
    placeBet();
    int left = secondsLeft();
    pauseApp(10 * Minute);
    EXPECT_EQ(hotWheel().cycle().phase(), Phase::Bets);
    EXPECT_NEAR(secondsLeft(), left, 3) << "the countdown was paused, too";

    waitForPhase(Phase::Draw);
    left = secondsLeft();
    pauseApp(2 * Hour);
    EXPECT_EQ(hotWheel().cycle().phase(), Phase::Draw);
    EXPECT_NEAR(secondsLeft(), left, 3);
    EXPECT_EQ(ownBet()->BidStatus, BidStatus::BiddingAllow) << "the result isn't known yet";

    waitForPhase(Phase::Land);
    wait(1.5);
    EXPECT_EQ(ownBet()->BidStatus, BidStatus::BiddingOver);
    EXPECT_EQ(ownBet()->WinnerColorCode, hotWheel().cycle().winner());
}

/// The player closes the app after a bet. They return after an hour, or so soon that the wheel still turns.
TEST_F(HotWheelWithBuiltInServer, AbandonedBetIsPaidAndShownAtTheNextStart) {
    startApp();
    for (int64_t timeClosed : {Hour, 2 * Second}) {
        pauseApp(5 * Minute); // so that the wheel's clock is behind the device's clock
        auto coinsBefore = onlineStats().totalCoins;
        placeBet();
        closeApp();
        utc += timeClosed;

        startApp();
        SignInWorld::markDailyPopupsSeen();
        app().scenes().load(SceneManager::maineMenuSceneName2);
        wait(timeClosed == Hour ? 4 : 63); // until the lobby is over
        ASSERT_TRUE(ownBet());
        EXPECT_EQ(ownBet()->BidStatus, BidStatus::BiddingOver);
        EXPECT_EQ(onlineStats().totalCoins, coinsBefore - LowStake + ownBet()->Paid);
        auto* popup = findScreen<PopupUi>();
        ASSERT_TRUE(popup);
        EXPECT_EQ(popup->message.term(), ownBet()->Paid ? "HotWheel_Won" : "HotWheel_Lose");
        popup->YesBtn.press();
        wait(1);
        EXPECT_FALSE(ownBet()) << "the bet is deleted when the player has seen its result";
    }
}

TEST_F(HotWheelWithBuiltInServer, HomeKnowsTheOpeningHoursWithoutAServer) {
    auto isShownAsOpen = [this] {
        Prefs::IsHotWheelActive = true;
        app().scenes().load(SceneManager::maineMenuSceneName2);
        wait(1);
        auto* icons = openScreen<MainMenuUI>().tabViewScroll.page(TabNumber::Home)->node("icons");
        return dynamic_cast<HomeEntry&>(*icons->node("HotWheelCard")).live.shown();
    };
    startApp();
    EXPECT_TRUE(isShownAsOpen());
    EXPECT_EQ(Prefs::HotWheelFileVersion, 1) << "the app has stored the opening hours";
    find<ServerConnector>()->isOffline = true;
    wait(1);
    EXPECT_TRUE(isShownAsOpen());

    std::filesystem::remove(folder.path / "tournamentFileVersion.json"); // the stored opening hours
    EXPECT_FALSE(isShownAsOpen());
    EXPECT_EQ(StoredHotWheelHours::version(), 0) << "so that the server sends them again";
}

/// Fixture with a player who bets all the time, while the app and the server are killed at random moments. A
/// file records the result of each lobby that the player has seen.
struct KilledBets : KilledGame {
    const std::string resultsFile = scratch.path / "results"; ///< lines with a lobby, the bet and the prize
    bool isWheelOpen = false, isBetting = true;

    KilledBets() { // short lobbies, so that there are many
        data->hotWheel->betSeconds = 2;
        data->hotWheel->turnSeconds = 0;
        data->hotWheel->resultSeconds = 1;
    }
    void beforeSignIn() override { isWheelOpen = false; }
    void play(Random& random) override {
        if (hub().getCurrentUserId().empty()) return;
        if (!std::exchange(isWheelOpen, true)) openWheel();
        if (auto& bet = hotWheel()._EventBidData; bet && bet->BidStatus == BidStatus::BiddingOver) {
            std::ofstream(resultsFile, std::ios::app)
                << bet->LobbyId + " " + std::to_string(bet->TotalBidAmount) + " " +
                       std::to_string(bet->Paid) + "\n"
                << std::flush;
            markResultSeen(bet->LobbyId);
        } else if (isBetting && random.uniform() < 0.2) {
            hotWheel().JoinHotWheel_Cloud(ColorCodeEnum(random.range(1, 4)), 0, {});
        }
        // Reports all animations as ended, because no screen plays them.
        hotWheel().wheelStopped();
        hotWheel().resultShown();
        hotWheel().coinsMoved();
    }
};

/// The player bets while the app and the server are killed again and again. `resultsFile` lists the results
/// that the player has seen.
TEST_F(KilledBets, EachBetIsPaidOnceAndItsResultShown) {
    data->account->coins = 1'000'000; // the coins of a new player
    int kills = playAndKill();
    Random random(1);
    for (int frames = 0; frames < 400; ++frames) {
        Game::In in(*game);
        isBetting = frames < 200; // in the second half, the last bet is paid
        play(random);
        frame();
    }

    struct Result {
        int64_t bet, prize;
        bool operator==(const Result&) const = default;
    };
    std::map<std::string, Result> results; // by lobby
    std::ifstream file(resultsFile);
    std::string lobby;
    for (Result seen; file >> lobby >> seen.bet >> seen.prize;)
        EXPECT_TRUE(results.emplace(lobby, seen).first->second == seen)
            << "the result of lobby " << lobby << " has changed";
    int64_t coins = data->account->coins, won = 0;
    for (auto& [id, result] : results) {
        coins += result.prize - result.bet;
        won += result.prize > 0;
    }
    std::cout << kills << " kills, " << results.size() << " lobbies, " << won << " won\n";
    EXPECT_GT(int(results.size()), kills / 5) << "too few bets for a useful test";
    EXPECT_EQ(coinsOnServer(game->uid()), coins)
        << "each bet must be subtracted once, and each prize added once";
}

} // namespace
