#include "Game.h"
#include "ServerInGame.h"
#include "ToldToasts.h"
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

namespace {

/// The app with its server in the same process. There are no other human players, so all opponents are
/// automatic.
struct AutomaticPlayersTest : testing::Test {
    ScratchFolder folder;
    std::optional<App> game;
    std::optional<App::Enter> in;
    int64_t utc = 1767225600000;

    void install() {
        game.emplace(
            App::Options{.data = folder.path, .assets = "assets", .seed = 3, .utc = utc, .log = [](auto) {}});
        in.emplace(*game);
        installGame(*game);
        installServer(*game, "server/data");
        inviteAutomaticPlayers(*game);
    }
    void begin() {
        install();
        accountSession().resumeSignIn();
        step(1);
    }
    void end() {
        in.reset();
        game.reset();
    }
    void step(double seconds) {
        for (; seconds > 1e-9; seconds -= 0.05) game->tick(0.05, utc += 50);
    }
    bool stepUntil(double atMost, const std::function<bool()>& isSo) {
        for (; !isSo() && atMost > 0; atMost -= 0.05) step(0.05);
        return isSo();
    }
    void look(GameVSTypeEnum seats) {
        ASSERT_TRUE(sceneManager().startMatch({.GameVsType = seats, .Selected_BetID = 5}));
        ASSERT_TRUE(stepUntil(15, [] { return find<GameManager>(); })) << "an opponent joins within seconds";
        ASSERT_TRUE(stepUntil(5, [] { return localStorage().tokensFinalPosition.has_value(); }));
    }
    void letTheComputerPlay() {
        find<ComputerPlayer>()->takeOver(localStorage().online_me_playerIndex, AITier::HARD);
    }
    /// Restarts the app during a match. The match must continue, and be played to its end.
    void endAndPlayOut() {
        auto id = localStorage().getLastGameId();
        end();
        utc += 5000;
        begin();
        sceneManager().GoToMainMenu();
        ASSERT_TRUE(stepUntil(10, [] { return find<GameManager>(); }));
        letTheComputerPlay();
        EXPECT_EQ(localStorage().getLastGameId(), id);
        EXPECT_TRUE(stepUntil(3600, [] { return find<GameManager>()->isGameOver; }));
        EXPECT_LT(heartsLost(), 3) << "the match was played to its end";
    }
    static std::string opponentsName() {
        return localStorage().node_U->player(localStorage().online_me_playerIndex ? 0 : 1).name;
    }
    static int heartsLost() {
        int lost = 0;
        for (int seat = 0; seat < 4; ++seat)
            if (auto* one = localStorage().node_P->player(seat)) lost += one->total_heart;
        return lost;
    }
};

TEST_F(AutomaticPlayersTest, OpponentsJoinMatchesOfTwoAndFour) {
    for (auto seats : {GameVSTypeEnum::VS1, GameVSTypeEnum::VS2}) {
        begin();
        look(seats);
        auto match = *readRecordText<PlayerStatus>(localStorage().getPsNodeData());
        EXPECT_FALSE((match.opponentOrPartner ? *match.opponentOrPartner : match.otherPlayers.begin()->second)
                         .equippedAssets.empty())
            << "opponents have equipped items";
        letTheComputerPlay();
        EXPECT_TRUE(stepUntil(3600, [] { return find<GameManager>()->isGameOver; }));
        EXPECT_EQ(localStorage().node_P->player(0)->status + localStorage().node_P->player(1)->status >= 3,
                  true);
        step(10);
        EXPECT_EQ(game->failures(), 0);
        end();
    }
}

TEST_F(AutomaticPlayersTest, OpponentsAreAboutAsStrongAsThePlayer) {
    begin();
    auto roster = ServerData::read("server/data").automatic->players;
    auto& server = *find<LocalConnector>()->server();
    struct {
        int played, won, streak;
        AITier meets;
    } cases[] = {{0, 0, 0, AITier::OLD},
                 {4, 3, 3, AITier::EASY}, // a beginner with a few lucky wins
                 {300, 140, 0, AITier::OLD},
                 {300, 140, 12, AITier::HARD}}; // a long winning streak
    for (auto& [played, won, streak, meets] : cases) {
        SCOPED_TRACE(std::to_string(won) + " of " + std::to_string(played));
        server.change([&](Change& change) {
            Path online{"default", "Y", hub().getCurrentUserId(), "m"};
            change.set(online / "p", played);
            change.set(online / "w", won);
            change.set(online / "s", streak);
        });
        step(1);
        look(GameVSTypeEnum::VS1);
        auto opponent = localStorage().node_U->player(localStorage().online_me_playerIndex ? 0 : 1);
        EXPECT_EQ(std::ranges::find(roster, opponent.name, &AutomaticData::Player::name)->tier, int(meets));
        auto& past = opponent.stats->multiplayerStats;
        EXPECT_GT(past.level, 1);
        EXPECT_GT(past.totalPlayed, past.totalWon);
        find<RealTimeMultiplayer>()->GameLeft();
        sceneManager().GoToMainMenu();
        step(30);
    }
}

TEST_F(AutomaticPlayersTest, NoOpponentHasThePlayersAvatar) {
    for (auto* avatar : {"1", "5", "9", "19"}) { // avatars of the easiest automatic players
        begin();
        updateUserInfo("Ann", avatar, "DE", {});
        step(1);
        look(GameVSTypeEnum::VS2);
        auto match = *readRecordText<PlayerStatus>(localStorage().getPsNodeData());
        for (auto& [seat, player] : match.otherPlayers)
            EXPECT_NE(portraitOf(player).avatar, ownPortrait().avatar) << player.name;
        end();
        std::filesystem::remove_all(folder.path); // the next round has a new player
        std::filesystem::create_directory(folder.path);
    }
}

TEST_F(AutomaticPlayersTest, OpponentsChangeFromMatchToMatch) {
    begin();
    std::set<std::string> met;
    for (size_t matches = 1; matches <= 3; ++matches) {
        look(GameVSTypeEnum::VS2);
        for (int seat = 0; seat < 4; ++seat)
            if (seat != localStorage().online_me_playerIndex)
                met.insert(localStorage().node_U->player(seat).name);
        EXPECT_EQ(met.size(), 3 * matches);
        find<RealTimeMultiplayer>()->GameLeft();
        sceneManager().GoToMainMenu();
        step(30);
    }
}

TEST_F(AutomaticPlayersTest, OpponentsAcceptMostRematches) {
    auto result = []() -> ResultScreen* {
        for (auto* screen : app().screens())
            if (auto* one = dynamic_cast<ResultScreen*>(screen)) return one;
        return nullptr;
    };
    begin();
    look(GameVSTypeEnum::VS1);
    int accepted = 0;
    for (int played = 0; played < 6; ++played) {
        auto opponent = opponentsName();
        letTheComputerPlay();
        ASSERT_TRUE(stepUntil(3600, [&] { return result(); }));
        step(4);                                            // the opponent is still on the result screen
        if (homePopupQueue().ClosePoupFromStack()) step(2); // the popup for a new level
        EXPECT_TRUE(result()->ReplayBtn.press());
        ASSERT_TRUE(stepUntil(5, [&] { return !result(); }));
        ASSERT_TRUE(stepUntil(30, [] { return find<GameManager>(); })) << "with the same opponent or another";
        ASSERT_TRUE(stepUntil(5, [] { return localStorage().node_U.has_value(); }));
        accepted += opponentsName() == opponent;
    }
    EXPECT_GE(accepted, 2) << "four of five opponents accept";
    EXPECT_EQ(game->failures(), 0);
}

TEST_F(AutomaticPlayersTest, PlayerCanStartANewMatchRightAfterLeaving) {
    begin();
    for (int matches = 0; matches < 5; ++matches) {
        look(GameVSTypeEnum::VS2);
        find<RealTimeMultiplayer>()->GameLeft();
        sceneManager().GoToMainMenu();
        step(2);
    }
    EXPECT_EQ(game->failures(), 0);
}

// After a match, the player challenges the automatic opponent to a private match.
TEST_F(AutomaticPlayersTest, OpponentAcceptsAChallengeIfItHasTheCoins) {
    begin();
    look(GameVSTypeEnum::VS1);
    ChallengedFriend buddy{
        localStorage().get_Oppenent_UserId(localStorage().online_me_playerIndex ? "i" : "j"),
        opponentsName()};
    ASSERT_FALSE(buddy.id.empty());
    find<RealTimeMultiplayer>()->GameLeft();
    sceneManager().GoToMainMenu();
    auto& told = game->make<ToldToasts>().all;
    auto& server = *find<LocalConnector>()->server();
    auto presence = Path{"presence", "P", buddy.id}, coins = Path{"default", "Y", buddy.id, "m", "c"};
    ASSERT_TRUE(stepUntil(60, [&] { return server.read(presence) == 1; })) << "the opponent is online";

    auto challenge = [&](int bet) {
        auto match = PrivateModeManager::matchSettings(Room::Duel);
        match.Selected_BetID = bet;
        match.RoomId = CommonUtill::generateRoomId();
        sendChallenge(buddy, match);
        step(1);
    };
    auto lobby = [&]() -> PrivateRoomConnecter* {
        for (auto* screen : app().screens())
            if (auto* one = dynamic_cast<PrivateRoomConnecter*>(screen)) return one;
        return nullptr;
    };
    server.change([&](Change& change) { change.set(coins, 1999); });
    challenge(4); // the fee is 2,000 coins
    EXPECT_TRUE(stepUntil(
        10, [&] { return std::ranges::count(told, "X_has_rejected_the_challenge_FirebaseHelper") > 0; }));
    EXPECT_EQ(server.read(coins), 1999) << "the server must not add the missing coins";

    server.change([&](Change& change) { change.set(coins, 2000); });
    sceneManager().GoToMainMenu();
    step(2);
    challenge(4);
    ASSERT_TRUE(stepUntil(10, [&] { return lobby() && lobby()->isOpponetJoined; }));
    EXPECT_TRUE(lobby()->startBtn.press());
    EXPECT_TRUE(stepUntil(15, [] { return find<GameManager>(); }));
    EXPECT_TRUE(stepUntil(5, [&] { return localStorage().node_U && opponentsName() == buddy.name; }));
    EXPECT_EQ(server.read(coins), 0);
    EXPECT_EQ(game->failures(), 0);
    endAndPlayOut();
}

TEST_F(AutomaticPlayersTest, PausingTheGameDoesNotLoseATurn) {
    begin();
    look(GameVSTypeEnum::VS1);
    auto putAway = [&] {
        game->pause(true);
        utc += 3600'000;
        game->pause(false);
    };
    auto& match = *find<GameManager>();
    ASSERT_TRUE(stepUntil(200, [&] {
        return match.currentPlayerTurn() == localStorage().online_me_playerIndex &&
               !match.timer.isTimerPaused && match.timer.timeLeftToPlay < 28;
    }));
    putAway();
    step(3);
    EXPECT_GT(match.timer.timeLeftToPlay, 20) << "the turn continues where it was paused";

    utc += 6 * 3600'000; // the device's clock is ahead for a while; the server's clock never goes back
    step(1);
    utc -= 6 * 3600'000;
    letTheComputerPlay();
    step(20);
    int turn = localStorage().tokensFinalPosition->turnNumber;
    for (int pauses = 0; pauses < 5; ++pauses) {
        putAway();
        step(7);
    }
    EXPECT_GT(localStorage().tokensFinalPosition->turnNumber, turn);
    EXPECT_EQ(heartsLost(), 0);
}

TEST_F(AutomaticPlayersTest, ClosingTheGameDoesNotLoseATurn) {
    begin();
    look(GameVSTypeEnum::VS1);
    for (bool isOwn : {true, false}) {
        SCOPED_TRACE(isOwn ? "his own turn" : "the opponent's");
        auto& match = *find<GameManager>();
        auto timeLeft = [] { return find<GameManager>()->timer.timeLeftToPlay; };
        if (!isOwn) letTheComputerPlay();
        ASSERT_TRUE(stepUntil(200, [&] {
            return (match.currentPlayerTurn() == localStorage().online_me_playerIndex) == isOwn &&
                   !match.timer.isTimerPaused && timeLeft() < 29;
        }));
        int turn = localStorage().tokensFinalPosition->turnNumber;
        double left = timeLeft();
        end();
        utc += 3600'000;
        install();
        startGame(*game);
        ASSERT_TRUE(stepUntil(20, [&] { return find<GameManager>() && timeLeft() > 0; }));
        EXPECT_EQ(localStorage().tokensFinalPosition->turnNumber, turn);
        EXPECT_NEAR(timeLeft(), left, 2);
        EXPECT_EQ(heartsLost(), 0);
    }
}

// The server's clock is 6 hours ahead of the device's clock. During a pause, only the device's clock runs on.
TEST_F(AutomaticPlayersTest, TurnThatBeginsDuringAPauseIsNotSkipped) {
    begin();
    look(GameVSTypeEnum::VS1);
    utc += 6 * 3600'000;
    step(1);
    utc -= 6 * 3600'000;
    letTheComputerPlay();
    auto& match = *find<GameManager>();
    for (double rolls = 2; rolls < 4; rolls += 0.2) {
        ASSERT_TRUE(stepUntil(60, [&] { return match.timer.isTimerPaused; })) << "a player shoots";
        step(rolls);
        game->pause(true);
        utc += 60'000;
        game->pause(false);
        step(2);
        EXPECT_FALSE(match.isTurnSkipped) << rolls;
    }
}

// The server's clock is one hour ahead, but stops while the app is paused. So the device's clock overtakes it
// during the pause.
TEST_F(AutomaticPlayersTest, TurnSurvivesALongPauseWithDifferentClocks) {
    begin();
    look(GameVSTypeEnum::VS1);
    utc += 3600'000;
    step(1);
    utc -= 3600'000;
    auto& match = *find<GameManager>();
    ASSERT_TRUE(stepUntil(200, [&] {
        return match.currentPlayerTurn() == localStorage().online_me_playerIndex &&
               match.timer.timeLeftToPlay > 29;
    }));
    game->pause(true);
    utc += 13 * 3600'000;
    game->pause(false);
    step(1);
    EXPECT_FALSE(match.isTurnSkipped);
    EXPECT_FALSE(stepUntil(10, [] { return find<RealTimeMultiplayer>()->matchMakeToastText.shown(); }))
        << "the server can be reached";
}

TEST_F(AutomaticPlayersTest, ShotIsOverAfterARestartDuringIt) {
    begin();
    look(GameVSTypeEnum::VS1);
    letTheComputerPlay();
    bool hasShot = false;
    find<GameManager>()->onShot.connect(find<GameManager>(), [&] { hasShot = true; });
    ASSERT_TRUE(stepUntil(200, [&] { return hasShot; }));
    step(0.5);
    int turn = localStorage().tokensFinalPosition->turnNumber;
    end();
    utc += 100;
    install();
    startGame(*game);
    ASSERT_TRUE(stepUntil(20, [] { return find<GameManager>() && localStorage().tokensFinalPosition; }));
    EXPECT_EQ(localStorage().tokensFinalPosition->turnNumber, turn + 1);
    EXPECT_LE(localStorage().tokensFinalPosition->startTime, utc)
        << "the match accepts the next shot at once";
}

TEST_F(AutomaticPlayersTest, MatchContinuesAfterARestart) {
    begin();
    look(GameVSTypeEnum::VS1);
    letTheComputerPlay();
    step(30);
    int turn = localStorage().tokensFinalPosition->turnNumber;
    ASSERT_GT(turn, 0);
    endAndPlayOut();
}

} // namespace
