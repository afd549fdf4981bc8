#include "Game.h"
#include "OpenScreen.h"
#include "RecordedToasts.h"
#include "ServerInGame.h"
#include "backend/hub/AccountSession.h"
#include "backend/hub/UserRecords.h"
#include "match/GameManager.h"
#include "match/computer/ComputerPlayer.h"
#include "matchui/result/ResultScreen.h"
#include "online/link/RealTimeMultiplayer.h"
#include "platform/Scenes.h"
#include "records/PlayerStatus.h"
#include "records/Room.h"
#include "rooms/friends/Challenge.h"
#include "rooms/friends/PrivateModeManager.h"
#include "rooms/lobby/PrivateRoomConnecter.h"
#include "rules/ConstantsMp.h"
#include "server/World.h"
#include "server/numbers/AutomaticData.h"
#include "server/records/Change.h"
#include "shared/CommonUtill.h"
#include "shared/Portrait.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/services/Toasts.h"
#include "shared/session/LocalStorage.h"
#include "shell/SceneManager.h"
#include "shell/queue/HomePopupQueue.h"
#include "time/Spans.h"

namespace {

using Span::Second, Span::Minute, Span::Hour;

/// Fixture with the app, and its server in the same process. There are no other human players, so all
/// opponents are automatic.
struct AutomaticPlayersTest : testing::Test {
    static constexpr auto TwoSeats = GameVSTypeEnum::VS1, FourSeats = GameVSTypeEnum::VS2;
    static constexpr double TurnSeconds = 30;    ///< the player's time for a shot
    static constexpr double MatchSeconds = 3600; ///< longer than any match
    static constexpr int Bet2500 = 5;            ///< id of the bet whose entry fee is 2,500 coins

    ScratchFolder folder;
    std::optional<App> game;
    std::optional<App::Enter> in;
    int64_t utc = 1767225600000;

    // --- The app

    /// Creates the app with the data that it has stored before.
    void createApp() {
        game.emplace(
            App::Options{.data = folder.path, .assets = "assets", .seed = 3, .utc = utc, .log = [](auto) {}});
        in.emplace(*game);
        installGame(*game);
        installServer(*game, "server/data");
        inviteAutomaticPlayers(*game);
    }
    void createAppAndSignIn() {
        createApp();
        accountSession().resumeSignIn();
        wait(1);
    }
    /// Starts the app as a player does. It returns to a running match by itself.
    void launchApp() {
        createApp();
        startGame(*game);
    }
    void closeApp() {
        in.reset();
        game.reset();
    }
    void pauseApp(int64_t milliseconds) {
        game->pause(true);
        utc += milliseconds;
        game->pause(false);
    }
    /// Makes the server's clock run ahead of the device's clock. The server sees the device's clock jump
    /// forward, and doesn't follow when it jumps back.
    void setServerClockAhead(int64_t milliseconds) {
        utc += milliseconds;
        wait(1);
        utc -= milliseconds;
    }
    void wait(double seconds) {
        for (; seconds > 1e-9; seconds -= 0.05) game->tick(0.05, utc += 50);
    }
    /// Returns false if the condition isn't met in time.
    bool waitUntil(double maxSeconds, const std::function<bool()>& condition) {
        for (; !condition() && maxSeconds > 0; maxSeconds -= 0.05) wait(0.05);
        return condition();
    }

    // --- The match

