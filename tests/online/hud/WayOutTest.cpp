#include "RecordedToasts.h"
#include "online/hud/MatchExit.h"

#include "FakeAnalytics.h"
#include "backend/hub/StatsSync.h"
#include "drive/Driver.h"
#include "match/MatchScene.h"
#include "match/aim/AimPrefs.h"
#include "online/hud/GameMultiplayerUI.h"
#include "online/link/RealTimeMultiplayer.h"
#include "server/World.h"
#include "server/numbers/MatchesData.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerStats.h"
#include "shell/SceneManager.h"

using testing::Contains;
using testing::StartsWith;

namespace {

/// Fixture with two players, each with a complete app. They search for an opponent, and the server matches
/// them with each other.
struct WayOutTest : World {
    static constexpr const char* Home = SceneManager::maineMenuSceneName2;
    static constexpr const char* OnlineScene = SceneManager::onlineMatchSceneName1;

    static constexpr int Bet2500 = 5; ///< id of the bet with a fee of 2,500 coins
    static constexpr int64_t StartCoins = 25000, EntryFee = 2500, Prize = 4500;

    Game& addPlayer() {
        auto& game = guest();
        Game::In in(game);
        game.app->make<RecordedToasts>();
        EXPECT_TRUE(sceneManager().startMatch({.Selected_BetID = Bet2500}));
        return game;
    }
    Game &player = addPlayer(), &opponent = addPlayer();

    void waitUntil(const std::function<bool()>& condition) {
        for (int frames = 0; !condition(); ++frames) {
            ASSERT_LT(frames, 60 / Frame);
            frame();
        }
    }
    void waitUntilBothPlay() {
        auto isPlaying = [](Game& game) { return game.app->find<MatchHud>() != nullptr; };
        waitUntil([&] { return isPlaying(player) && isPlaying(opponent); });
        wait(2);
    }
    bool hasFoundOpponent(Game& game) {
        Game::In in(game);
        return !localStorage().getPsNodeData().empty();
    }

