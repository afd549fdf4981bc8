#include "FakeConnection.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/links/DeepLinks.h"
#include "drive/MatchByHand.h"
#include "levels/LevelReports.h"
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

constexpr const char *Home = "MainMenu_NewUI", *Live = "Game_Multiplayer";

LevelObjectClass oneToken(int shots) { return PlayedLevel::layout(shots, {{"Black", PlayedLevel::Left}}); }
LevelObjectClass twoTokens(int shots) {
    return PlayedLevel::layout(shots, {{"Black", PlayedLevel::Left}, {"White", PlayedLevel::AtBooster}});
}

struct LevelHudTest : testing::Test, PlayedLevel {};

TEST_F(LevelHudTest, SceneIsRejectedWithoutALevel) {
    levelManager().LevelList.assign(2, oneToken(3));
    for (int position : {-1, 2})
        EXPECT_FALSE(
            sceneManager().startMatch({.GameType = GameTypeEnum::CHALLENGE, .SelectedLevel = position}));
}

TEST_F(LevelHudTest, ShowsTheLevelsNameAndTheBossBoard) {
    matchByHand().GameType = GameTypeEnum::TEAM_UP;
    matchByHand().GameMode = GameModeEnum::DISCPOOL;
    open(layout(4, {{"Queen", Middle}, {"White", Left}}), 17);
    EXPECT_EQ(hud().levelNumber.text(), "LEVEL 17");
    EXPECT_FALSE(hud().failedDataText.shown());
    EXPECT_FALSE(hud().banner.shown());
    EXPECT_EQ(hud().totalLife, 4);
    EXPECT_EQ(hud().totalCoins, 2);
    EXPECT_EQ(match().board.look.get(), "");

    open(oneToken(3), 15);
    EXPECT_EQ(hud().levelNumber.text(), "BOSS LEVEL");
    match().board.setLook("");
    EXPECT_EQ(match().board.look.get(), "walnut") << "a boss level ignores the player's own board";
    EXPECT_TRUE(hud().banner.shown());
    shoot();
    EXPECT_FALSE(hud().banner.shown());
}

TEST_F(LevelHudTest, CounterShowsTheKindsOfCountedTokens) {
    auto counter = [this] {
        auto& shown = hud();
        return std::to_string(shown.totalCoins) + (shown.hasBlack ? " black" : "") +
               (shown.hasWhite ? " white" : "") + (shown.hasQueen ? " queen" : "");
    };
    open(oneToken(3));
    EXPECT_EQ(counter(), "1 black");

    open(layout(6, {{"Black", Left}, {"White", {1.7f, -0.5f}}, {"Queen", {0.5f, 1.6f}}}));
    EXPECT_EQ(counter(), "3 black white queen");
    struct {
        const char* shot;
        std::vector<int> potted;
        bool isFoul;
        const char* counter;
    } shots[] = {
        {"the queen waits for her cover", {Queen}, false, "3 black white queen"},
        {"without one she returns", {}, false, "3 black white queen"},
        {"the last black token", {Black}, false, "2 white queen"},
        {"a foul returns the last white token", {White}, true, "2 white queen"},
        {"the queen and her cover", {Queen, White}, false, "0 white queen"},
    };
    for (auto& one : shots) {
        shoot();
        for (int token : one.potted) pot(token);
        if (one.isFoul) potStriker();
        settle();
        step(1);
        EXPECT_EQ(counter(), one.counter) << one.shot;
    }
}

TEST_F(LevelHudTest, WinIsStoredImmediatelyAndExitIsDisabled) {
    open(twoTokens(3));
    play({Black, White});
    ASSERT_TRUE(match().board.callouts.alreadyAToast());
    EXPECT_EQ(LevelProgress::nextLevel(), 2);
    EXPECT_EQ(getStarsAtLevel(&PlayerStats(), 1), 3);
    EXPECT_FALSE(screen<GameOverChallenge>()) << "the callout appears before the result";
    game.back();
    EXPECT_FALSE(press("ExitBtn"));
    EXPECT_FALSE(screen<ExitPopup>());

    step(3.6);
    ASSERT_TRUE(screen<GameOverChallenge>());
    EXPECT_EQ(screen<GameOverChallenge>()->starsEarned, 3);
    EXPECT_EQ(hud().starsEarned, 3);
    EXPECT_EQ(hud().progressValue, 1);
    EXPECT_FALSE(match().dragger(0)->striker.shown());
    screen<GameOverChallenge>()->endBtnAction();
    step(0.1);
    EXPECT_EQ(scene(), "LevelScene");
    EXPECT_THAT(events, Not(Contains(StartsWith("GAME_LEFT"))));
}

