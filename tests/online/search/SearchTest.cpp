#include "server/match/Search.h"
#include "OpenScreen.h"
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
#include "time/Spans.h"

using testing::ElementsAre;

namespace {

constexpr const char *Home = SceneManager::maineMenuSceneName2,
                     *OnlineScene = SceneManager::onlineMatchSceneName1;
constexpr int Bet2500 = 5; ///< id of the bet with a fee of 2,500 coins
/// After this time without an opponent, the app asks the player how to continue.
constexpr double SearchSeconds = 38;

// Text keys of toasts
constexpr auto OpponentMissing = "Opponet_did_t_join_Game_RealtimeMultiplayer",
               PlayerMissing = "Unable_To_Start_Game_PrivateRoomconnector_S",
               NoConnection = "your_internet_is_not_working",
               SearchTooShort = "Hold_on_for_X_second(s)_morer_PreGame",
               FeeHasChanged = "Entry_Fee_X_UseOldRoom";

/// Fixture for the search for opponents. A search and its match have the same scene, `OnlineScene`.
struct SearchTest : World {
    /// Returns the app of a new player who has just started to search for a match.
    Game& searchingPlayer(int seats = 2) {
        auto& game = guest();
        Game::In in(game);
        tutorials().SetTutorial(false);
        tutorials().SetTutorial2(false);
        sceneManager().startMatch({.GameVsType = GameVSTypeEnum(seats), .Selected_BetID = Bet2500});
        wait(0.3);
        return game;
    }
    void press(Game& game, Button& button) {
        Game::In in(game);
        EXPECT_TRUE(button.press()) << button.path();
        wait(0.5);
    }

    /// Pauses the app for this time. The test then has to resume it with `pause(false)`.
    void pauseApp(Game& game, double seconds) {
        auto app = std::move(game.app); // a paused app gets no frames
        app->pause(true);
        wait(seconds);
        game.app = std::move(app);
    }

    // --- What a player sees

    static std::string scene(Game& game) { return game.app->scenes().active(); }
    static bool isAtBoard(Game& game) { return game.app->find<MatchLink>() && findScreen<Board>(game); }
    /// Returns the text key of the visible toast, or "".
    static std::string toast(Game& game) {
        auto* toast = findScreen<Toast>(game);
        return toast ? toast->text.term() : "";
    }

    // --- The server

