/*
 * Plays levels in a running game and checks what the player sees, what is saved and which events
 * are logged. The tests make their own levels with startLevel, which has to run before hud() or
 * match() is used. A shot is opened by startShot, given its outcome by pocket or pocketStriker,
 * and played to its end by finishShot. Scenes, servers and the initial state of the connection are
 * set up before the level starts. FirstLevelTest does the same for a new player, whose first win
 * leads through a popup to another scene.
 */
#include "FakeConnection.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/links/DeepLinks.h"
#include "drive/MatchByHand.h"
#include "levels/LevelReports.h"
#include "levels/LevelScenes.h"
#include "levels/catalogue/LevelProgress.h"
#include "levels/play/PlayedLevel.h"
#include "matchui/livecall/OfflineToOnlineNotificationManager.h"
#include "matchui/tutorial/TutorialPopup.h"
#include "records/UserStats_Node.h"
#include "shared/Formatter.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/session/PlayerStats.h"
#include "shared/session/Tutorials.h"
#include "shell/popups/ExitPopup.h"

using testing::AnyOf;
using testing::Contains;
using testing::HasSubstr;
using testing::IsSupersetOf;
using testing::Not;
using testing::StartsWith;

namespace {

constexpr const char* LiveMatchScene = SceneManager::onlineMatchSceneName1;

struct LevelHudTest : testing::Test, PlayedLevel {
    // Reads the stars from the player's statistics and not from the HUD, so that a test sees what
    // was really saved.
    static int savedStars(int position) { return getStarsAtLevel(&PlayerStats(), position); }
};

TEST_F(LevelHudTest, OnlyLevelsOfTheCampaignCanBeStarted) {
    // The campaign has two levels, at the positions 0 and 1, so -1 and 2 are the nearest invalid
    // positions on both sides.
    levelManager().LevelList.assign(2, layout(3, OneToken));
    for (int position : {-1, 2})
        EXPECT_FALSE(
            sceneManager().startMatch({.GameType = GameTypeEnum::CHALLENGE, .SelectedLevel = position}));
}

TEST_F(LevelHudTest, ShowsTheLevelsNumber) {
    // The player's last match was of another kind, which must not influence the level.
    matchByHand().GameType = GameTypeEnum::TEAM_UP;
    matchByHand().GameMode = GameModeEnum::DISCPOOL;
    // Position 17 is the 18th level. Without the boss level at position 15, it gets the number 17.
    startLevel({.position = 17, .shots = 4, .tokens = {{"Queen", Middle}, {"White", Left}}});
    EXPECT_EQ(hud().levelNumber.text(), "LEVEL 17") << "the boss level before it has no number";
    EXPECT_FALSE(hud().failedDataText.shown()) << "it is unknown how many players fail this level";
    EXPECT_FALSE(hud().banner.shown());
    EXPECT_EQ(shotsLeft(), 4);
    EXPECT_EQ(tokensLeft(), 2);
    EXPECT_EQ(match().board.look.get(), "") << "the standard board";

    // Every 16th level is a boss level, with a banner and a board of its own.
    startLevel({.position = 15});
    EXPECT_EQ(hud().levelNumber.text(), "BOSS LEVEL");
    match().board.setLook("");
    EXPECT_EQ(match().board.look.get(), "walnut") << "a boss level ignores the player's own board";
    EXPECT_TRUE(hud().banner.shown());
    startShot();
    EXPECT_FALSE(hud().banner.shown());
}

TEST_F(LevelHudTest, CounterShowsTheKindsOfTokensLeft) {
    // Describes the HUD's counter as text. The number is the total of all kinds, and the kinds
    // that the HUD shows follow it: "2 white queen" means two tokens altogether.
    auto counter = [this] {
        return std::to_string(tokensLeft()) + (hud().hasBlack ? " black" : "") +
               (hud().hasWhite ? " white" : "") + (hud().hasQueen ? " queen" : "");
    };
    startLevel({.tokens = OneToken});
    EXPECT_EQ(counter(), "1 black");

    startLevel({.shots = 6, .tokens = {{"Black", Left}, {"White", {1.7f, -0.5f}}, {"Queen", {0.5f, 1.6f}}}});
    EXPECT_EQ(counter(), "3 black white queen");
    // The shots build on each other, because the level isn't restarted between them. The total
    // goes 3, 3, 3, 2, 2, 0: the queen counts as left until another token covers it, which happens
    // in the last shot.
    struct {
        std::vector<int> pocketed;
        bool isFoul;
        const char *counter, *why;
    } shots[] = {
        {.pocketed = {Queen}, .counter = "3 black white queen", .why = "the queen isn't covered yet"},
        {.pocketed = {}, .counter = "3 black white queen", .why = "the uncovered queen returns"},
        {.pocketed = {Black}, .counter = "2 white queen", .why = "no black token is left"},
        {.pocketed = {White}, .isFoul = true, .counter = "2 white queen", .why = "a foul returns the token"},
        {.pocketed = {Queen, White}, .counter = "0 white queen", .why = "the last kinds stay visible"},
    };
    for (auto& shot : shots) {
        startShot();
        for (int number : shot.pocketed) pocket(number);
        if (shot.isFoul) pocketStriker();
        // Returns when the next turn begins or, after the last row, when the game is over because
        // the board is empty.
        finishShot();
        wait(1);
        EXPECT_EQ(counter(), shot.counter) << shot.why;
    }
}

TEST_F(LevelHudTest, WinIsSavedImmediatelyAndExitIsDisabled) {
    startLevel({.position = 1, .shots = 3, .tokens = TwoTokens});
    // Returns as soon as the level is over. The checks up to the next wait therefore see the
    // moment when the callout is still shown and the result isn't open yet.
    shootAndPocket({Black, White});
    ASSERT_TRUE(match().board.callouts.alreadyAToast());
    EXPECT_EQ(LevelProgress::nextLevel(), 2) << "the level at position 1 is won";
    EXPECT_EQ(savedStars(1), 3) << "the player has lost no shot";
    EXPECT_FALSE(findScreen<GameOverChallenge>()) << "the callout appears before the result";
    // Both ways to leave are tried, the back key and the button. Neither may open the popup once
    // the win is saved.
    game.back();
    EXPECT_FALSE(press("ExitBtn"));
    EXPECT_FALSE(findScreen<ExitPopup>());

    wait(3.6); // until the callout has disappeared
    ASSERT_TRUE(findScreen<GameOverChallenge>());
    EXPECT_EQ(findScreen<GameOverChallenge>()->starsEarned, 3);
    EXPECT_EQ(hud().starsEarned, 3);
    EXPECT_EQ(hud().progressValue, 1);
    EXPECT_FALSE(match().dragger(0)->striker.shown());

    findScreen<GameOverChallenge>()->endBtnAction();
    wait(0.1);
    EXPECT_EQ(scene(), MapScene);
    EXPECT_THAT(events, Not(Contains(StartsWith("GAME_LEFT")))) << "only for levels that aren't finished";
}

TEST_F(LevelHudTest, EndOfTheLevelClosesTheExitPopup) {
    startLevel({.position = 1, .tokens = OneToken});
    startShot();
    pocket(Black);
    while (!match().dragger(0)->isStrikerRested()) frame();
    // The striker rests, but the turn hasn't changed yet. In this gap the level isn't over,
    // although its last token is pocketed, so the popup can still be opened.
    game.back();
    ASSERT_TRUE(findScreen<ExitPopup>());

    match().changePlayerTurn(); // the level ends, because no token is left
    wait(0.5);
    EXPECT_FALSE(findScreen<ExitPopup>());
    EXPECT_EQ(LevelProgress::nextLevel(), 2) << "the level at position 1 is won";
}

TEST_F(LevelHudTest, ExitOpensTheMap) {
    startLevel({.position = 2, .tokens = TwoTokens});
    // Pockets one of the two tokens, so the level is still running when the player leaves it, with
    // one shot fired.
    shootAndPocket({Black});
    game.back();
    wait(0.5);
    ASSERT_TRUE(press("ExitPopup.YesBtn"));
    wait(0.5);
    EXPECT_EQ(scene(), MapScene);
    EXPECT_EQ(LevelProgress::nextLevel(), 0) << "no level is won";
    // The parameter "no" is the number of shots that the player has fired.
    EXPECT_THAT(events,
                IsSupersetOf({"level_start level_name=LEVEL 3", "GAME_BEGIN mode=level submode=LEVEL 3",
                              "GAME_LEFT mode=level submode=LEVEL 3 no=1"}));
}

TEST_F(LevelHudTest, ContinuesWithTwoShotsAfterEachLoss) {
    startLevel({.position = 1, .shots = 1, .tokens = TwoTokens});
    startShot();
    pocket(Black);
    pocketStriker(); // a foul, which returns the token and costs the last shot
    finishShot();

    // In the first round, two misses use up the two extra shots and cause the second loss. The
    // second round stops after the continuation, which leaves two shots for the rest of the test.
    for (int loss : {1, 2}) {
        EXPECT_FALSE(hud().ExitBtn.shown());
        wait(2);
        continueWithExtraShots();
        EXPECT_EQ(shotsLeft(), 2);
        EXPECT_TRUE(hud().ExitBtn.shown());
        if (loss == 2) break;
        missShot();
        EXPECT_EQ(shotsLost(), 1);
        missShot();
    }

    // From here, the shots left are 2 after the black token, 1 after the miss, and still 1 after
    // the white token, which wins the level.
    shootAndPocket({Black});
    EXPECT_TRUE(hud().freeShot.shown()) << "only a miss costs a shot";
    missShot();
    shootAndPocket({White});
    EXPECT_EQ(savedStars(1), 2) << "one shot is left, and the third star needs two";
    wait(2);
    EXPECT_EQ(hud().progressValue, 0.65) << "the bar is filled up to the second star";
}

// During a level, the player is invited to a live match. This happens after the third shot at the earliest.
TEST_F(LevelHudTest, LiveMatchIsOfferedBeforeTheLastShot) {
    addScene(LiveMatchScene);
    // A single start could pick a valid shot by luck, so the level is started ten times.
    for (int attempt = 0; attempt < 10; ++attempt) { // the shot for the offer is chosen at random
        startLevel({.shots = 5});
        // The offer is found as the last child of the scene's root. If the game adds another
        // object after it, the cast gives null and the assertion below fails.
        auto* offer =
            dynamic_cast<OfflineToOnlineNotificationManager*>(game.scenes().root()->children().back());
        ASSERT_TRUE(offer);
        EXPECT_THAT(offer->OnWhichShotToShow, AnyOf(3, 4)) << "the fifth shot may be the last one";
    }
}

// --- Level statistics

/// Records the reports for the server's statistics.
struct StatisticsCalls : Object, CloudFunctionCaller {
    StatisticsCalls() { replaceService<CloudFunctionCaller>(*this); }
    // Ignores calls of other functions. The reply is never called, so the game has to send its
    // reports without waiting for an answer.
    void CallFunction(const std::string& name, const Json& arguments, Reply<std::optional<Json>>) override {
        if (name == "UpdateLevelStats") sent.push_back(arguments);
    }
    std::vector<Json> sent;
};

TEST_F(LevelHudTest, FirstAttemptsAreReportedSeparately) {
    auto& calls = game.make<StatisticsCalls>();
    auto& log = game.make<LevelReports>().all;
    auto& connection = game.make<FakeConnection>();
    // The server counts each start and each win. A second call, which needs a connection, says whether it was
    // the player's first one. The developers' log also contains lost attempts.
    const Json Start{{"status", 0}}, FirstStart{{"status", 0}, {"fs", 1}, {"fw", 0}},
        NotFirstStart{{"status", 0}, {"fs", 0}, {"fw", 0}};
    // The fields "fs" and "fw" are 1 for the player's first start and first win. Both are 0 when
    // the call reports a repeated one.
    const Json Win{{"status", 1}}, FirstWin{{"status", 1}, {"fs", 0}, {"fw", 1}},
        NotFirstWin{{"status", 1}, {"fs", 0}, {"fw", 0}};
    // The attempts share one player, so their order matters. Level 0 is lost, then won, and won
    // again later: its second attempt is not a first start, but it is a first win. The attempt at
    // level 1 is offline and therefore lacks the second calls.
    struct {
        int position;
        bool isOnline, wins;
        std::vector<std::string> log;
        std::vector<Json> calls;
    } attempts[] = {
        {.position = 0,
         .isOnline = true,
         .wins = false,
         .log = {"first start of level 0", "first end of level 0", "match over"},
         .calls = {Start, FirstStart}},
        {.position = 0,
         .isOnline = true,
         .wins = true,
         .log = {"start of level 0", "end of level 0", "match over"},
         .calls = {Start, NotFirstStart, Win, FirstWin}},
        {.position = 1,
         .isOnline = false,
         .wins = true,
         .log = {"first start of level 1", "first end of level 1", "match over"},
         .calls = {Start, Win}},
        {.position = 0,
         .isOnline = true,
         .wins = true,
         .log = {"start of level 0", "end of level 0", "match over"},
         .calls = {Start, NotFirstStart, Win, NotFirstWin}},
    };
    for (auto& attempt : attempts) {
        // Must be set before the level starts, because the start itself is already reported.
        connection.isUp = attempt.isOnline;
        // With one shot and one token, a single shot decides the level: a hit wins it and a miss
        // loses it.
        startLevel({.position = attempt.position, .shots = 1, .tokens = OneToken});
        attempt.wins ? shootAndPocket({Black}) : missShot();
        wait(2);
        // Taking the log out also empties it, so that the next attempt is compared with its own
        // lines only.
        EXPECT_EQ(std::exchange(log, {}), attempt.log);
        // The expected calls are written without the level, which is the same for all calls of an
        // attempt and is added here.
        for (auto& call : attempt.calls) call["level"] = attempt.position;
        // The type nlohmann::json sorts the keys of an object, so the order in which the fields
        // were added doesn't matter. The order of the calls does.
        EXPECT_EQ(nlohmann::json(Json(std::exchange(calls.sent, {}))), nlohmann::json(Json(attempt.calls)));
    }
}

// --- A new player's first level

struct FirstLevelTest : testing::Test, PlayedLevel {
    // For a new player, the fixture leaves Tutorial2 set. The tests read this flag to see whether
    // the introduction is over.
    FirstLevelTest() : PlayedLevel(New) {}

