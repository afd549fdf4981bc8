/*
 * Tests that a player whose game is killed or cut off finds the way back to a running online
 * match, or hears the result of one that ended meanwhile. The fixture's constructor creates the
 * guests, starts the match for each and waits until all are playing, so a test body begins in
 * mid-match. The tests then disturb the player's game, usually by killing and restarting it on its
 * stored data, and wait for the expected scene, popup or room. Several games live in one process,
 * so code that uses the current app's services runs under a `Game::In` for the right game.
 */
#include "Game.h"
#include "ReplaceService.h"
#include "backend/links/DeepLinks.h"
#include "backend/login/SignInWorld.h"
#include "match/GameManager.h"
#include "match/roles.h"
#include "online/link/RealTimeMultiplayer.h"
#include "records/Room.h"
#include "rewards/spins/DailySpinManager.h"
#include "rooms/friends/PrivateModeManager.h"
#include "rooms/lobby/PrivateRoomConnecter.h"
#include "rooms/result/GameOverMultiplayer.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/ServerData.h"
#include "server/records/Change.h"
#include "server/requests/Functions.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerStats.h"
#include "shell/SceneManager.h"
#include "shell/home/Partner.h"
#include "shell/popups/PopupUi.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// Records the results that the game reports to the partner company for a tournament.
struct TournamentScores : Object, Partner {
    TournamentScores() { replaceService<Partner>(*this); }
    void SubmitScore(bool hasWon) override { wins.push_back(hasWon); }

    Config config() const override { return {}; }
    void SendEvent(const std::string&) override {}
    void KestroJoin() override {}
    bool IsJoining() const override { return false; }
    std::string LastTimeDataFetch() const override { return ""; }
    void FetchAndSaveActiveTournamentList() override {}
    HomePopupData KestroJoinPopupData() override { return {}; }
    HomePopupData KestroWinLossPopupData() override { return {}; }
    HomePopupData KestroTournamentJoinPopupData() override { return {}; }

    // One entry per report, in order, so a result that is told twice shows up as a second entry.
    std::vector<bool> wins;
};

/// Fixture with guests in an online match. The game of `player` can be killed and started again.
struct InterruptedMatch : SignInWorld {
    static constexpr const char *Start = SceneManager::splashSceneName,
                                *Home = SceneManager::maineMenuSceneName2,
                                *LevelMap = SceneManager::levelSceneName,
                                *Cities = SceneManager::cityBetSceneName,
                                *LocalMatch = SceneManager::localMatchSceneName;

    // Runs inside the member initializers, so it may rely on `SignInWorld` but not on `player` or
    // `opponent`. The returned references are kept while further guests are added, so adding a
    // game must not move the earlier ones.
    Game& addPlayer(int seats) {
        // Must precede the start of the match. All strikers get the same turn length, so a test
        // can compute the time left without knowing whose turn it is.
        for (auto& striker : data->configured->strikers) striker.turnSeconds = TurnSeconds;
        auto& game = guest(StoresData);
        Game::In in(game);
        setProgress(/*matches=*/3, /*levels=*/2); // otherwise, the game would begin with the tutorial
        markDailyPopupsSeen();
        constexpr int Bet2500 = 5;
        // The cast relies on the enum values being equal to the seat counts, here 2 and 4.
        EXPECT_TRUE(
            sceneManager().startMatch({.GameVsType = GameVSTypeEnum(seats), .Selected_BetID = Bet2500}));
        return game;
    }
    // The order of declaration decides who joins first, whatever the order in the initializer
    // list.
    Game &player, &opponent;

    static constexpr float TurnSeconds = 60;

    explicit InterruptedMatch(int seats = 2) : player(addPlayer(seats)), opponent(addPlayer(seats)) {
        // Seats 0 and 1 are taken by the two members. With 2 seats the loop adds nobody, with 4 it
        // adds two guests that only `games` keeps.
        for (int seat = 2; seat < seats; ++seat) addPlayer(seats);
        waitUntil([this] { return std::ranges::all_of(games, isPlaying); });
        wait(2);
    }
    static bool isPlaying(const Game& game) {
        return game.app->find<MatchLink>() && game.app->find<MatchHud>();
    }
    std::string scene() { return player.app->scenes().active(); }

