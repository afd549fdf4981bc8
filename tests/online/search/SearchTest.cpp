#include "server/match/Search.h"
#include "backend/hub/MatchRecord.h"
#include "backend/login/LoginPopup.h"
#include "match/GameManager.h"
#include "online/link/RealTimeMultiplayer.h"
#include "online/search/PreGameUI.h"
#include "online/search/ScreenSleep.h"
#include "online/search/TimeoutPopup.h"
#include "platform/Scenes.h"
#include "rules/ConstantsMp.h"
#include "rules/Seats.h"
#include "server/World.h"
#include "server/account/Accounts.h"
#include "server/match/Matches.h"
#include "server/numbers/MatchesData.h"
#include "server/numbers/ServerData.h"
#include "server/records/Change.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/Tutorials.h"
#include "shell/SceneManager.h"
#include "shell/popups/ExitPopup.h"
#include "shell/toasts/ToastManager.h"
#include "store/shop/ShopPopup.h"

using testing::ElementsAre;

namespace {

constexpr const char *Home = SceneManager::maineMenuSceneName2, *Live = SceneManager::onlineMatchSceneName1;

struct SearchTest : World {
    /// Returns the app of a new player who has just started to search for a match.
    Game& seeker(int seats = 2) {
        auto& game = guest();
        Game::In in(game);
        tutorials().SetTutorial(false);
        tutorials().SetTutorial2(false);
        sceneManager().startMatch({.GameVsType = GameVSTypeEnum(seats), .Selected_BetID = 5});
        wait(0.3);
        return game;
    }
    /// Returns the open screen of type `S`, or null.
    template <class S> static S* findScreen(Game& game) {
        for (auto* screen : game.app->screens())
            if (auto* found = dynamic_cast<S*>(screen); found && !found->isDestroyed()) return found;
        return nullptr;
    }
    void press(Game& game, Button& button) {
        Game::In in(game);
        EXPECT_TRUE(button.press()) << button.path();
        wait(0.5);
    }
    static std::string scene(Game& game) { return game.app->scenes().active(); }
    static bool isAtBoard(Game& game) { return game.app->find<MatchLink>() && findScreen<Board>(game); }
    static std::string said(Game& game) {
        auto* toast = findScreen<Toast>(game);
        return toast ? toast->text.term() : "";
    }
    /// Counts the kinds of match for which at least one player is searching.
    size_t waiting() {
        size_t kinds = 0;
        server->change([&](Change& change) { kinds = Search::incompleteMatches(change).size(); });
        return kinds;
    }
    /// Runs frames until `isSo` returns true. Returns the seconds until then, or 60 after a timeout.
    double until(const std::function<bool()>& isSo) {
        double begun = double(utc);
        while (!isSo() && double(utc) - begun < 60'000) frame();
        return (double(utc) - begun) / 1000;
    }
};

TEST_F(SearchTest, TwoSearchingPlayersMeetWithinSixSeconds) {
    auto &one = seeker(), &two = seeker();
    std::vector<PreGameUI::Phase> beats;
    for (double begun = double(utc); double(utc) - begun < 6000; frame())
        if (auto* screen = findScreen<PreGameUI>(one);
            screen && (beats.empty() || screen->beat != beats.back()))
            beats.push_back(screen->beat);
    EXPECT_THAT(beats, ElementsAre(PreGameUI::Found, PreGameUI::Versus, PreGameUI::Drop));
    for (auto* game : {&one, &two}) {
        EXPECT_TRUE(isAtBoard(*game));
        EXPECT_FALSE(findScreen<PreGameUI>(*game)) << "the search screen must not cover the board";
        EXPECT_EQ(serverValue("presence/P/" + game->uid()), 2);
    }
    EXPECT_EQ(serverValue("lobby/S/" + one.uid())["id"], serverValue("lobby/S/" + two.uid())["id"]);
}

TEST_F(SearchTest, ScreenStaysOnDuringSearchAndMatch) {
    struct Phone : Object, ScreenSleep {
        Phone() { provide<ScreenSleep>(*this); }
        void allow(bool on) override { maySleep = on; }
        bool maySleep = true;
    };
    auto& game = guest();
    Game::In in(game);
    auto& phone = app().make<Phone>();
    sceneManager().startMatch({.Selected_BetID = 5});
    wait(0.2);
    EXPECT_FALSE(phone.maySleep);
    sceneManager().GoToMainMenu();
    wait(0.2);
    EXPECT_TRUE(phone.maySleep);
}

TEST_F(SearchTest, ShopClosesWhenAMatchIsFound) {
    auto& game = seeker();
    press(game, findScreen<PreGameUI>(game)->ShopBtn);
    ASSERT_TRUE(findScreen<ShopPopup>(game));
    seeker();
    EXPECT_LT(until([&] { return !findScreen<ShopPopup>(game); }), 2);
    EXPECT_LT(until([&] { return isAtBoard(game); }), 7);
}

TEST_F(SearchTest, WithFourPlayersThePartnerIsRevealedFirst) {
    std::vector<Game*> all;
    for (int i = 0; i < 4; ++i) all.push_back(&seeker(4));
    auto& screen = *findScreen<PreGameUI>(*all[0]);
    std::vector<std::string> known;
    until([&] {
        for (auto* card : {&screen.partnerUI, &screen.opponentUI, &screen.secondOpponentUI})
            if (card->reel == MatchMakerPlayerUI::Known && !std::ranges::count(known, card->name()))
                known.push_back(card->name());
        return known.size() == 3;
    });
    EXPECT_THAT(known, ElementsAre("partnerUI", "opponentUI", "secondOpponentUI"));
    // The partner's card must show the player in the opposite seat. The first opponent's card must show the
    // player whose turn is next.
    Game::In in(*all[0]);
    auto others = serverValue("lobby/S/" + all[0]->uid())["ao"];
    int own = localStorage().online_me_playerIndex;
    for (auto [card, steps] : {std::pair{&screen.opponentUI, 1}, {&screen.partnerUI, 2}})
        EXPECT_EQ(card->nameTxt.text(),
                  others[Seats::getPlayerId_ToString((own + steps) % 4, true)]["n"].get<std::string>());
    EXPECT_LT(until([&] { return std::ranges::all_of(all, [](auto* game) { return isAtBoard(*game); }); }),
              5);
}

// The opponent might have cancelled the search or closed the app.
TEST_F(SearchTest, SearchContinuesIfTheOpponentDoesNotJoin) {
    auto &game = seeker(), &leaver = seeker();
    wait(2);
    leaver.app.reset();
    EXPECT_LT(until([&] { return said(game) == "Opponet_did_t_join_Game_RealtimeMultiplayer"; }), 20);
    EXPECT_EQ(scene(game), Live);
    EXPECT_EQ(waiting(), 1u);
    ASSERT_TRUE(findScreen<PreGameUI>(game));
    EXPECT_EQ(findScreen<PreGameUI>(game)->beat, PreGameUI::Search);
    auto& other = seeker();
    EXPECT_LT(until([&] { return isAtBoard(game) && isAtBoard(other); }), 7);
    EXPECT_EQ(game.app->failures(), 0);
}

TEST_F(SearchTest, MissingPartnerIsNotReportedAsAnOpponent) {
    std::vector<Game*> all;
    for (int i = 0; i < 4; ++i) all.push_back(&seeker(4));
    wait(2);
    all.back()->app.reset();
    EXPECT_LT(until([&] { return said(*all[0]) == "Unable_To_Start_Game_PrivateRoomconnector_S"; }), 25);
    EXPECT_TRUE(findScreen<PreGameUI>(*all[0]));
}

// The exit popup can be open when the server cancels the match.
TEST_F(SearchTest, ExitPopupClosesWhenTheMatchIsCancelled) {
    data->matches->joinSeconds = 40;
    auto& game = seeker();
    server->change([&](Change& change) {
        auto uid = Accounts::signInAsGuest(change, {}).uid;
        change.set({"presence", "P", uid}, ConstantsMp::PRESENCE_IN_A_MATCH);
        Search::begin(change, {.seats = 2, .betId = 5}, {{.uid = uid}});
    });
    until([&] { return findScreen<ExitPopup>(game); });
    ASSERT_TRUE(findScreen<ExitPopup>(game));
    until([&] { return !said(game).empty(); });
    wait(1);
    EXPECT_FALSE(findScreen<ExitPopup>(game));
    EXPECT_EQ(findScreen<PreGameUI>(game)->beat, PreGameUI::Search);
}

// Bots search for matches, and leave each match immediately. Two real players must still find each other.
TEST_F(SearchTest, PlayersWhoWithdrawDoNotBlockOthers) {
    std::vector<std::string> scripts(5);
    server->change([&](Change& change) {
        for (auto& uid : scripts) {
            uid = Accounts::signInAsGuest(change, {}).uid;
            change.set({"presence", "P", uid}, ConstantsMp::PRESENCE_IN_A_MATCH);
        }
    });
    auto harass = [&] {
        for (auto& uid : scripts)
            server->change([&](Change& change) {
                Matches::abandon(change, uid);
                Search::begin(change, {.seats = 2, .betId = 5}, {{.uid = uid}});
            });
    };
    std::vector<Game*> players;
    for (int i = 0; i < 2; ++i) {
        players.push_back(&guest());
        Game::In in(*players.back());
        sceneManager().startMatch({.Selected_BetID = 5});
    }
    EXPECT_LT(until([&] {
                  harass();
                  return std::ranges::all_of(players, [](auto* game) { return isAtBoard(*game); });
              }),
              15);
    EXPECT_EQ(serverValue("lobby/S/" + players[0]->uid())["id"],
              serverValue("lobby/S/" + players[1]->uid())["id"]);
}

// When the popup closes, the server's search must end, unless the player has chosen to continue it.
TEST_F(SearchTest, TimeoutPopupOffersHowToContinue) {
    const struct {
        Button TimeoutPopup::*choice;
        const char* scene;
        size_t waiting;
    } cases[] = {{&TimeoutPopup::ContinueSearch, Live, 1},
                 {&TimeoutPopup::PlayWithBots, SceneManager::localMatchSceneName, 0},
                 {&TimeoutPopup::LoginBtn, Live, 0},
                 {&TimeoutPopup::closeBtn, Home, 0}};
    for (auto& c : cases) {
        SCOPED_TRACE(c.scene);
        auto& game = seeker();
        EXPECT_NEAR(until([&] { return findScreen<TimeoutPopup>(game); }), 38, 1);
        wait(0.5);
        press(game, findScreen<TimeoutPopup>(game)->*c.choice);
        wait(1);
        EXPECT_EQ(scene(game), c.scene);
        EXPECT_EQ(waiting(), c.waiting);
        if (auto* login = findScreen<LoginPopup>(game)) {
            press(game, login->closeBtn);
            EXPECT_EQ(waiting(), 1u) << "closing the login continues the search";
        }
        game.app.reset();
        wait(45);
    }
}

TEST_F(SearchTest, OpponentCanStillBeFoundAfterTheTimeout) {
    auto& game = seeker();
    until([&] { return findScreen<TimeoutPopup>(game); });
    seeker();
    EXPECT_LT(until([&] { return isAtBoard(game); }), 6);
    EXPECT_FALSE(findScreen<TimeoutPopup>(game));
    EXPECT_EQ(scene(game), Live);
}

TEST_F(SearchTest, SearchCanBeLeftAfterAFewSeconds) {
    auto& game = seeker();
    auto back = [&] {
        Game::In in(game);
        app().back();
    };
    back();
    wait(0.2);
    EXPECT_EQ(said(game), "Hold_on_for_X_second(s)_morer_PreGame");
    EXPECT_EQ(scene(game), Live);
    wait(5);
    back();
    wait(0.5);
    EXPECT_EQ(scene(game), SceneManager::cityBetSceneName);
    EXPECT_EQ(waiting(), 0u);
}

TEST_F(SearchTest, FailedSearchShowsTheReasonAndOpensHome) {
    decltype(server) silent;
    const struct {
        std::function<void(Game&)> given;
        const char* told;
        GameTypeEnum type = GameTypeEnum::MULTIPLAYER;
    } cases[] = {
        {[&](Game& game) { setServerValue("default/Y/" + game.uid() + "/m/c", 99); },
         "Not_enough_coins_FirebaseHelper"},
        {[](Game&) {}, "goldNoBetWarning", GameTypeEnum::GOLD},
        {[](Game& game) { game.connector().isOffline = true; }, "your_internet_is_not_working"},
        {[&](Game&) { silent = std::move(server); }, "your_internet_is_not_working"},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.told);
        auto& game = guest();
        {
            Game::In in(game);
            c.given(game);
            wait(1);
            sceneManager().startMatch({.GameType = c.type, .Selected_BetID = 5});
        }
        EXPECT_LT(until([&] { return !said(game).empty(); }), 15);
        EXPECT_EQ(said(game), c.told);
        wait(3);
        EXPECT_EQ(scene(game), Home);
    }
    server = std::move(silent);
}

// The fee of a match can change after the player has chosen the match.
TEST_F(SearchTest, ChangedFeeIsNeverChargedWithoutNotice) {
    constexpr const char* Dearer = R"([{"i":5,"a":3000,"d":10,"t":6}])";
    auto& early = guest();
    {
        Game::In in(early);
        Prefs::Bets = Dearer;
        sceneManager().startMatch({.Selected_BetID = 5, .Fee = 2500});
    }
    wait(1);
    EXPECT_EQ(scene(early), SceneManager::cityBetSceneName) << "the cities show the new fee";
    EXPECT_EQ(said(early), "Entry_Fee_X_UseOldRoom");

    auto &late = seeker(), &other = seeker();
    until([&] { return findScreen<PreGameUI>(late)->beat == PreGameUI::Found; });
    {
        Game::In in(late);
        Prefs::Bets = Dearer;
    }
    EXPECT_LT(until([&] { return scene(late) == Home; }), 10);
    for (auto* game : {&early, &late, &other})
        EXPECT_EQ(serverValue("default/Y/" + game->uid())["m"]["c"], 25000);
}

// The server ends the search of a player who is offline for long.
TEST_F(SearchTest, SearchRestartsAfterAReconnect) {
    auto& game = seeker();
    game.connector().isOffline = true;
    until([&] { return waiting() == 0; });
    game.connector().isOffline = false;
    EXPECT_LT(until([&] { return waiting() == 1; }), 5);
    EXPECT_TRUE(findScreen<PreGameUI>(game));
}

// After a short pause of the app, the search restarts by itself. After a long pause, the player may want
// something else, so the app asks first.
TEST_F(SearchTest, SearchRestartsAfterAPauseOrAsksFirst) {
    for (int seconds : {60, 240}) {
        SCOPED_TRACE(seconds);
        auto& game = seeker();
        auto app = std::move(game.app);
        app->pause(true);
        wait(seconds);
        game.app = std::move(app);
        game.connector().isOffline = true; // the network needs a moment
        game.app->pause(false);
        wait(0.5);
        game.connector().isOffline = false;
        wait(1);
        EXPECT_EQ(findScreen<TimeoutPopup>(game) != nullptr, seconds > 180);
        EXPECT_EQ(waiting(), seconds > 180 ? 0u : 1u);
        if (seconds > 180) { // after the player's answer, the game doesn't ask again
            press(game, findScreen<TimeoutPopup>(game)->ContinueSearch);
            auto& leaver = seeker();
            wait(2);
            leaver.app.reset();
            EXPECT_LT(until([&] { return said(game) == "Opponet_did_t_join_Game_RealtimeMultiplayer"; }), 25);
            EXPECT_FALSE(findScreen<TimeoutPopup>(game));
            continue;
        }
        EXPECT_TRUE(findScreen<PreGameUI>(game)->BackBtn.shown());
        EXPECT_NEAR(until([&] { return findScreen<TimeoutPopup>(game); }), 37, 1);
        game.app.reset();
        wait(5);
    }
}

TEST_F(SearchTest, MissedMatchIsFollowedByANewSearchOrAQuestion) {
    for (int seconds : {60, 240}) {
        SCOPED_TRACE(seconds);
        auto &game = seeker(), &other = seeker();
        until([&] { return findScreen<PreGameUI>(game)->beat == PreGameUI::Versus; });
        auto app = std::move(game.app);
        app->pause(true);
        wait(seconds);
        other.app.reset();
        game.app = std::move(app);
        game.app->pause(false);
        wait(10);
        EXPECT_EQ(findScreen<TimeoutPopup>(game) != nullptr, seconds > 180);
        EXPECT_EQ(waiting(), seconds > 180 ? 0u : 1u);
        EXPECT_EQ(said(game), "") << "the opponent isn't blamed, because this player was missing";
        game.app.reset();
        wait(45);
    }
}

TEST_F(SearchTest, ClockSetBackDoesNotExtendTheSearch) {
    auto& game = seeker();
    game.app->pause(true);
    utc -= 3600'000;
    game.app->pause(false);
    EXPECT_NEAR(until([&] { return findScreen<TimeoutPopup>(game); }), 38, 1);
}

TEST_F(SearchTest, ShortDisconnectionAtTheStartDoesNotPreventTheMatch) {
    for (int frames = 0; frames < 8; ++frames) {
        SCOPED_TRACE(frames);
        auto &one = seeker(), &other = seeker();
        until([&] { return one.app->find<RealTimeMultiplayer>(); });
        wait(frames * Frame);
        one.connector().isOffline = true;
        wait(0.2);
        one.connector().isOffline = false;
        EXPECT_LT(until([&] { return isAtBoard(one) && isAtBoard(other); }), 5);
        for (auto* game : {&one, &other}) game->app.reset();
        wait(1);
    }
}

TEST_F(SearchTest, PlayerCanLeaveIfServerAndOpponentAreSilent) {
    auto &game = seeker(), &other = seeker();
    until([&] { return findScreen<PreGameUI>(game)->beat == PreGameUI::Versus; });
    other.app.reset();
    until([&] { return findScreen<PreGameUI>(game)->BackBtn.shown(); });
    auto silent = std::move(server);
    press(game, findScreen<PreGameUI>(game)->BackBtn);
    EXPECT_LT(until([&] { return scene(game) == Home; }), 3.5);
    server = std::move(silent);
}

TEST_F(SearchTest, RejoiningAMatchNeedsNoSearch) {
    auto& game = guest(true);
    {
        Game::In in(game);
        sceneManager().startMatch({.Selected_BetID = 5});
    }
    seeker();
    until([&] { return isAtBoard(game); });
    wait(2);
    restart(game);
    signIn(game);
    {
        Game::In in(game);
        ReConnectToOldGame(*readRecordText<PlayerStatus>(localStorage().getPsNodeData()));
    }
    EXPECT_LT(until([&] { return isAtBoard(game) && !findScreen<PreGameUI>(game); }), 2.5);
}

} // namespace