    /// Wins the first level, and continues with the button of the popup that opens after it.
    void winAndContinue() {
        startLevel({.position = 0});
        shootAndPocket({Black});
        EXPECT_EQ(getStarsAtLevel(&PlayerStats(), 0), 3) << "the player has lost no shot";
        wait(2);
        EXPECT_FALSE(findScreen<GameOverChallenge>()) << "the popup replaces the usual result";
        auto* popup = findScreen<TutorialPopup>();
        // The texts are copied while the popup is open, because the tests check them after the
        // button has led to another scene. Without a popup, both stay empty.
        popupMessage = popup ? popup->message.term() : "";
        popupFee = popup && popup->fee.shown() ? popup->fee.text() : "";
        if (beforeContinuing) beforeContinuing();
        EXPECT_TRUE(press("TutorialPopup.ContinueBtn"));
        wait(1);
    }
    // Optional step that runs while the popup is open, after its texts were read and before its
    // button is pressed.
    std::function<void()> beforeContinuing;
    std::string popupMessage; ///< the text key
    std::string popupFee;     ///< what the first live match costs. Empty if the popup doesn't say it
};

TEST_F(FirstLevelTest, LeadsHomeIfThereAreNoLiveMatches) {
    // Without this scene there are no live matches anyway. With it, the preference has to turn
    // them off.
    if (game.scenes().has(LiveMatchScene)) Prefs::IsMultiplayerActive = false;
    winAndContinue();
    EXPECT_EQ(popupMessage, "First_level_won");
    EXPECT_EQ(scene(), HomeScene);
    EXPECT_FALSE(tutorials().Tutorial2()) << "the player isn't new any more";
    EXPECT_THAT(events, IsSupersetOf({"FTU_Level_1_begin", "FTU_Level_1_strike", "FTU_Level_1_complete"}));

    startLevel({.position = 0});
    shootAndPocket({Black});
    wait(0.1);
    EXPECT_TRUE(findScreen<GameOverChallenge>()) << "the popup replaces the result only once";
}

TEST_F(FirstLevelTest, LossShowsTheUsualResultAndAllowsAnotherTry) {
    startLevel({.position = 0, .shots = 1});
    missShot();
    wait(2);
    EXPECT_TRUE(findScreen<GameOverChallenge>());
    EXPECT_FALSE(tutorials().Tutorial2()) << "the player isn't new any more";
    // The flag for new players is already cleared here, so the popup must depend on the first win
    // and not on the flag.
    winAndContinue();
    EXPECT_NE(popupMessage, "") << "the first win still has its popup";
}

TEST_F(FirstLevelTest, LeavingTheLevelEndsTheIntroduction) {
    startLevel({.position = 0});
    // The player leaves before firing a shot.
    ASSERT_TRUE(press("ExitBtn"));
    wait(0.5);
    ASSERT_TRUE(press("ExitPopup.YesBtn"));
    wait(0.5);
    EXPECT_THAT(events, Contains("FTU_Level1_left"));
    EXPECT_FALSE(tutorials().Tutorial2()) << "the player isn't new any more";
}

TEST_F(FirstLevelTest, SignsInForTheFirstLiveMatch) {
    installServer(game, "server/data");
    addScene(LiveMatchScene);
    winAndContinue();
    EXPECT_THAT(popupMessage, HasSubstr("live_match"));
    EXPECT_EQ(scene(), LiveMatchScene);
    EXPECT_EQ(chosenMatch().GameType, GameTypeEnum::MULTIPLAYER);
    EXPECT_EQ(Prefs::Selected_BetID, Prefs::Default_Bet.get()) << "the default stake";
    EXPECT_THAT(popupFee, HasSubstr(Formatter::AbbreviateNumberInit(chosenMatch().Fee)));
    EXPECT_FALSE(Prefs::IsGold) << "the match isn't in the gold room";
    // Position 0 was won, so the next level is 1. A 0 would mean that the win was lost when the
    // player signed in.
    EXPECT_EQ(LevelProgress::nextLevel(), 1) << "the win is stored in the new account";
}

// Without a connection, the game only knows its built-in bets, which the server doesn't accept.
TEST_F(FirstLevelTest, FirstLiveMatchUsesTheServersBetEvenIfTheConnectionComesLate) {
    installServer(game, "server/data");
    addScene(LiveMatchScene);
    auto& connector = *find<ServerConnector>();
    connector.isOffline = true;
    // The connection returns only after the popup's texts were read, so the popup was opened
    // without knowing the server's bets.
    beforeContinuing = [&connector] { connector.isOffline = false; };
    winAndContinue();
    wait(3);
    EXPECT_EQ(popupFee, "") << "the fee isn't known yet";
    EXPECT_EQ(scene(), LiveMatchScene);
    // These values belong to the server's data and have to change with it.
    constexpr int ServersDefaultBet = 5, Fee = 2500;
    EXPECT_EQ(chosenMatch().Selected_BetID, ServersDefaultBet);
    EXPECT_EQ(chosenMatch().Fee, Fee);
}

TEST_F(FirstLevelTest, LeadsHomeIfAFriendsInvitationIsPending) {
    installServer(game, "server/data");
    addScene(LiveMatchScene);
    // Opened before the win, so that the invitation is already waiting when the popup's button is
    // pressed.
    deepLinks().open("https://carrom.example?r=12345678&b=4");
    winAndContinue();
    EXPECT_EQ(scene(), HomeScene);
    EXPECT_EQ(popupFee, "") << "no live match follows";
    // The sign-in takes place even though no live match follows.
    EXPECT_TRUE(hub().isUserLoggedIn());
}

TEST_F(FirstLevelTest, LeadsHomeIfTheSignInFails) {
    addScene(LiveMatchScene); // but there is no server
    winAndContinue();
    // Gives the sign-in time to fail before the scene is checked.
    wait(10);
    EXPECT_EQ(scene(), HomeScene);
}

} // namespace