TEST_F(LevelHudTest, EndOfTheLevelClosesTheExitPopup) {
    open(oneToken(3));
    shoot();
    pot(Black);
    while (!match().dragger(0)->isStrikerRested()) step();
    game.back();
    ASSERT_TRUE(screen<ExitPopup>());
    match().changePlayerTurn();
    step(0.5);
    EXPECT_FALSE(screen<ExitPopup>());
    EXPECT_EQ(LevelProgress::nextLevel(), 2);
}

TEST_F(LevelHudTest, ExitOpensTheMap) {
    open(twoTokens(3), 2);
    play({Black});
    game.back();
    step(0.5);
    ASSERT_TRUE(press("ExitPopup.YesBtn"));
    step(0.5);
    EXPECT_EQ(scene(), "LevelScene");
    EXPECT_EQ(LevelProgress::nextLevel(), 0);
    EXPECT_THAT(events,
                IsSupersetOf({"level_start level_name=LEVEL 3", "GAME_BEGIN mode=level submode=LEVEL 3",
                              "GAME_LEFT mode=level submode=LEVEL 3 no=1"}));
}

TEST_F(LevelHudTest, ContinuesWithTwoShotsAfterEachLoss) {
    open(twoTokens(1));
    shoot();
    pot(Black);
    potStriker();
    settle();
    for (int loss = 0; loss < 2; ++loss) {
        EXPECT_FALSE(hud().ExitBtn.shown());
        step(2);
        takeExtraShots();
        EXPECT_EQ(hud().totalLife, 2);
        EXPECT_TRUE(hud().ExitBtn.shown());
        if (loss == 1) break;
        play({});
        EXPECT_EQ(hud().breaking, 1);
        play({});
    }
    play({Black});
    EXPECT_TRUE(hud().freeShot.shown());
    play({});
    play({White});
    EXPECT_EQ(getStarsAtLevel(&PlayerStats(), 1), 2);
    step(2);
    EXPECT_EQ(hud().progressValue, 0.65);
}

TEST_F(LevelHudTest, LiveMatchIsOfferedBeforeTheLastShot) {
    addScene(Live);
    for (int visit = 0; visit < 10; ++visit) {
        open(oneToken(5));
        auto* call =
            dynamic_cast<OfflineToOnlineNotificationManager*>(game.scenes().root()->children().back());
        ASSERT_TRUE(call);
        EXPECT_THAT(call->OnWhichShotToShow, AnyOf(3, 4));
    }
}

// --- Level statistics

struct Calls : Object, CloudFunctionCaller {
    Calls() { standIn<CloudFunctionCaller>(*this); }
    void CallFunction(const std::string& name, const Json& arguments, Reply<std::optional<Json>>) override {
        if (name == "UpdateLevelStats") sent.push_back(arguments);
    }
    std::vector<Json> sent;
};

TEST_F(LevelHudTest, FirstAttemptsAreReportedSeparately) {
    auto& calls = game.make<Calls>();
    auto& rows = game.make<LevelReports>();
    auto& connection = game.make<FakeConnection>();
    struct {
        int position;
        bool isUp, wins;
        std::vector<std::string> rows;
        const char* calls;
    } tries[] = {
        {0, true, false, {"FLS 0", "FLC 0", "over"}, R"([{"status":0}, {"status":0,"fs":1,"fw":0}])"},
        {0,
         true,
         true,
         {"LS 0", "LC 0", "over"},
         R"([{"status":0}, {"status":0,"fs":0,"fw":0}, {"status":1}, {"status":1,"fs":0,"fw":1}])"},
        {1, false, true, {"FLS 1", "FLC 1", "over"}, R"([{"status":0}, {"status":1}])"},
        {0,
         true,
         true,
         {"LS 0", "LC 0", "over"},
         R"([{"status":0}, {"status":0,"fs":0,"fw":0}, {"status":1}, {"status":1,"fs":0,"fw":0}])"},
    };
    for (auto& one : tries) {
        connection.isUp = one.isUp;
        open(oneToken(1), one.position);
        one.wins ? play({Black}) : play({});
        step(2);
        EXPECT_EQ(std::exchange(rows.all, {}), one.rows);
        auto expected = Json::parse(one.calls);
        for (auto& call : expected) call["level"] = one.position;
        EXPECT_EQ(nlohmann::json(Json(std::exchange(calls.sent, {}))), nlohmann::json(expected));
    }
}

