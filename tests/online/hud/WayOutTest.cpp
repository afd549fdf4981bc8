#include "ToldToasts.h"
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
#include "shared/services/Toasts.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerStats.h"
#include "shell/SceneManager.h"

using testing::Contains;
using testing::ElementsAre;
using testing::StartsWith;

namespace {

/// Fixture with two players, each with a complete app, whom the server matches with each other.
struct WayOutTest : World {
    Game& player() {
        auto& game = guest();
        Game::In in(game);
        game.app->make<ToldToasts>();
        EXPECT_TRUE(sceneManager().startMatch({.Selected_BetID = 5}));
        return game;
    }
    Game &one = player(), &other = player();

    std::vector<std::string> notes(Game& game) { return dynamic_cast<ToldToasts&>(*of<Toasts>(game)).all; }
    bool isFound(Game& game) {
        Game::In in(game);
        return !localStorage().getPsNodeData().empty();
    }
    int64_t coins(Game& game) { return serverValue("default/Y/" + game.uid() + "/m/c").get<int64_t>(); }

    template <class Role> static Role* of(Game& game) { return game.app->find<Role>(); }
    bool isPlaying(Game& game) { return of<MatchHud>(game) != nullptr; }
    void waitFor(const std::function<bool()>& done) {
        for (int frames = 0; !done(); ++frames) {
            ASSERT_LT(frames, 60 / Frame);
            frame();
        }
    }
    bool press(Game& game, const std::string& name) {
        Game::In in(game);
        return Driver(*game.app).run("press " + name)["ok"] == true;
    }
    std::string said(Game& game, const std::string& name) {
        Game::In in(game);
        return Driver(*game.app).run("get " + name).value("text", "");
    }
    static std::string scene(Game& game) { return game.app->scenes().active(); }
    static constexpr const char* Home = SceneManager::maineMenuSceneName2;
    static constexpr const char* Match = SceneManager::onlineMatchSceneName1;
};

TEST_F(WayOutTest, ShopClosesAtTheEndOfTheMatch) {
    Game::In in(one);
    Prefs::IsPowerUp_Active = true;
    Prefs::PowerUPOn = true;
    waitFor([&] { return isPlaying(one) && isPlaying(other); });
    wait(2);
    auto isShopOpen = [] { return Driver(app()).run("get ShopPopup")["ok"] == true; };
    EXPECT_FALSE(press(one, "GemButton")) << "the button is disabled if there are enough gems";
    onlineStats().totalGems = 0;
    statsSync().set_Coin_Event();
    ASSERT_TRUE(press(one, "GemButton"));
    wait(0.5);
    EXPECT_TRUE(isShopOpen());
    EXPECT_EQ(scene(one), Match);
    find<GameManager>()->endMatch();
    wait(0.5);
    EXPECT_FALSE(isShopOpen());
}

TEST_F(WayOutTest, LeavingNeedsAConfirmationAndOpensHome) {
    FakeAnalytics* counted;
    {
        Game::In in(one);
        counted = &one.app->make<FakeAnalytics>();
    }
    waitFor([&] { return isPlaying(one) && isPlaying(other); });
    wait(2);
    {
        Game::In in(one);
        Prefs::Bets = R"([{"i":5,"a":3000,"d":10,"t":6}])"; // a higher fee for the next match
    }
    for (auto* answer : {"NoBtn", "YesBtn"}) {
        ASSERT_TRUE(press(one, "ExitBtn") && press(one, "LeaveBtn"));
        wait(1);
        EXPECT_EQ(said(one, "ExitPopup.message"),
                  "You would lose 2.5K coins if you leave the match in between.\nExit anyway?");
        EXPECT_EQ(scene(one), Match);
        ASSERT_TRUE(press(one, answer));
        wait(1);
    }
    EXPECT_EQ(scene(one), Home);
    EXPECT_THAT(counted->events, Contains("GAME_BEGIN mode=LiveMatch submode=Bet 5 gmode=BW").Times(1));
    EXPECT_THAT(counted->events, Contains("GAME_LEFT mode=LiveMatch submode=Bet 5 no=0 gmode=BW"));
    wait(5);
    EXPECT_EQ(scene(one), Home) << "the player doesn't rejoin the match";
    EXPECT_EQ(coins(other), 25000 - 2500 + 4500);
}

TEST_F(WayOutTest, LeavingWithoutAServerOpensHomeImmediately) {
    waitFor([&] { return isPlaying(one) && isPlaying(other); });
    wait(2);
    ASSERT_TRUE(press(one, "ExitBtn") && press(one, "LeaveBtn"));
    wait(1);
    ASSERT_TRUE(press(one, "YesBtn"));
    waitWithoutServer(3);
    EXPECT_EQ(scene(one), Home);
    wait(5);
    EXPECT_EQ(scene(one), Home);
    EXPECT_EQ(coins(other), 25000 - 2500 + 4500);
}

// The server deletes a match ten minutes after its end.
TEST_F(WayOutTest, LongDisconnectionUntilTheMatchIsDeletedLeadsHome) {
    waitFor([&] { return isPlaying(one) && isPlaying(other); });
    wait(2);
    one.connector().isOffline = true;
    wait(20 * 60);
    EXPECT_EQ(coins(one) + coins(other), 2 * (25000 - 2500) + 4500) << "one of two silent players has won";
    one.connector().isOffline = false;
    wait(10);
    EXPECT_EQ(scene(one), Home);
    EXPECT_EQ(said(one, "PopupUi.TitleText"), "Your last match");
}

TEST_F(WayOutTest, LostConnectionIsShownUntilItIsBack) {
    waitFor([&] { return isPlaying(one) && isPlaying(other); });
    wait(2);
    one.app->pause(true);
    auto inAPocket = std::move(one.app);
    wait(15);
    one.app = std::move(inAPocket);
    one.app->pause(false);
    for (int frames = 0; frames < 5 / Frame; ++frames, frame())
        ASSERT_EQ(said(one, "PopupUi.TitleText"), "") << "no message while the game reconnects after a pause";
    waitWithoutServer(30);
    EXPECT_EQ(said(one, "PopupUi.TitleText"), "No connection");
    wait(10);
    EXPECT_EQ(said(one, "PopupUi.TitleText"), "");
    EXPECT_EQ(scene(one), Match);
}

// The match ends before the message about the lost connection is due. So the message must not appear.
TEST_F(WayOutTest, ConnectionLostAtTheEndOfAMatchIsNotReported) {
    waitFor([&] { return isPlaying(one) && isPlaying(other); });
    wait(2);
    one.connector().isOffline = true;
    wait(1);
    Game::In in(one);
    find<GameManager>()->endMatch();
    wait(3);
    EXPECT_EQ(said(one, "PopupUi.TitleText"), "");
}

// The server has found an opponent, but the opponent has closed the app.
TEST_F(WayOutTest, ExitIsOfferedRepeatedlyWhileTheOpponentIsMissing) {
    data->matches->joinSeconds = 60;
    waitFor([&] { return isFound(one) && isFound(other); });
    other.app.reset();
    waitFor([&] {
        return of<RealTimeMultiplayer>(one) &&
               of<RealTimeMultiplayer>(one)->state == RealTimeMultiplayer::Waiting;
    });
    auto before = said(one, "MatchNote.text");
    one.connector().isOffline = true;
    wait(2);
    EXPECT_NE(said(one, "MatchNote.text"), before);
    one.connector().isOffline = false;
    wait(3);
    EXPECT_EQ(said(one, "MatchNote.text"), before) << "the connection is back";
    for (auto [answer, seconds] : {std::pair("NoBtn", 14), {"YesBtn", 19}}) {
        wait(seconds);
        EXPECT_EQ(said(one, "ExitPopup.message"), "");
        wait(2);
        EXPECT_THAT(said(one, "ExitPopup.message"), StartsWith("Opponent hasn't joined."));
        ASSERT_TRUE(press(one, answer));
    }
    wait(1);
    EXPECT_EQ(scene(one), Home);
    EXPECT_EQ(coins(one), 25000);
}

} // namespace