    /// Counts the kinds of match for which the server is looking for players.
    size_t searchesOnServer() {
        size_t kinds = 0;
        server->change([&](Change& change) { kinds = Search::incompleteMatches(change).size(); });
        return kinds;
    }
    /// Returns the id of the player's current match.
    std::string matchOnServer(Game& game) { return serverValue("lobby/S/" + game.uid())["id"]; }
};

// When a match is found, the search screen shows the players, then the two sides, and then drops the board.
TEST_F(SearchTest, TwoSearchingPlayersMeetWithinSixSeconds) {
    auto &one = searchingPlayer(), &two = searchingPlayer();
    std::vector<PreGameUI::Phase> phases;
    for (double begun = double(utc); double(utc) - begun < 6000; frame())
        if (auto* screen = findScreen<PreGameUI>(one);
            screen && (phases.empty() || screen->beat != phases.back()))
            phases.push_back(screen->beat);
    EXPECT_THAT(phases, ElementsAre(PreGameUI::Found, PreGameUI::Versus, PreGameUI::Drop));
    for (auto* game : {&one, &two}) {
        EXPECT_TRUE(isAtBoard(*game));
        EXPECT_FALSE(findScreen<PreGameUI>(*game)) << "the search screen must not cover the board";
        EXPECT_EQ(serverValue("presence/P/" + game->uid()), ConstantsMp::PRESENCE_IN_A_MATCH);
    }
    EXPECT_EQ(matchOnServer(one), matchOnServer(two));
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
    sceneManager().startMatch({.Selected_BetID = Bet2500});
    wait(0.2);
    EXPECT_FALSE(phone.maySleep);
    sceneManager().GoToMainMenu();
    wait(0.2);
    EXPECT_TRUE(phone.maySleep);
}

TEST_F(SearchTest, ShopClosesWhenAMatchIsFound) {
    auto& game = searchingPlayer();
    press(game, findScreen<PreGameUI>(game)->ShopBtn);
    ASSERT_TRUE(findScreen<ShopPopup>(game));
    searchingPlayer(); // the opponent
    EXPECT_LT(secondsUntil([&] { return !findScreen<ShopPopup>(game); }), 2);
    EXPECT_LT(secondsUntil([&] { return isAtBoard(game); }), 7);
}

TEST_F(SearchTest, WithFourPlayersThePartnerIsRevealedFirst) {
    std::vector<Game*> all;
    for (int i = 0; i < 4; ++i) all.push_back(&searchingPlayer(/*seats=*/4));
    auto& screen = *findScreen<PreGameUI>(*all[0]);
    std::vector<std::string> revealed;
    waitUntil([&] {
        for (auto* card : {&screen.partnerUI, &screen.opponentUI, &screen.secondOpponentUI})
            if (card->reel == MatchMakerPlayerUI::Known && !std::ranges::count(revealed, card->name()))
                revealed.push_back(card->name());
        return revealed.size() == 3;
    });
    EXPECT_THAT(revealed, ElementsAre("partnerUI", "opponentUI", "secondOpponentUI"));

    // The partner's card must show the player in the opposite seat. The first opponent's card must show the
    // player whose turn is next.
    Game::In in(*all[0]);
    auto status = readRecord<PlayerStatus>(serverValue("lobby/S/" + all[0]->uid())); // the player's match
    ASSERT_EQ(status->otherPlayers.size(), 3u);
    int ownSeat = localStorage().online_me_playerIndex;
    auto nameInSeat = [&](int seat) {
        constexpr bool FourSeats = true;
        return status->otherPlayers[Seats::getPlayerId_ToString(seat % 4, FourSeats)].name;
    };
    EXPECT_EQ(screen.opponentUI.nameTxt.text(), nameInSeat(ownSeat + 1));
    EXPECT_EQ(screen.partnerUI.nameTxt.text(), nameInSeat(ownSeat + 2));
    auto areAllAtBoard = [&] {
        return std::ranges::all_of(all, [](auto* game) { return isAtBoard(*game); });
    };
    EXPECT_LT(secondsUntil(areAllAtBoard), 5);
}

// The opponent might have cancelled the search or closed the app. The server waits 20 seconds for missing
// players.
TEST_F(SearchTest, SearchContinuesIfTheOpponentDoesNotJoin) {
    auto &game = searchingPlayer(), &leaver = searchingPlayer();
    wait(2);
    leaver.app.reset();
    EXPECT_LT(secondsUntil([&] { return toast(game) == OpponentMissing; }), 20);
    EXPECT_EQ(scene(game), OnlineScene);
    EXPECT_EQ(searchesOnServer(), 1u) << "the search continues without the player's help";
    ASSERT_TRUE(findScreen<PreGameUI>(game));
    EXPECT_EQ(findScreen<PreGameUI>(game)->beat, PreGameUI::Search);

    auto& nextOpponent = searchingPlayer();
    EXPECT_LT(secondsUntil([&] { return isAtBoard(game) && isAtBoard(nextOpponent); }), 7);
    EXPECT_EQ(game.app->failures(), 0);
}

// In a match of four, the missing player can be the partner. So the message doesn't say who is missing.
TEST_F(SearchTest, MissingPartnerIsNotReportedAsAnOpponent) {
    std::vector<Game*> all;
    for (int i = 0; i < 4; ++i) all.push_back(&searchingPlayer(/*seats=*/4));
    wait(2);
    all.back()->app.reset();
    EXPECT_LT(secondsUntil([&] { return toast(*all[0]) == PlayerMissing; }), 25);
    EXPECT_TRUE(findScreen<PreGameUI>(*all[0]));
}

// The exit popup can be open when the server cancels the match.
TEST_F(SearchTest, ExitPopupClosesWhenTheMatchIsCancelled) {
    data->matches->joinSeconds = 40; // so that the app offers to leave before the server cancels the match
    auto& game = searchingPlayer();
    // The opponent is only a record on the server, and never joins the match.
    server->change([&](Change& change) {
        auto uid = Accounts::signInAsGuest(change, {}).uid;
        change.set({"presence", "P", uid}, ConstantsMp::PRESENCE_IN_A_MATCH);
        Search::begin(change, {.seats = 2, .betId = Bet2500}, {{.uid = uid}});
    });
    waitUntil([&] { return findScreen<ExitPopup>(game); });
    ASSERT_TRUE(findScreen<ExitPopup>(game));

    waitUntil([&] { return !toast(game).empty(); });
    wait(1);
    EXPECT_FALSE(findScreen<ExitPopup>(game));
    EXPECT_EQ(findScreen<PreGameUI>(game)->beat, PreGameUI::Search);
}

// Bots search for matches, and leave each match immediately. Two real players must still find each other.
TEST_F(SearchTest, PlayersWhoWithdrawDoNotBlockOthers) {
    std::vector<std::string> bots(5);
    server->change([&](Change& change) {
        for (auto& uid : bots) {
            uid = Accounts::signInAsGuest(change, {}).uid;
            change.set({"presence", "P", uid}, ConstantsMp::PRESENCE_IN_A_MATCH);
        }
    });
    auto letBotsLeaveAndSearch = [&] {
        for (auto& uid : bots)
            server->change([&](Change& change) {
                Matches::abandon(change, uid);
                Search::begin(change, {.seats = 2, .betId = Bet2500}, {{.uid = uid}});
            });
    };
    std::vector<Game*> players;
    for (int i = 0; i < 2; ++i) {
        players.push_back(&guest());
        Game::In in(*players.back());
        sceneManager().startMatch({.Selected_BetID = Bet2500});
    }
    EXPECT_LT(secondsUntil([&] {
                  letBotsLeaveAndSearch(); // in each frame
                  return std::ranges::all_of(players, [](auto* game) { return isAtBoard(*game); });
              }),
              15);
    EXPECT_EQ(matchOnServer(*players[0]), matchOnServer(*players[1])) << "they play with each other";
}

// When the popup closes, the server's search must end, unless the player has chosen to continue it.
TEST_F(SearchTest, TimeoutPopupOffersHowToContinue) {
    const struct {
        const char* choice;
        Button TimeoutPopup::*button;
        const char* scene;
        size_t searchesOnServer;
    } cases[] = {{"search again", &TimeoutPopup::ContinueSearch, OnlineScene, 1},
                 {"play with bots, which needs no server", &TimeoutPopup::PlayWithBots,
                  SceneManager::localMatchSceneName, 0},
                 {"sign in", &TimeoutPopup::LoginBtn, OnlineScene, 0},
                 {"close", &TimeoutPopup::closeBtn, Home, 0}};
    for (auto& c : cases) {
        SCOPED_TRACE(c.choice);
        auto& game = searchingPlayer();
        EXPECT_NEAR(secondsUntil([&] { return findScreen<TimeoutPopup>(game); }), SearchSeconds, 1);
        wait(0.5);
        press(game, findScreen<TimeoutPopup>(game)->*c.button);
        wait(1);
        EXPECT_EQ(scene(game), c.scene);
        EXPECT_EQ(searchesOnServer(), c.searchesOnServer);
        if (auto* login = findScreen<LoginPopup>(game)) {
            press(game, login->closeBtn);
            EXPECT_EQ(searchesOnServer(), 1u) << "closing the login continues the search";
        }
        game.app.reset();
        wait(45); // until the server has ended the search
    }
}

TEST_F(SearchTest, OpponentCanStillBeFoundAfterTheTimeout) {
    auto& game = searchingPlayer();
    waitUntil([&] { return findScreen<TimeoutPopup>(game); });
    searchingPlayer(); // the opponent
    EXPECT_LT(secondsUntil([&] { return isAtBoard(game); }), 6);
    EXPECT_FALSE(findScreen<TimeoutPopup>(game));
    EXPECT_EQ(scene(game), OnlineScene);
}

// In the first seconds, an opponent is often found at once. So the player can't go back yet.
TEST_F(SearchTest, SearchCanBeLeftAfterAFewSeconds) {
    auto& game = searchingPlayer();
    auto goBack = [&] {
        Game::In in(game);
        app().back();
    };
    goBack();
    wait(0.2);
    EXPECT_EQ(toast(game), SearchTooShort);
    EXPECT_EQ(scene(game), OnlineScene);

    wait(5);
    goBack();
    wait(0.5);
    EXPECT_EQ(scene(game), SceneManager::cityBetSceneName) << "the choice of a city and its bet";
    EXPECT_EQ(searchesOnServer(), 0u);
}

TEST_F(SearchTest, FailedSearchShowsTheReasonAndOpensHome) {
    decltype(server) stoppedServer;
    const struct {
        const char* reason;
        std::function<void(Game&)> prepare;
        const char* toast;
        GameTypeEnum type = GameTypeEnum::MULTIPLAYER;
    } cases[] = {
        {"too few coins", [&](Game& game) { setCoinsOnServer(game.uid(), 99); },
         "Not_enough_coins_FirebaseHelper"},
        {"the gold room isn't open for this bet", [](Game&) {}, "goldNoBetWarning", GameTypeEnum::GOLD},
        {"the device is offline", [](Game& game) { game.connector().isOffline = true; }, NoConnection},
        {"the server doesn't answer", [&](Game&) { stoppedServer = std::move(server); }, NoConnection},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.reason);
        auto& game = guest();
        {
            Game::In in(game);
            c.prepare(game);
            wait(1);
            sceneManager().startMatch({.GameType = c.type, .Selected_BetID = Bet2500});
        }
        EXPECT_LT(secondsUntil([&] { return !toast(game).empty(); }), 15);
        EXPECT_EQ(toast(game), c.toast);
        wait(3);
        EXPECT_EQ(scene(game), Home);
    }
    server = std::move(stoppedServer);
}