// --- A new player's first level

struct FirstLevelTest : testing::Test, PlayedLevel {
    FirstLevelTest() : PlayedLevel(1, true) {}

    /// Wins the first level and continues. Returns the text key of the popup that opens after the win.
    std::string winAndGoOn() {
        open(oneToken(3), 0);
        play({Black});
        EXPECT_EQ(getStarsAtLevel(&PlayerStats(), 0), 3);
        step(2);
        EXPECT_FALSE(screen<GameOverChallenge>());
        auto* popup = screen<TutorialPopup>();
        auto term = popup ? popup->message.term() : "";
        fee = popup && popup->fee.shown() ? popup->fee.text() : "";
        EXPECT_TRUE(press("TutorialPopup.ContinueBtn"));
        step(1);
        return term;
    }
    std::string fee; ///< the fee that the popup showed
};

TEST_F(FirstLevelTest, LeadsHomeIfThereAreNoLiveMatches) {
    if (game.scenes().has(Live)) Prefs::IsMultiplayerActive = false;
    EXPECT_EQ(winAndGoOn(), "First_level_won");
    EXPECT_EQ(scene(), Home);
    EXPECT_FALSE(tutorials().Tutorial2());
    EXPECT_THAT(events, IsSupersetOf({"FTU_Level_1_begin", "FTU_Level_1_strike", "FTU_Level_1_complete"}));

    open(oneToken(3), 0);
    play({Black});
    step(0.1);
    EXPECT_TRUE(screen<GameOverChallenge>()) << "only once";
}

TEST_F(FirstLevelTest, LossShowsTheUsualResultAndAllowsAnotherTry) {
    open(oneToken(1), 0);
    play({});
    step(2);
    EXPECT_TRUE(screen<GameOverChallenge>());
    EXPECT_FALSE(tutorials().Tutorial2());
    EXPECT_NE(winAndGoOn(), "");
}

TEST_F(FirstLevelTest, LeavingTheLevelEndsTheIntroduction) {
    open(oneToken(3), 0);
    ASSERT_TRUE(press("ExitBtn"));
    step(0.5);
    ASSERT_TRUE(press("ExitPopup.YesBtn"));
    step(0.5);
    EXPECT_THAT(events, Contains("FTU_Level1_left"));
    EXPECT_FALSE(tutorials().Tutorial2());
}

TEST_F(FirstLevelTest, SignsInForTheFirstLiveMatch) {
    installServer(game, "server/data");
    addScene(Live);
    EXPECT_THAT(winAndGoOn(), HasSubstr("live_match"));
    EXPECT_EQ(scene(), Live);
    EXPECT_EQ(chosenMatch().GameType, GameTypeEnum::MULTIPLAYER);
    EXPECT_EQ(Prefs::Selected_BetID, Prefs::Default_Bet.get());
    EXPECT_THAT(fee, HasSubstr(Formatter::AbbreviateNumberInit(chosenMatch().Fee)));
    EXPECT_FALSE(Prefs::IsGold);
    EXPECT_EQ(LevelProgress::nextLevel(), 1) << "the win is stored in the new account";
}

TEST_F(FirstLevelTest, LeadsHomeIfAFriendsInvitationIsPending) {
    installServer(game, "server/data");
    addScene(Live);
    deepLinks().dynamicLinkResponse = Invitation();
    winAndGoOn();
    EXPECT_EQ(scene(), Home);
    EXPECT_EQ(fee, "") << "no fee is shown on the way home";
    EXPECT_TRUE(hub().isUserLoggedIn());
}

TEST_F(FirstLevelTest, LeadsHomeIfTheSignInFails) {
    addScene(Live);
    winAndGoOn();
    step(10);
    EXPECT_EQ(scene(), Home);
}

} // namespace