    /// Presses a button on the player's screen. Returns false if it is disabled or isn't there.
    bool press(const std::string& button) { return Driver(*player.app).run("press " + button)["ok"] == true; }
    bool isOpen(const std::string& screen) { return Driver(*player.app).run("get " + screen)["ok"] == true; }
    /// Returns a text on the player's screen. Empty if it isn't there.
    std::string text(const std::string& name) {
        return Driver(*player.app).run("get " + name).value("text", "");
    }
    std::string scene() { return player.app->scenes().active(); }
};

// During a match, players can buy gems for power aims. The shop must not cover the result of the match.
TEST_F(WayOutTest, ShopClosesAtTheEndOfTheMatch) {
    Game::In in(player);
    Prefs::IsPowerUp_Active = true;
    Prefs::PowerUPOn = true;
    waitUntilBothPlay();
    EXPECT_FALSE(press("GemButton")) << "the button is disabled if there are enough gems";
    onlineStats().totalGems = 0;
    statsSync().set_Coin_Event(); // updates the displayed balance
    ASSERT_TRUE(press("GemButton"));
    wait(0.5);
    EXPECT_TRUE(isOpen("ShopPopup"));
    EXPECT_EQ(scene(), OnlineScene);

    find<GameManager>()->endMatch();
    wait(0.5);
    EXPECT_FALSE(isOpen("ShopPopup"));
}

// Players who leave a match lose it and their entry fee. The opponent gets the prize.
TEST_F(WayOutTest, LeavingNeedsAConfirmationAndOpensHome) {
    auto& analytics = player.app->make<FakeAnalytics>();
    waitUntilBothPlay();
    {
        Game::In in(player);
        // From now on, bet 5 costs 3,000 coins. The player has paid 2,500, so the message must name this fee.
        Prefs::Bets = R"([{"i":5,"a":3000,"d":10,"t":6}])";
    }
    for (auto* answer : {"NoBtn", "YesBtn"}) {
        ASSERT_TRUE(press("ExitBtn") && press("LeaveBtn"));
        wait(1);
        EXPECT_EQ(text("ExitPopup.message"),
                  "You would lose 2.5K coins if you leave the match in between.\nExit anyway?");
        EXPECT_EQ(scene(), OnlineScene);
        ASSERT_TRUE(press(answer));
        wait(1);
    }
    EXPECT_EQ(scene(), Home);
    EXPECT_THAT(analytics.events, Contains("GAME_BEGIN mode=LiveMatch submode=Bet 5 gmode=BW").Times(1));
    EXPECT_THAT(analytics.events, Contains("GAME_LEFT mode=LiveMatch submode=Bet 5 no=0 gmode=BW"));
    wait(5);
    EXPECT_EQ(scene(), Home) << "the player doesn't rejoin the match";
    EXPECT_EQ(coinsOnServer(opponent), StartCoins - EntryFee + Prize);
}

TEST_F(WayOutTest, LeavingWithoutAServerOpensHomeImmediately) {
    waitUntilBothPlay();
    ASSERT_TRUE(press("ExitBtn") && press("LeaveBtn"));
    wait(1);
    ASSERT_TRUE(press("YesBtn"));
    waitWithoutServer(3);
    EXPECT_EQ(scene(), Home);
    wait(5);
    EXPECT_EQ(scene(), Home);
    EXPECT_EQ(coinsOnServer(opponent), StartCoins - EntryFee + Prize)
        << "the server learns later that the player has left";
}

// The server deletes a match ten minutes after its end.
TEST_F(WayOutTest, LongDisconnectionUntilTheMatchIsDeletedLeadsHome) {
    waitUntilBothPlay();
    player.connector().isOffline = true;
    wait(20 * 60);
    EXPECT_EQ(coinsOnServer(player) + coinsOnServer(opponent), 2 * (StartCoins - EntryFee) + Prize)
        << "nobody has shot, but one of them has won";
    player.connector().isOffline = false;
    wait(10);
    EXPECT_EQ(scene(), Home);
    EXPECT_EQ(text("PopupUi.TitleText"), "Your last match") << "a message says how it ended";
}

TEST_F(WayOutTest, LostConnectionIsShownUntilItIsBack) {
    waitUntilBothPlay();

    // While the app is paused, it runs no frames, and so it loses its connection.
    player.app->pause(true);
    auto pausedApp = std::move(player.app);
    wait(15);
    player.app = std::move(pausedApp);
    player.app->pause(false);
    for (int frames = 0; frames < 5 / Frame; ++frames, frame())
        ASSERT_EQ(text("PopupUi.TitleText"), "") << "no message while the app reconnects after a pause";

    waitWithoutServer(30);
    EXPECT_EQ(text("PopupUi.TitleText"), "No connection");
    wait(10); // with the server
    EXPECT_EQ(text("PopupUi.TitleText"), "") << "the message closes by itself";
    EXPECT_EQ(scene(), OnlineScene);
}

// The match ends before the message about the lost connection is due. So the message must not appear.
TEST_F(WayOutTest, ConnectionLostAtTheEndOfAMatchIsNotReported) {
    waitUntilBothPlay();
    player.connector().isOffline = true;
    wait(1);
    Game::In in(player);
    find<GameManager>()->endMatch();
    wait(3);
    EXPECT_EQ(text("PopupUi.TitleText"), "");
}

// The server has found an opponent, but the opponent has closed the app.
TEST_F(WayOutTest, ExitIsOfferedRepeatedlyWhileTheOpponentIsMissing) {
    data->matches->joinSeconds = 60; // so that the server doesn't cancel the match during the test
    waitUntil([&] { return hasFoundOpponent(player) && hasFoundOpponent(opponent); });
    opponent.app.reset();
    waitUntil([&] {
        auto* link = player.app->find<RealTimeMultiplayer>();
        return link && link->state == RealTimeMultiplayer::Waiting;
    });

    auto waitingNote = text("MatchNote.text");
    player.connector().isOffline = true;
    wait(2);
    EXPECT_NE(text("MatchNote.text"), waitingNote) << "it says that the connection is lost";
    player.connector().isOffline = false;
    wait(3);
    EXPECT_EQ(text("MatchNote.text"), waitingNote);

    // The exit is offered after 20 seconds, of which about 5 have passed, and again 20 seconds after the
    // player has declined.
    for (auto [answer, seconds] : {std::pair("NoBtn", 14), {"YesBtn", 19}}) {
        wait(seconds);
        EXPECT_EQ(text("ExitPopup.message"), "");
        wait(2);
        EXPECT_THAT(text("ExitPopup.message"), StartsWith("Opponent hasn't joined."));
        ASSERT_TRUE(press(answer));
    }
    wait(1);
    EXPECT_EQ(scene(), Home);
    EXPECT_EQ(coinsOnServer(player), StartCoins) << "without a match, there is no entry fee";
}

} // namespace