    static constexpr auto RoomId = "12345678";
    /// Adds a friend, and a private room in which the friend is waiting for the player.
    void openFriendsRoom() {
        // The friend is a further guest, created after the match has begun, and so takes no seat
        // in it.
        Game::In in(guest());
        auto room = PrivateModeManager::matchSettings(Room::Duel);
        room.Selected_BetID = 4;
        room.RoomId = RoomId;
        privateModeManager().CreateBtn_OnClick(room, {});
        wait(1);
    }
    bool isInFriendsRoom() {
        auto* lobby = findScreen<PrivateRoomConnecter>(*player.app);
        // An open lobby isn't enough: the player must also see the friend in it.
        return lobby && lobby->isOpponetJoined;
    }

    /// Kills the player's game, and starts it again with the data that was on its disk.
    void killAndStartPlayer(bool isOffline = false) {
        // This creates the new app but doesn't start it. The gap lets the connection be set before
        // the first request, and lets other tests open a link before the start.
        killAndStart(player);
        Game::In in(player);
        player.connector().isOffline = isOffline;
        startGame(*player.app);
    }
};

TEST_F(InterruptedMatch, StartLeadsBackOverASlowConnection) {
    for (double latency : {0.3, 1.0}) {
        SCOPED_TRACE(latency);
        player.network.latency = latency;
        killAndStartPlayer();
        // Right after the restart no scene may be active yet, so an empty name doesn't count as
        // having left the start scene.
        waitUntil([this] { return !scene().empty() && scene() != Start; });
        EXPECT_EQ(scene(), SceneManager::onlineMatchSceneName1);
        // The limit grows with the latency: 3 seconds at 0.3, and 10 seconds at 1.0. The time
        // counts from the moment when the match scene is open.
        EXPECT_LT(secondsUntil([this] { return isPlaying(player); }), 10 * latency);
    }
}

// The player's game was killed, and has no connection when it starts again. So the player does something
// else.
TEST_F(InterruptedMatch, ReconnectionLeadsBackFromOtherScenes) {
    // The lambdas capture nothing and act on the current app, so they must be called under the
    // player's `Game::In`.
    const std::pair<const char*, void (*)()> places[] = {
        {SceneManager::loginSceneName, [] { sceneManager().GoToLoginScene(); }},
        {LevelMap, [] { sceneManager().GoToLevel(); }},
        {Cities, [] { sceneManager().GoToBetScene({}); }},
        {LocalMatch, [] { sceneManager().startMatch({.GameType = GameTypeEnum::COMPUTER}); }}};
    for (auto& [place, open] : places) {
        SCOPED_TRACE(place);
        killAndStartPlayer(/*isOffline=*/true);
        wait(2);
        {
            Game::In in(player);
            open();
        }
        wait(1);
        EXPECT_EQ(scene(), place);
        player.connector().isOffline = false;
        // Each round ends back in the match, which is what the next round interrupts again.
        EXPECT_LT(secondsUntil([this] { return isPlaying(player); }), 6);
    }
}

// While the connection is lost, the player claims a reward on another device.
TEST_F(InterruptedMatch, RewardsAreRequestedAgainAfterTheMatch) {
    // The claim is made directly on the server under the player's id, so the player's own game
    // still shows the spin as available.
    server->change([this](Change& change) { findFunction("claimSpinsCoins")(change, {player.uid()}, {}); });
    ++player.network.cuts;
    wait(5);
    Game::In in(player);
    EXPECT_TRUE(dailySpins().IsLuckySpinAvailable()) << "the server must be free for the match";
    find<RealTimeMultiplayer>()->GameLeft();
    sceneManager().GoToMainMenu();
    wait(2);
    EXPECT_FALSE(dailySpins().IsLuckySpinAvailable());
}

// In a match of four, each striker has its own time for a turn.
struct InterruptedMatchOfFour : InterruptedMatch {
    InterruptedMatchOfFour() : InterruptedMatch(/*seats=*/4) {}
};