    void startMatch(GameVSTypeEnum seats) {
        ASSERT_TRUE(sceneManager().startMatch({.GameVsType = seats, .Selected_BetID = Bet2500}));
        ASSERT_TRUE(waitUntil(15, [] { return find<GameManager>(); })) << "an opponent joins within seconds";
        ASSERT_TRUE(waitUntil(5, [] { return localStorage().tokensFinalPosition.has_value(); }));
    }
    void leaveMatch() {
        find<RealTimeMultiplayer>()->GameLeft();
        sceneManager().GoToMainMenu();
    }
    /// Lets the computer play for the player on this device.
    void letTheComputerPlay() { find<ComputerPlayer>()->takeOver(ownSeat(), AITier::HARD); }
    bool waitForEndOfMatch() {
        return waitUntil(MatchSeconds, [] { return find<GameManager>()->isGameOver; });
    }
    /// Restarts the app during a match. The match must continue, and be played to its end.
    void restartAppAndFinishMatch() {
        auto id = localStorage().getLastGameId();
        closeApp();
        utc += 5 * Second;
        createAppAndSignIn();
        sceneManager().GoToMainMenu();
        ASSERT_TRUE(waitUntil(10, [] { return find<GameManager>(); }));
        letTheComputerPlay();
        EXPECT_EQ(localStorage().getLastGameId(), id);
        EXPECT_TRUE(waitForEndOfMatch());
        EXPECT_LT(heartsLost(), 3) << "the match ended early, because a player has lost all hearts";
    }
    /// Returns 0 or 2 in a match of two, and 0 to 3 in a match of four.
    static int ownSeat() { return localStorage().online_me_playerIndex; }
    static bool isOwnTurn() { return find<GameManager>()->currentPlayerTurn() == ownSeat(); }
    static int turnNumber() { return localStorage().tokensFinalPosition->turnNumber; }
    static double turnSecondsLeft() { return find<GameManager>()->timer.timeLeftToPlay; }
    /// True while a player can shoot; false while tokens move.
    static bool isTurnRunning() { return !find<GameManager>()->timer.isTimerPaused; }
    /// Returns the record of the current match that the app got from the server. It contains the other
    /// players.
    static PlayerStatus matchRecord() {
        return *readRecordText<PlayerStatus>(localStorage().getPsNodeData());
    }
    /// Sets the player's statistics of online matches. `streak` is the number of wins in a row.
    void setStatistics(int played, int won, int streak) {
        find<LocalConnector>()->server()->change([&](Change& change) {
            Path statistics{"default", "Y", hub().getCurrentUserId(), "m"};
            change.set(statistics / "p", played);
            change.set(statistics / "w", won);
            change.set(statistics / "s", streak);
        });
        wait(1);
    }
    /// Returns the opponent in a match of two. The records of the match count these two players from 0 to 1.
    static auto opponent() { return localStorage().node_U->player(ownSeat() == 0 ? 1 : 0); }
    /// Returns how many hearts all players have lost. A player who misses a turn loses one.
    static int heartsLost() {
        int lost = 0;
        for (int seat = 0; seat < 4; ++seat)
            if (auto* player = localStorage().node_P->player(seat)) lost += player->total_heart;
        return lost;
    }
};

TEST_F(AutomaticPlayersTest, OpponentsJoinMatchesOfTwoAndFour) {
    for (auto seats : {TwoSeats, FourSeats}) {
        createAppAndSignIn();
        startMatch(seats);
        auto match = matchRecord();
        auto& other = match.opponentOrPartner ? *match.opponentOrPartner : match.otherPlayers.begin()->second;
        EXPECT_FALSE(other.equippedAssets.empty()) << "opponents have equipped items";

        letTheComputerPlay();
        EXPECT_TRUE(waitForEndOfMatch());
        int automaticPlayers = 0;
        for (int seat = 0; seat < 4; ++seat)
            if (auto* player = localStorage().node_P->player(seat))
                automaticPlayers += player->status == ConstantsMp::P_NODE_STATUS_BOT;
        EXPECT_EQ(automaticPlayers, seats == TwoSeats ? 1 : 3);
        wait(10);
        EXPECT_EQ(game->failures(), 0);
        closeApp();
    }
}

// The opponents' tier depends on the share of matches that the player has won. A winning streak leads to
// stronger ones: one tier for each three wins in a row.
TEST_F(AutomaticPlayersTest, OpponentsAreAboutAsStrongAsThePlayer) {
    createAppAndSignIn();
    auto automaticPlayers = ServerData::read("server/data").automatic->players;
    const struct {
        int played, won, streak;
        AITier opponentsTier; ///< from the weakest: `OLD`, `EASY`, `MEDIUM`, `HARD`
        const char* why;
    } cases[] = {
        {.played = 0, .won = 0, .streak = 0, .opponentsTier = AITier::OLD, .why = "a new player"},
        {.played = 4, .won = 3, .streak = 3, .opponentsTier = AITier::EASY, .why = "a few lucky wins"},
        {.played = 300, .won = 140, .streak = 0, .opponentsTier = AITier::OLD, .why = "more lost than won"},
        {.played = 300, .won = 140, .streak = 12, .opponentsTier = AITier::HARD, .why = "a winning streak"}};
    for (auto& c : cases) {
        SCOPED_TRACE(c.why);
        setStatistics(c.played, c.won, c.streak);
        startMatch(TwoSeats);
        auto player = std::ranges::find(automaticPlayers, opponent().name, &AutomaticData::Player::name);
        EXPECT_EQ(player->tier, int(c.opponentsTier));
        auto earlierMatches = opponent().stats->multiplayerStats;
        EXPECT_GT(earlierMatches.level, 1);
        EXPECT_GT(earlierMatches.totalPlayed, earlierMatches.totalWon)
            << "like a person, the opponent has won and lost matches before";
        leaveMatch();
        wait(30);
    }
}

TEST_F(AutomaticPlayersTest, NoOpponentHasThePlayersAvatar) {
    for (auto* avatar : {"1", "5", "9", "19"}) { // avatars of the easiest automatic players
        createAppAndSignIn();
        updateUserInfo("Ann", avatar, "DE", {}); // the player's name, avatar and country
        wait(1);
        startMatch(FourSeats);
        auto match = matchRecord();
        for (auto& [seat, player] : match.otherPlayers)
            EXPECT_NE(portraitOf(player).avatar, ownPortrait().avatar) << player.name;
        closeApp();
        std::filesystem::remove_all(folder.path); // the next round has a new player
        std::filesystem::create_directory(folder.path);
    }
}

// Recent opponents aren't invited again, as long as there are enough others.
TEST_F(AutomaticPlayersTest, OpponentsChangeFromMatchToMatch) {
    createAppAndSignIn();
    std::set<std::string> opponents;
    for (size_t matches = 1; matches <= 3; ++matches) {
        startMatch(FourSeats);
        for (int seat = 0; seat < 4; ++seat)
            if (seat != ownSeat()) opponents.insert(localStorage().node_U->player(seat).name);
        EXPECT_EQ(opponents.size(), 3 * matches) << "three new players in each match";
        leaveMatch();
        wait(30);
    }
}

TEST_F(AutomaticPlayersTest, OpponentsAcceptMostRematches) {
    createAppAndSignIn();
    startMatch(TwoSeats);
    int accepted = 0;
    for (int matches = 0; matches < 6; ++matches) {
        auto lastOpponent = opponent().name;
        letTheComputerPlay();
        ASSERT_TRUE(waitUntil(MatchSeconds, [] { return findScreen<ResultScreen>(); }));
        wait(4);                                            // the opponent is still on the result screen
        if (homePopupQueue().ClosePoupFromStack()) wait(2); // the popup for a new level
        EXPECT_TRUE(findScreen<ResultScreen>()->ReplayBtn.press());
        ASSERT_TRUE(waitUntil(5, [] { return !findScreen<ResultScreen>(); }));

        ASSERT_TRUE(waitUntil(30, [] { return find<GameManager>(); })) << "with the same opponent or another";
        ASSERT_TRUE(waitUntil(5, [] { return localStorage().node_U.has_value(); }));
        accepted += opponent().name == lastOpponent;
    }
    EXPECT_GE(accepted, 2) << "four of five opponents accept, so fewer than 2 of 6 are very unlikely";
    EXPECT_EQ(game->failures(), 0);
}

TEST_F(AutomaticPlayersTest, PlayerCanStartANewMatchRightAfterLeaving) {
    createAppAndSignIn();
    for (int matches = 0; matches < 5; ++matches) {
        startMatch(FourSeats);
        leaveMatch();
        wait(2);
    }
    EXPECT_EQ(game->failures(), 0);
}

// After a match, the player challenges the automatic opponent to a private match.
TEST_F(AutomaticPlayersTest, OpponentAcceptsAChallengeIfItHasTheCoins) {
    constexpr int BetId = 4, Fee = 2000;
    createAppAndSignIn();
    startMatch(TwoSeats);
    const char* opponentsSeat = ownSeat() == 0 ? "j" : "i"; // the server calls the two players "i" and "j"
    ChallengedFriend buddy{localStorage().get_Oppenent_UserId(opponentsSeat), opponent().name};
    ASSERT_FALSE(buddy.id.empty());
    leaveMatch();
    auto& toasts = game->make<RecordedToasts>().all;
    auto& server = *find<LocalConnector>()->server();
    auto presence = Path{"presence", "P", buddy.id}, coins = Path{"default", "Y", buddy.id, "m", "c"};
    ASSERT_TRUE(waitUntil(60, [&] { return server.read(presence) == ConstantsMp::PRESENCE_AT_HOME; }));

    auto challenge = [&] {
        auto match = PrivateModeManager::matchSettings(Room::Duel);
        match.Selected_BetID = BetId;
        match.RoomId = CommonUtill::generateRoomId();
        sendChallenge(buddy, match);
        wait(1);
    };
    server.change([&](Change& change) { change.set(coins, Fee - 1); }); // too few
    challenge();
    EXPECT_TRUE(waitUntil(
        10, [&] { return std::ranges::count(toasts, "X_has_rejected_the_challenge_FirebaseHelper") > 0; }));
    EXPECT_EQ(server.read(coins), Fee - 1) << "the server must not add the missing coins";

    server.change([&](Change& change) { change.set(coins, Fee); });
    sceneManager().GoToMainMenu();
    wait(2);
    challenge();
    auto lobby = [] { return findScreen<PrivateRoomConnecter>(); };
    auto hasJoined = [&] { return lobby() && lobby()->isOpponetJoined; };
    ASSERT_TRUE(waitUntil(10, hasJoined));
    wait(5 * 60);
    EXPECT_TRUE(hasJoined()) << "the opponent waits as long as the player";

    sceneManager().GoToMainMenu(); // closes the room
    wait(1);
    challenge();
    ASSERT_TRUE(waitUntil(10, hasJoined)) << "the opponent can be challenged again at once";
    EXPECT_TRUE(lobby()->startBtn.press());
    EXPECT_TRUE(waitUntil(15, [] { return find<GameManager>(); }));
    EXPECT_TRUE(waitUntil(5, [&] { return localStorage().node_U && opponent().name == buddy.name; }));
    EXPECT_EQ(server.read(coins), 0) << "the opponent has paid the fee";
    EXPECT_EQ(game->failures(), 0);
    restartAppAndFinishMatch();
}

TEST_F(AutomaticPlayersTest, PausingTheGameDoesNotLoseATurn) {
    createAppAndSignIn();
    startMatch(TwoSeats);
    ASSERT_TRUE(
        waitUntil(200, [] { return isOwnTurn() && isTurnRunning() && turnSecondsLeft() < TurnSeconds - 2; }));
    pauseApp(Hour);
    wait(3);
    EXPECT_GT(turnSecondsLeft(), 20) << "the turn continues where it was paused";

    // The same, with a server whose clock is ahead of the device's clock.
    setServerClockAhead(6 * Hour);
    letTheComputerPlay();
    wait(20);
    int turnBefore = turnNumber();
    for (int pauses = 0; pauses < 5; ++pauses) {
        pauseApp(Hour);
        wait(7);
    }
    EXPECT_GT(turnNumber(), turnBefore) << "the match goes on between the pauses";
    EXPECT_EQ(heartsLost(), 0) << "each missed turn would cost a heart";
}

// The server is a part of the app here, so the match stands still while the app is closed.
TEST_F(AutomaticPlayersTest, ClosingTheGameDoesNotLoseATurn) {
    createAppAndSignIn();
    startMatch(TwoSeats);
    for (bool isOwn : {true, false}) {
        SCOPED_TRACE(isOwn ? "the player's own turn" : "the opponent's turn");
        if (!isOwn) letTheComputerPlay(); // ends the player's own turn
        ASSERT_TRUE(waitUntil(200, [&] {
            return isOwnTurn() == isOwn && isTurnRunning() && turnSecondsLeft() < TurnSeconds - 1;
        }));
        int turnBefore = turnNumber();
        double secondsBefore = turnSecondsLeft();
        closeApp();
        utc += Hour;
        launchApp();
        ASSERT_TRUE(waitUntil(20, [] { return find<GameManager>() && turnSecondsLeft() > 0; }));
        EXPECT_EQ(turnNumber(), turnBefore);
        EXPECT_NEAR(turnSecondsLeft(), secondsBefore, 2);
        EXPECT_EQ(heartsLost(), 0);
    }
}

// The server's clock is 6 hours ahead of the device's clock. During a pause, only the device's clock runs on.
TEST_F(AutomaticPlayersTest, TurnThatBeginsDuringAPauseIsNotSkipped) {
    createAppAndSignIn();
    startMatch(TwoSeats);
    setServerClockAhead(6 * Hour);
    letTheComputerPlay();
    for (double secondsAfterShot = 2; secondsAfterShot < 4; secondsAfterShot += 0.2) {
        ASSERT_TRUE(waitUntil(60, [] { return !isTurnRunning(); })) << "a player shoots";
        wait(secondsAfterShot);
        pauseApp(Minute);
        wait(2);
        EXPECT_FALSE(find<GameManager>()->isTurnSkipped) << secondsAfterShot;
    }
}

// The server's clock is one hour ahead, but stops while the app is paused. So the device's clock overtakes it
// during the pause.
TEST_F(AutomaticPlayersTest, TurnSurvivesALongPauseWithDifferentClocks) {
    createAppAndSignIn();
    startMatch(TwoSeats);
    setServerClockAhead(Hour);
    ASSERT_TRUE(waitUntil(200, [] { return isOwnTurn() && turnSecondsLeft() > TurnSeconds - 1; }));
    pauseApp(13 * Hour);
    wait(1);
    EXPECT_FALSE(find<GameManager>()->isTurnSkipped);
    EXPECT_FALSE(waitUntil(10, [] { return find<RealTimeMultiplayer>()->matchMakeToastText.shown(); }))
        << "the game reports a lost connection, but the server can be reached";
}

TEST_F(AutomaticPlayersTest, ShotIsOverAfterARestartDuringIt) {
    createAppAndSignIn();
    startMatch(TwoSeats);
    letTheComputerPlay();
    bool hasShot = false;
    find<GameManager>()->onShot.connect(find<GameManager>(), [&] { hasShot = true; });
    ASSERT_TRUE(waitUntil(200, [&] { return hasShot; }));
    wait(0.5);
    int turnBefore = turnNumber();
    closeApp();
    utc += Second / 10;
    launchApp();
    ASSERT_TRUE(waitUntil(20, [] { return find<GameManager>() && localStorage().tokensFinalPosition; }));
    EXPECT_EQ(turnNumber(), turnBefore + 1) << "the shot counts, although its movement wasn't shown";
    EXPECT_LE(localStorage().tokensFinalPosition->startTime, utc)
        << "the match accepts the next shot at once";
}

TEST_F(AutomaticPlayersTest, MatchContinuesAfterARestart) {
    createAppAndSignIn();
    startMatch(TwoSeats);
    letTheComputerPlay();
    wait(30);
    ASSERT_GT(turnNumber(), 0);
    restartAppAndFinishMatch();
}

} // namespace