// The fee of a match can change after the player has chosen the match.
TEST_F(SearchTest, ChangedFeeIsNeverChargedWithoutNotice) {
    constexpr int StartCoins = 25'000;
    auto raiseFee = [](Game& game) {
        Game::In in(game);
        Prefs::Bets = R"([{"i":5,"a":3000,"d":10,"t":6}])"; // bet 5 costs 3,000 coins instead of 2,500
    };

    // The fee changes before the search begins.
    auto& early = guest();
    raiseFee(early);
    {
        Game::In in(early);
        sceneManager().startMatch({.Selected_BetID = Bet2500, .Fee = 2'500});
    }
    wait(1);
    EXPECT_EQ(scene(early), SceneManager::cityBetSceneName) << "the cities show the new fee";
    EXPECT_EQ(toast(early), FeeHasChanged);

    // The fee changes after an opponent was found.
    auto &late = searchingPlayer(), &opponent = searchingPlayer();
    waitUntil([&] { return findScreen<PreGameUI>(late)->beat == PreGameUI::Found; });
    raiseFee(late);
    EXPECT_LT(secondsUntil([&] { return scene(late) == Home; }), 10);

    for (auto* game : {&early, &late, &opponent})
        EXPECT_EQ(coinsOnServer(*game), StartCoins) << "nobody has paid a fee";
}

// The server ends the search of a player who is offline for long.
TEST_F(SearchTest, SearchRestartsAfterAReconnect) {
    auto& game = searchingPlayer();
    game.connector().isOffline = true;
    waitUntil([&] { return searchesOnServer() == 0; });
    game.connector().isOffline = false;
    EXPECT_LT(secondsUntil([&] { return searchesOnServer() == 1; }), 5);
    EXPECT_NEAR(secondsUntil([&] { return findScreen<TimeoutPopup>(game); }), SearchSeconds, 1);
}

// The app is paused when the countdown ends, and the server still searches for a moment. The new countdown
// needs a new search.
TEST_F(SearchTest, SearchLastsAsLongAsItsCountdown) {
    auto& game = searchingPlayer();
    wait(SearchSeconds - 5);
    pauseApp(game, 5.5);
    game.app->pause(false);
    wait(20);
    searchingPlayer(); // the opponent
    EXPECT_LT(secondsUntil([&] { return isAtBoard(game); }), 6);
}

TEST_F(SearchTest, ShortDisconnectionsNeitherEndNorProlongTheSearch) {
    auto& game = searchingPlayer();
    auto begun = utc;
    for (int framesConnected = 1; framesConnected < 10; ++framesConnected) {
        game.connector().isOffline = true;
        wait(1);
        game.connector().isOffline = false;
        wait(framesConnected * Frame);
    }
    waitUntil([&] { return findScreen<TimeoutPopup>(game); });
    EXPECT_NEAR(double(utc - begun) / 1000, SearchSeconds, 1);
    searchingPlayer(); // the opponent
    EXPECT_LT(secondsUntil([&] { return isAtBoard(game); }), 6);
}

// The server finds an opponent while the player's connection is lost.
TEST_F(SearchTest, MatchFoundDuringALostConnectionIsJoinedOrReplaced) {
    struct Case {
        const char* what;
        double secondsOffline;
        bool doesOpponentJoin;
    };
    for (auto& c : {Case{"the match still waits for the player", 10, true},
                    Case{"the match waits, but the opponent has left", 10, false},
                    Case{"the server has cancelled the match", 25, false}}) {
        SCOPED_TRACE(c.what);
        auto& game = searchingPlayer();
        game.connector().isOffline = true;
        auto& opponent = searchingPlayer();
        wait(2);
        if (!c.doesOpponentJoin) opponent.app.reset();
        wait(c.secondsOffline);
        game.connector().isOffline = false;
        if (c.doesOpponentJoin) {
            EXPECT_LT(secondsUntil([&] { return isAtBoard(game); }), 5);
        } else {
            auto isSearching = [&] {
                auto* screen = findScreen<PreGameUI>(game);
                return screen && screen->beat == PreGameUI::Search && searchesOnServer() == 1;
            };
            EXPECT_LT(secondsUntil(isSearching), 20);
        }
        game.app.reset();
        opponent.app.reset();
        wait(120); // until the server has ended the match
    }
}

TEST_F(SearchTest, LostConnectionIsNotBlamedOnMissingOpponents) {
    auto& game = searchingPlayer();
    game.connector().isOffline = true;
    waitUntil([&] { return findScreen<TimeoutPopup>(game); });
    EXPECT_EQ(findScreen<TimeoutPopup>(game)->message.term(), "no_network");
}

// An advert or a payment page stops the game's time, but not the server's search.
TEST_F(SearchTest, SearchContinuesBehindAPaymentPage) {
    auto& game = searchingPlayer();
    auto openPageFor = [&](double seconds) {
        auto& page = game.app->make<Object>();
        game.app->pauseTime(&page);
        wait(seconds);
        game.app->resumeTime(&page);
    };
    openPageFor(60);
    wait(0.5);
    EXPECT_FALSE(findScreen<TimeoutPopup>(game));
    EXPECT_EQ(searchesOnServer(), 1u) << "the search restarts by itself";
    openPageFor(20);
    EXPECT_NEAR(secondsUntil([&] { return findScreen<TimeoutPopup>(game); }), SearchSeconds - 20, 1);
}

// After a short pause of the app, the search restarts by itself. After more than three minutes, the player
// may want something else, so the app asks first.
TEST_F(SearchTest, SearchRestartsAfterAPauseOrAsksFirst) {
    for (int secondsAway : {60, 240}) {
        SCOPED_TRACE(secondsAway);
        bool asksFirst = secondsAway > 180;
        auto& game = searchingPlayer();
        pauseApp(game, secondsAway);
        game.connector().isOffline = true; // the network needs a moment
        game.app->pause(false);
        wait(0.5);
        game.connector().isOffline = false;
        wait(1);
        EXPECT_EQ(findScreen<TimeoutPopup>(game) != nullptr, asksFirst);
        EXPECT_EQ(searchesOnServer(), asksFirst ? 0u : 1u);

        if (asksFirst) { // after the player's answer, the game doesn't ask again
            press(game, findScreen<TimeoutPopup>(game)->ContinueSearch);
            auto& leaver = searchingPlayer();
            wait(2);
            leaver.app.reset();
            EXPECT_LT(secondsUntil([&] { return toast(game) == OpponentMissing; }), 25);
            EXPECT_FALSE(findScreen<TimeoutPopup>(game));
        } else {
            EXPECT_TRUE(findScreen<PreGameUI>(game)->BackBtn.shown());
            EXPECT_NEAR(secondsUntil([&] { return findScreen<TimeoutPopup>(game); }), SearchSeconds - 1, 1);
            game.app.reset();
            wait(5);
        }
    }
}

// The app is paused when an opponent has just been found. So the player misses the match.
TEST_F(SearchTest, MissedMatchIsFollowedByANewSearchOrAQuestion) {
    for (int secondsAway : {60, 240}) {
        SCOPED_TRACE(secondsAway);
        bool asksFirst = secondsAway > 180;
        auto &game = searchingPlayer(), &opponent = searchingPlayer();
        waitUntil([&] { return findScreen<PreGameUI>(game)->beat == PreGameUI::Versus; });
        pauseApp(game, secondsAway);
        opponent.app.reset();
        game.app->pause(false);
        wait(10);
        EXPECT_EQ(findScreen<TimeoutPopup>(game) != nullptr, asksFirst);
        EXPECT_EQ(searchesOnServer(), asksFirst ? 0u : 1u);
        EXPECT_EQ(toast(game), "") << "the opponent isn't blamed, because this player was missing";
        game.app.reset();
        wait(45); // until the server has ended the search
    }
}

TEST_F(SearchTest, ClockSetBackDoesNotExtendTheSearch) {
    auto& game = searchingPlayer();
    game.app->pause(true); // the player changes the clock in the settings of the device
    utc -= Span::Hour;
    game.app->pause(false);
    EXPECT_NEAR(secondsUntil([&] { return findScreen<TimeoutPopup>(game); }), SearchSeconds, 1);
}

TEST_F(SearchTest, ShortDisconnectionAtTheStartDoesNotPreventTheMatch) {
    for (int framesBefore = 0; framesBefore < 10; ++framesBefore) {
        SCOPED_TRACE(framesBefore);
        auto &one = searchingPlayer(), &other = searchingPlayer();
        waitUntil([&] { return one.app->find<RealTimeMultiplayer>(); }); // the match begins
        wait(framesBefore * Frame);
        one.connector().isOffline = true;
        wait(0.2);
        one.connector().isOffline = false;
        auto hasStrikers = [&] {
            Game::In in(one);
            return localStorage().node_U.has_value(); // the players' names and strikers
        };
        EXPECT_LT(secondsUntil([&] { return isAtBoard(one) && isAtBoard(other) && hasStrikers(); }), 5);
        for (auto* game : {&one, &other}) game->app.reset();
        wait(1);
    }
}

TEST_F(SearchTest, PlayerCanLeaveIfServerAndOpponentAreSilent) {
    auto &game = searchingPlayer(), &opponent = searchingPlayer();
    waitUntil([&] { return findScreen<PreGameUI>(game)->beat == PreGameUI::Versus; });
    opponent.app.reset();
    waitUntil([&] { return findScreen<PreGameUI>(game)->BackBtn.shown(); });
    auto stoppedServer = std::move(server);
    press(game, findScreen<PreGameUI>(game)->BackBtn);
    EXPECT_LT(secondsUntil([&] { return scene(game) == Home; }), 3.5);
    server = std::move(stoppedServer);
}

// The withdrawal cancels the match. On a slow connection, this is known only after the player has left.
TEST_F(SearchTest, PlayerWhoLeavesTheVersusScreenGetsNoOtherMatch) {
    for (double latency : {0., 0.5, 2.}) {
        SCOPED_TRACE(latency);
        auto &game = searchingPlayer(), &opponent = searchingPlayer();
        waitUntil([&] { return findScreen<PreGameUI>(game)->beat == PreGameUI::Versus; });
        opponent.app.reset();
        waitUntil([&] { return findScreen<PreGameUI>(game)->BackBtn.shown(); });
        game.network.latency = latency;
        press(game, findScreen<PreGameUI>(game)->BackBtn);
        auto& other = searchingPlayer();
        for (double secondsLeft = 15; secondsLeft > 0; secondsLeft -= 0.5, wait(0.5))
            ASSERT_EQ(findScreen<PreGameUI>(other)->beat, PreGameUI::Search) << "nobody else searches";
        EXPECT_EQ(scene(game), Home);
        for (auto* one : {&game, &other}) one->app.reset();
        wait(45); // until the server has ended the search
    }
}

TEST_F(SearchTest, RejoiningAMatchNeedsNoSearch) {
    auto& game = guest(StoresData);
    {
        Game::In in(game);
        sceneManager().startMatch({.Selected_BetID = Bet2500});
    }
    searchingPlayer(); // the opponent
    waitUntil([&] { return isAtBoard(game); });
    wait(2);

    restart(game);
    signIn(game);
    {
        Game::In in(game);
        // The device has stored the record of the last match.
        ReConnectToOldGame(*readRecordText<PlayerStatus>(localStorage().getPsNodeData()));
    }
    EXPECT_LT(secondsUntil([&] { return isAtBoard(game) && !findScreen<PreGameUI>(game); }), 2.5);
}

} // namespace