TEST_F(InterruptedMatchOfFour, CountdownAfterTheReturnIsThatOfTheStriker) {
    // 70 seconds pass with turns of 60, so the player returns during a later turn than the first.
    wait(TurnSeconds + 10); // the first turn times out
    player.network.latency = 1;
    killAndStartPlayer();
    waitUntil([this] { return isPlaying(player); });
    wait(5);
    Game::In in(player);
    // If 18 seconds of the turn have elapsed, 42 are left, and the timer must show between 41 and
    // 43.
    double secondsLeft = TurnSeconds - find<MatchLink>()->elapsedTurnTime();
    EXPECT_NEAR(find<GameManager>()->timer.timeLeftToPlay, secondsLeft, 1);
}

TEST_F(InterruptedMatch, ResultIsToldOnceEvenIfTheGameIsKilledBeforeItIsShown) {
    {
        Game::In in(opponent);
        find<RealTimeMultiplayer>()->GameLeft();
    }
    wait(3);
    ASSERT_FALSE(findScreen<GameOverMultiplayer>(*player.app)) << "the result opens after some seconds";

    // This start is cut short as soon as the home scene opens, so the result must survive a second
    // kill.
    killAndStartPlayer();
    waitUntil([this] { return scene() == Home; });
    ASSERT_FALSE(findScreen<PopupUi>(*player.app)) << "the result isn't shown yet";

    // The first round must show the popup and report the win, the second must do neither.
    for (bool isFirst : {true, false}) {
        killAndStartPlayer();
        Game::In in(player);
        // Made anew for each app, and before any waiting, so that it is in place when the result
        // is reported.
        auto& scores = app().make<TournamentScores>();
        wait(5);
        auto* popup = findScreen<PopupUi>();
        ASSERT_EQ(popup != nullptr, isFirst);
        if (isFirst) {
            EXPECT_EQ(popup->message.text(), "The match ended while you were away. You won 4500 coins!");
            EXPECT_THAT(scores.wins, ElementsAre(true));
        } else {
            EXPECT_THAT(scores.wins, IsEmpty());
        }
    }
}

// A friend's link starts the game. The player's match is still running, or they haven't seen its result.
TEST_F(InterruptedMatch, LinkWaitsForTheMatchAndItsResult) {
    openFriendsRoom();
    killAndStart(player);
    player.network.latency = 0.5;
    player.app->find<DeepLinks>()->open(Invitation{RoomId}.link("https://carrom.example"));
    startGame(*player.app);
    waitUntil([this] { return isPlaying(player); });
    // Gives the link time to pull the player out of the match, which it must not do.
    wait(10);
    ASSERT_TRUE(isPlaying(player));

    {
        Game::In in(opponent);
        find<RealTimeMultiplayer>()->GameLeft();
    }
    waitUntil([this] { return findScreen<GameOverMultiplayer>(*player.app); });
    {
        Game::In in(player);
        EXPECT_EQ(onlineStats().totalCoins, coinsOnServer(player)) << "the result shows these coins";
        // A reconnection while the result is open must not close it or let the link through.
        goOffline();
        goOnline();
        ASSERT_TRUE(findScreen<GameOverMultiplayer>());
        sceneManager().GoToMainMenu();
    }
    EXPECT_LT(secondsUntil([this] { return isInFriendsRoom(); }), 10);
}

TEST_F(InterruptedMatch, MissedResultIsToldBeforeALinkLeadsToAFriend) {
    openFriendsRoom();
    {
        Game::In in(opponent);
        find<RealTimeMultiplayer>()->GameLeft();
    }
    wait(3);
    killAndStart(player);
    player.app->find<DeepLinks>()->open(Invitation{RoomId}.link("https://carrom.example"));
    startGame(*player.app);
    // No wait for a scene here: after 10 seconds the popup must be open and still hold back the
    // link.
    wait(10);
    auto* result = findScreen<PopupUi>(*player.app);
    ASSERT_TRUE(result);
    EXPECT_EQ(result->message.text(), "The match ended while you were away. You won 4500 coins!");
    EXPECT_FALSE(isInFriendsRoom());
    {
        Game::In in(player);
        // Closing the popup is what releases the link.
        result->ClosePopup();
    }
    EXPECT_LT(secondsUntil([this] { return isInFriendsRoom(); }), 5);
}

} // namespace
