#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/login/SignInWorld.h"
#include "backend/notifications/LocalNotificationManager.h"
#include "drive/Driver.h"
#include "home/developer/Aids.h"
#include "home/developer/BoardAids.h"
#include "match/GameManager.h"
#include "match/board/BoardPrefs.h"
#include "match/computer/ComputerPrefs.h"
#include "online/talk/ChatManager.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/session/DeveloperSwitches.h"
#include "shared/session/Tutorials.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;
using testing::UnorderedElementsAre;

namespace {

/// Fixture with a guest who may open the developers' screen. Its second page has most of the tools.
struct DeveloperTest : SignInWorld {
    Game& game = guest(StoresData);
    std::optional<Game::In> in{game};

    DebugSceneScript& openSecondPage() {
        auto& scene = openDebugScene();
        press(scene.nextBtn, Frame);
        return scene.next;
    }
    /// Types a text into a field, and applies it.
    void enter(DebugSceneScript::Entry& entry, const char* text) {
        EXPECT_TRUE(entry.type(text));
        press(entry.applyBtn, 0);
    }
    long countLogLines(const std::string& text) {
        return std::ranges::count_if(game.log, [&](auto& line) { return line.find(text) != line.npos; });
    }
    void restartGame() {
        in.reset();
        restart(game);
        in.emplace(game);
        wait(1);
    }
    /// Starts a match of two players on this device, with the developers' tools over the board.
    BoardAids& startMatchWithBoardAids() {
        openSecondPage().toggleBoardAids.press();
        sceneManager().startMatch({.GameType = GameTypeEnum::LOCAL});
        wait(3);
        return openScreen<BoardAids>();
    }
};

// Each game has a code for its developers, or none. Access is granted when the code was entered.
TEST_F(DeveloperTest, SceneOpensOnlyAfterTheCodeWasEntered) {
    const struct {
        DeveloperAccess access;
        bool opens;
    } cases[] = {
        {.access = {.code = "", .isGranted = false}, .opens = false},
        {.access = {.code = "", .isGranted = true}, .opens = false}, // this game has no code
        {.access = {.code = "code", .isGranted = false}, .opens = false},
        {.access = {.code = "code", .isGranted = true}, .opens = true},
    };
    for (auto& [access, opens] : cases) {
        developerAccess() = access;
        EXPECT_EQ(Driver(*game.app).run("open DebugScene dev_mode=1")["ok"], opens);
        EXPECT_EQ(findScreen<DebugModes>() != nullptr, opens);
    }
}

// In the developer mode, a tier can be chosen for the computer, and the events for analytics are logged.
TEST_F(DeveloperTest, OpeningKeepsTheModeAndClearsTheTierIfOff) {
    for (bool isOn : {true, false}) {
        Prefs::DevModeOn = isOn;
        Prefs::AITierTesting = AITier::HARD;
        EXPECT_EQ(openDebugScene().DevModeOnOff.isOn, isOn);
        EXPECT_EQ(Prefs::DevModeOn.get(), isOn);
        EXPECT_EQ(developerSwitches().printFirebaseAnalytics, isOn);
        EXPECT_EQ(Prefs::AITierTesting.get(), isOn ? AITier::HARD : DebugSceneScript::NoTier);
    }
}

TEST_F(DeveloperTest, ComputerTierChangesOnlyInDeveloperMode) {
    auto& page = openSecondPage();
    auto& scene = openScreen<DebugModes>();
    EXPECT_EQ(page.aiTierTXT.text(), "Current AI: MEDIUM (Enable DevMode)");
    press(scene.prevBtn, Frame);
    EXPECT_FALSE(page.aiTierBtn.press()) << "its page is hidden";

    scene.DevModeOnOff.press();
    press(scene.nextBtn, Frame);
    EXPECT_TRUE(page.toggleFirebaseAnalyatics.isOn) << "the developer mode also logs the events";
    for (std::string nextTier : {"HARD", "OLD", "EASY"}) {
        press(page.aiTierBtn, 0);
        EXPECT_EQ(page.aiTierTXT.text(), "Current AI: " + nextTier);
    }
    EXPECT_EQ(openSecondPage().aiTierTXT.text(), "Current AI: EASY");
    EXPECT_EQ(Prefs::AITier.get(), AITier::MEDIUM) << "the player's own tier is unchanged";

    openDebugScene().DevModeOnOff.press();
    EXPECT_FALSE(Prefs::DevModeOn);
    EXPECT_EQ(Prefs::AITierTesting.get(), DebugSceneScript::NoTier);
}

TEST_F(DeveloperTest, EventsAndRowsAreLoggedOnlyIfEnabled) {
    auto& page = openSecondPage();
    // Sends an event and a row to the services for statistics. Returns which of them are also in the log.
    auto sendAndReadLog = [&] {
        game.log.clear();
        find<Analytics>()->logEvent("AN_EVENT");
        find<MatchLog>()->SendLevelStats(3, "A_ROW");
        std::vector<std::string> logged;
        for (auto* name : {"AN_EVENT", "A_ROW"}) logged.insert(logged.end(), countLogLines(name), name);
        return logged;
    };
    EXPECT_THAT(sendAndReadLog(), IsEmpty());
    page.toggleFirebaseAnalyatics.press();
    EXPECT_THAT(sendAndReadLog(), ElementsAre("AN_EVENT"));
    page.toggleBigQueryLogging.press();
    page.toggleFirebaseAnalyatics.press();
    EXPECT_THAT(sendAndReadLog(), ElementsAre("A_ROW"));
    EXPECT_TRUE(openSecondPage().toggleBigQueryLogging.isOn);
}

TEST_F(DeveloperTest, TutorialCanBeRepeatedAtTheNextStart) {
    setProgress(/*matches=*/3, /*levels=*/0); // a player with matches has finished the tutorial
    for (bool isRepeated : {true, false}) {   // the second press switches it off again
        openSecondPage().toggleEnableTutorial.press();
        restartGame();
        EXPECT_EQ(tutorials().Tutorial(), isRepeated);
    }
}

// A pattern is the number of an arrangement of the tokens in new matches. It can be rotated by some degrees.
TEST_F(DeveloperTest, PatternMustBeAnInteger) {
    app().make<FakeDeveloperServices>();
    auto& page = openSecondPage();
    enter(page.localPattern, "2");
    enter(page.localPatternRot, "-45");
    enter(page.onlinePattern, "4");
    enter(page.onlinePatternRot, "90");
    for (auto* invalid : {"", "1.5", "3x", "99999999999"}) enter(page.localPattern, invalid);

    // "Offline" is a match on this device. The invalid entries have changed nothing.
    EXPECT_EQ(Prefs::TokenSetNoOffline, 2);
    EXPECT_EQ(Prefs::TokenRotaionOffline, -45);
    EXPECT_EQ(Prefs::TokenSetNoOnline, 4);
    EXPECT_EQ(Prefs::TokenRotaionOnline, 90);
    EXPECT_EQ(openSecondPage().localPattern.text.get(), "2");
}

TEST_F(DeveloperTest, ControlsOfMissingServicesAreHidden) {
    removeService<TestCatalogues>();
    removeService<AdUnits>();
    for (bool hasServices : {false, true}) {
        if (hasServices) app().make<FakeDeveloperServices>();
        auto& scene = openDebugScene();
        auto& page = scene.next;
        for (auto* control :
             std::initializer_list<Node*>{&scene.adIds, &page.catalogues, &page.updateBtn, &page.internetBtn})
            EXPECT_EQ(control->shown(), hasServices) << control->path();
    }
    auto ids = find<AdUnits>()->unitIds();
    EXPECT_EQ(openScreen<DebugModes>().InterstitialId.text(), ids.interstitial + "\n" + ids.exitInterstitial +
                                                                  "\n" + ids.computerInterstitial + "\n" +
                                                                  ids.localInterstitial);
    openSecondPage().toggleUnlockAssets.press();
    EXPECT_EQ(Prefs::ToggleUnlockAssets.get(), 1) << "this switch needs no service";
}

TEST_F(DeveloperTest, CatalogueIsLoadedByTheEnteredId) {
    auto& services = app().make<FakeDeveloperServices>();
    auto& page = openSecondPage();
    enter(page.ontTimeSale, ""); // does nothing
    enter(page.limitedSale, "7");
    EXPECT_TRUE(developerSwitches().printLimitedSale) << "the loaded sale is also logged";
    EXPECT_FALSE(developerSwitches().printOnetimeSale);
    enter(page.ontTimeSale, "8");
    enter(page.shopCongifId, "9");
    EXPECT_THAT(services.calls, ElementsAre("limited sale 7", "one-time sale 8", "shop 9"));
}

TEST_F(DeveloperTest, TheConfigurationIsLoggedWithoutThePartnersKey) {
    cloud().config.setDefaults({{"colour", "plum"}, {"partner", R"({"ITS_API_KEY":"secret key"})"}});
    press(openSecondPage().remoteConfigBtn, 0);
    EXPECT_EQ(countLogLines("colour = plum"), 1);
    EXPECT_EQ(countLogLines("secret key"), 0);
}

TEST_F(DeveloperTest, TestErrorsAreReportedAndTheGameContinues) {
    constexpr char Android = 'a', Ios = 'i';
    app().device().os = Android;
    auto& scene = openDebugScene();
    for (auto* error :
         {&scene.ThrowCrash, &scene.CrashNativeCode, &scene.ProcessCrash, &scene.NullPointerException})
        press(*error, Frame);
    press(scene.TestNotificationBtn, Frame);
    EXPECT_EQ(find<LocalNotificationManager>()->center.scheduled().at(0).channel, "TestId");

    press(scene.nextBtn, Frame);
    app().device().os = Ios;
    auto errorOfCrashlyticsBtn = "Crash Genereted Mannauly. at time " + std::to_string(app().utc());
    for (auto* error : {&scene.next.CrashlyticsBtn, &scene.next.Crash, &scene.next.whileLoop})
        press(*error, Frame);
    EXPECT_EQ(countLogLines(errorOfCrashlyticsBtn), 1);
    EXPECT_EQ(app().failures(), 4 + 3) << "one for each button";
    in.reset();
    game.app.reset(); // ends this game, because the test caused its failures on purpose
}

TEST_F(DeveloperTest, BackClosesThePanelThenOpensTheSettings) {
    app().make<FakeDeveloperServices>();
    app().scenes().add(SceneManager::settingSceneName, [](Object&) {});
    auto& page = openSecondPage();
    press(page.internetBtn, Frame); // opens the panel for pings
    app().back();
    wait(0.5);
    ASSERT_EQ(app().scenes().active(), SceneManager::DebugSceneName);
    EXPECT_TRUE(page.internetBtn.canTouch());

    app().back();
    wait(0.5);
    EXPECT_EQ(app().scenes().active(), SceneManager::settingSceneName);
    press(openSecondPage().closeBtn, 0.5);
    EXPECT_EQ(app().scenes().active(), SceneManager::maineMenuSceneName2);
}

// A ping has two steps: the app looks up the address of the host, and then measures the time of the echo.
TEST_F(DeveloperTest, PingShowsOnlyTheLatestHost) {
    auto& services = app().make<FakeDeveloperServices>();
    auto& page = openSecondPage();
    auto& panel = page.OpenInternetPanel;
    auto expectResult = [&](const std::string& address, const std::string& pingTime) {
        wait(0.1);
        EXPECT_EQ(panel.IpAddress.text(), "IP Address : " + address);
        EXPECT_EQ(panel.PinkReceiveTime.text(), "Ping Time : " + pingTime);
    };
    press(page.internetBtn, Frame);
    expectResult("", "");
    press(panel.pingBtn, 0);
    services.answerLookUp("192.0.2.1");
    expectResult("---", "---");

    // Another ping begins before the first one is answered. The late answer must not be shown.
    panel.CustomIpAddress.type("no such; host");
    press(panel.pingBtn, 0);
    services.answerLookUp("");
    services.answerPing(99);
    expectResult("Not Found", "--");
    EXPECT_THAT(services.calls, ElementsAre("look up " + addresses().developerPingHost, "ping 192.0.2.1",
                                            "look up no such; host"));

    press(panel.pingBtn, 0);
    services.answerLookUp("192.0.2.2");
    wait(0.1);
    services.answerPing(23);
    expectResult("192.0.2.2", "23");
    EXPECT_EQ(panel.CustomIpAddress.text.get(), "");

    press(panel.pingBtn, 0);
    services.answerLookUp("192.0.2.3");
    wait(InternetPanel::TimeoutSeconds + 1);
    expectResult("192.0.2.3", "--");

    // The panel is closed and opened again before the answer.
    press(panel.pingBtn, 0);
    press(panel.closeBtn, 0);
    press(page.internetBtn, 0);
    services.answerLookUp("192.0.2.4");
    expectResult("", "");
}

// The store reports an update in two parts: that there is one, and its version. The update starts when both
// are known.
TEST_F(DeveloperTest, UpdateStartsIfFoundWithinTenSeconds) {
    auto& services = app().make<FakeDeveloperServices>();
    auto& page = openSecondPage();
    press(page.updateBtn, 1);
    foundUpdate().IS_ANDROID_UPDATE_AVAILABLE = true;
    press(page.updateBtn, 9.2); // does nothing, because a check is running
    foundUpdate().UPDATE_VERSION = 750;
    wait(1);
    EXPECT_THAT(services.calls, ElementsAre("check for update")) << "the version came after 10.2 seconds";

    foundUpdate().UPDATE_VERSION = -1;
    press(page.updateBtn, 1);
    press(openScreen<DebugModes>().prevBtn, 8); // the check continues on another page
    foundUpdate().UPDATE_VERSION = 750;
    wait(0.2);
    EXPECT_THAT(services.calls, ElementsAre("check for update", "check for update", "start update"));
    // The found update is forgotten, so that it isn't started again.
    EXPECT_FALSE(foundUpdate().IS_ANDROID_UPDATE_AVAILABLE);
    EXPECT_EQ(foundUpdate().UPDATE_VERSION, -1);

    services.finishDownload(true);
    wait(0.1);
    EXPECT_EQ(services.calls.back(), "complete update");
}

// Newer screens have replaced these. Only the developers' screen still opens them.
TEST_F(DeveloperTest, OlderScreensOpenAndClose) {
    auto isOpen = [](const std::string& name) {
        return std::ranges::any_of(app().screens(),
                                   [&](auto* screen) { return screen->shown() && screen->name() == name; });
    };
    for (std::string name :
         {"ChooserPopup", "GameOverUI", "GameOver_TeamUp", "BetUI", "OneBtnPopup", "OlderChat",
          "CreateJoinRoom", "PlayWithFriendMultiplayer", "ShopManager", "MultiplayerShopUI"}) {
        openOlderScreen(name);
        wait(0.5);
        EXPECT_TRUE(isOpen(name)) << name;
        app().back();
        wait(1);
        EXPECT_FALSE(isOpen(name)) << name;
        EXPECT_TRUE(isOpen("DebugModes") || isOpen("MainMenuUI")) << name;
    }
    EXPECT_EQ(Prefs::AITier2.get(), AITier::MEDIUM) << "no match was won or lost";
    EXPECT_EQ(app().failures(), 0);
}

TEST_F(DeveloperTest, SendingAMessageClosesTheOlderChat) {
    openOlderScreen("OlderChat");
    auto& chat = openScreen<ChatManager>();
    for (auto* message : {" ", "hello"}) {
        EXPECT_TRUE(chat.shown()) << "no message was sent yet, because a space is none";
        chat.userMsg.type(message);
        press(chat.sendBtn, 0);
    }
    EXPECT_FALSE(chat.shown());
    EXPECT_EQ(chat.content[1].childText.text(), "hello");
}

// A path is a list of points "x,y,z,seconds". The height y isn't drawn.
TEST_F(DeveloperTest, BoardAidsMoveTokensOnlyInLocalMatches) {
    auto& aids = startMatchWithBoardAids();
    auto& queen = find<GameManager>()->board.coins[18]; // the token that `aids` moves at first
    enter(aids.posTimeList, "1,0,0.5,1 1,0,-1.5,1");
    wait(0.9);
    EXPECT_NEAR(queen.position().x, 1, 0.01);
    wait(1);
    EXPECT_NEAR(queen.position().z, -1.5, 0.01);

    enter(aids.direction, "0,3"); // pushes the token towards higher z
    wait(0.2);
    EXPECT_GT(queen.position().z, -1.3);

    const char* intoAPocket = "2.5,0,2.5,0.5";
    enter(aids.posTimeList, intoAPocket);
    wait(1);
    EXPECT_EQ(aids.TokenAnimEvent.text(), "18 (queen) has left the board\n");

    for (auto* invalid : {"1,2,3", "a,b,c,d", "1,0,1,1,"}) {
        enter(aids.posTimeList, invalid);
        EXPECT_THAT(aids.TokenAnimEvent.text(), StartsWith("not a position")) << invalid;
    }
    sceneManager().startMatch({.GameType = GameTypeEnum::COMPUTER});
    wait(3);
    EXPECT_FALSE(findScreen<BoardAids>()) << "matches against the computer have rewards";
}

TEST_F(DeveloperTest, ReplayShowsTheLastShotAndRestoresTheBoard) {
    auto& aids = startMatchWithBoardAids();
    auto& match = *find<GameManager>();
    press(aids.replayBtn, 0);
    EXPECT_EQ(aids.TokenAnimEvent.text(), "no shot can be replayed now\n");

    auto tokenPositions = [&] {
        std::vector<Vec2> positions;
        for (auto& token : match.board.coins) positions.push_back(token.position());
        return positions;
    };
    auto expectTokensAt = [&](const std::vector<Vec2>& positions, float tolerance) {
        for (size_t i = 0; auto& token : match.board.coins)
            EXPECT_LT(distance(token.position(), positions[i++]), tolerance) << token.coinIndex;
    };
    EXPECT_TRUE(Driver(app()).run("shoot 0 0 1.4")["fired"]);
    wait(0.5);
    auto duringTheShot = tokenPositions();
    wait(12);
    auto afterTheShot = tokenPositions();
    double timeLeft = match.timer.timeLeftToPlay;

    press(aids.replayBtn, 0);
    wait(0.5);
    expectTokensAt(duringTheShot, 0.25f);
    wait(10);
    expectTokensAt(afterTheShot, 0.001f);
    EXPECT_GT(match.timer.timeLeftToPlay, timeLeft - 7) << "the turn was paused during the replay";
    EXPECT_TRUE(Driver(app()).run("shoot 0 0 1.4")["fired"]) << "the match goes on";
}

TEST_F(DeveloperTest, CameraHasFiveIntrosAndASlowMotionView) {
    auto& aids = startMatchWithBoardAids();
    auto& board = find<GameManager>()->board;
    auto& camera = dynamic_cast<RotateBoard&>(*aids.node("camera"));
    auto expectNormalView = [&] {
        EXPECT_EQ(camera.x, 0);
        EXPECT_EQ(camera.z, 0);
        EXPECT_EQ(camera.zoom, 1);
        EXPECT_EQ(camera.tilt, 0);
    };
    auto movement = [&] {
        if (camera.tilt > 50) return "tilts";
        if (camera.zoom != 1) return "zooms";
        if (std::abs(camera.x) > 1) return camera.x < 0 ? "slides along -x" : "slides along +x";
        return std::abs(camera.z) > 1 ? "slides along z" : "doesn't move";
    };
    std::set<std::string> intros;
    for (int i = 0; i < 40; ++i) { // each intro is chosen at random
        press(aids.introBtn, 0.04);
        EXPECT_FALSE(board.revealed);
        intros.insert(movement());
        wait(2.6);
        EXPECT_TRUE(board.revealed);
        expectNormalView();
    }
    EXPECT_THAT(intros, UnorderedElementsAre("tilts", "zooms", "slides along -x", "slides along +x",
                                             "slides along z"));

    EXPECT_TRUE(aids.Camera3D.press());
    double before = app().time();
    wait(1);
    EXPECT_NEAR(app().time() - before, 0.2, 0.05) << "time runs at a fifth of its speed";
    sceneManager().GoToMainMenu();
    wait(1);
    EXPECT_EQ(app().timeScale, 1);
}

TEST_F(DeveloperTest, FreeLookFollowsThePointerUntilItIsOff) {
    auto& aids = startMatchWithBoardAids();
    auto& board = find<GameManager>()->board;
    auto& freeLook = dynamic_cast<RPCameraController&>(*aids.node("freeLook"));
    auto& camera = dynamic_cast<RotateBoard&>(*aids.node("camera"));
    freeLook.press();
    freeLook.mouse.touch(Surface::Press, 0.5, -0.5); // halfway from the middle of the screen to its edges
    freeLook.ScrollWheel.touch(Surface::Press, 0, 0.1);
    wait(1);
    EXPECT_GT(board.turn, 30);
    EXPECT_NEAR(camera.tilt, 45, 1) << "half of the largest angle, 90 degrees";
    EXPECT_GT(camera.zoom, 1.1);

    freeLook.press();
    wait(0.5);
    EXPECT_EQ(board.turn, 0);
    EXPECT_EQ(camera.tilt, 0);
    EXPECT_EQ(camera.zoom, 1);
}

} // namespace
