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
using testing::MatchesRegex;
using testing::Pair;

namespace {

struct DeveloperTest : SignInWorld {
    Game& game = guest(true);
    std::optional<Game::In> in{game};

    DebugSceneScript& openSecondPage() {
        auto& scene = openDebugScene();
        press(scene.nextBtn, Frame);
        return scene.next;
    }
    void enter(DebugSceneScript::Entry& entry, const char* text) {
        EXPECT_TRUE(entry.type(text));
        press(entry.applyBtn, 0);
    }
    long logged(const std::string& words) {
        return std::ranges::count_if(game.log, [&](auto& line) { return line.find(words) != line.npos; });
    }
};

TEST_F(DeveloperTest, SceneOpensOnlyAfterTheCodeWasEntered) {
    const std::pair<DeveloperAccess, bool> tries[] = {
        {{"", false}, false}, {{"", true}, false}, {{"code", false}, false}, {{"code", true}, true}};
    for (auto& [access, opens] : tries) {
        developerAccess() = access;
        EXPECT_EQ(Driver(*game.app).run("open DebugScene dev_mode=1")["ok"], opens);
        EXPECT_EQ(findScreen<DebugModes>() != nullptr, opens);
    }
}

TEST_F(DeveloperTest, OpeningKeepsTheModeAndClearsTheTierIfOff) {
    for (bool on : {true, false}) {
        Prefs::DevModeOn = on;
        Prefs::AITierTesting = AITier::HARD;
        EXPECT_EQ(openDebugScene().DevModeOnOff.isOn, on);
        EXPECT_EQ(Prefs::DevModeOn.get(), on);
        EXPECT_EQ(developerSwitches().printFirebaseAnalytics, on);
        EXPECT_EQ(int(Prefs::AITierTesting), on ? 4 : -1);
    }
}

TEST_F(DeveloperTest, ComputerTierChangesOnlyInDeveloperMode) {
    auto& page = openSecondPage();
    auto& scene = openScreen<DebugModes>();
    EXPECT_EQ(page.aiTierTXT.text(), "Current AI: MEDIUM (Enable DevMode)");
    press(scene.prevBtn, Frame);
    EXPECT_FALSE(page.aiTierBtn.press());
    scene.DevModeOnOff.press();
    press(scene.nextBtn, Frame);
    EXPECT_TRUE(page.toggleFirebaseAnalyatics.isOn);
    for (std::string tier : {"HARD", "OLD", "EASY"}) {
        press(page.aiTierBtn, 0);
        EXPECT_EQ(page.aiTierTXT.text(), "Current AI: " + tier);
    }
    EXPECT_EQ(openSecondPage().aiTierTXT.text(), "Current AI: EASY");
    EXPECT_EQ(Prefs::AITier.get(), AITier::MEDIUM) << "the player's own tier is unchanged";

    openDebugScene().DevModeOnOff.press();
    EXPECT_FALSE(Prefs::DevModeOn);
    EXPECT_EQ(int(Prefs::AITierTesting), -1);
}

TEST_F(DeveloperTest, EventsAndRowsAreLoggedOnlyIfEnabled) {
    auto& page = openSecondPage();
    auto printed = [&] {
        game.log.clear();
        find<Analytics>()->logEvent("AN_EVENT");
        find<MatchLog>()->SendLevelStats(3, "A_ROW");
        return std::pair{logged("AN_EVENT"), logged("A_ROW")};
    };
    EXPECT_THAT(printed(), Pair(0, 0));
    page.toggleFirebaseAnalyatics.press();
    EXPECT_THAT(printed(), Pair(1, 0));
    page.toggleBigQueryLogging.press();
    page.toggleFirebaseAnalyatics.press();
    EXPECT_THAT(printed(), Pair(0, 1));
    EXPECT_TRUE(openSecondPage().toggleBigQueryLogging.isOn);
}

TEST_F(DeveloperTest, TutorialCanBeRepeatedAtTheNextStart) {
    play(3, 0);
    for (bool wanted : {true, false}) {
        openSecondPage().toggleEnableTutorial.press();
        in.reset();
        restart(game);
        in.emplace(game);
        wait(1);
        EXPECT_EQ(tutorials().Tutorial(), wanted);
    }
}

TEST_F(DeveloperTest, PatternMustBeAnInteger) {
    app().make<Aids>();
    auto& page = openSecondPage();
    enter(page.localPattern, "2");
    enter(page.localPatternRot, "-45");
    enter(page.onlinePattern, "4");
    enter(page.onlinePatternRot, "90");
    for (auto* bad : {"", "1.5", "3x", "99999999999"}) enter(page.localPattern, bad);
    EXPECT_THAT((std::vector<int>{Prefs::TokenSetNoOffline, Prefs::TokenRotaionOffline,
                                  Prefs::TokenSetNoOnline, Prefs::TokenRotaionOnline}),
                ElementsAre(2, -45, 4, 90));
    EXPECT_EQ(openSecondPage().localPattern.text.get(), "2");
}

TEST_F(DeveloperTest, ControlsOfMissingServicesAreHidden) {
    sendAway<TestCatalogues>();
    sendAway<AdUnits>();
    for (bool isPlayed : {false, true}) {
        if (isPlayed) app().make<Aids>();
        auto& scene = openDebugScene();
        auto& page = scene.next;
        for (auto* node :
             std::initializer_list<Node*>{&scene.adIds, &page.catalogues, &page.updateBtn, &page.internetBtn})
            EXPECT_EQ(node->shown(), isPlayed) << node->path();
    }
    EXPECT_THAT(openScreen<DebugModes>().InterstitialId.text(), MatchesRegex(".*-i\n.*-e\n.*-c\n.*-l"));
    openSecondPage().toggleUnlockAssets.press();
    EXPECT_EQ(Prefs::ToggleUnlockAssets.get(), 1);
}

TEST_F(DeveloperTest, CatalogueIsLoadedByTheEnteredId) {
    auto& aids = app().make<Aids>();
    auto& page = openSecondPage();
    enter(page.ontTimeSale, "");
    enter(page.limitedSale, "7");
    EXPECT_TRUE(developerSwitches().printLimitedSale);
    EXPECT_FALSE(developerSwitches().printOnetimeSale);
    enter(page.ontTimeSale, "8");
    enter(page.shopCongifId, "9");
    EXPECT_THAT(aids.asked, ElementsAre("limited 7", "once 8", "shop 9"));
}

TEST_F(DeveloperTest, TheConfigurationIsLoggedWithoutThePartnersKey) {
    cloud().config.setDefaults({{"colour", "plum"}, {"partner", R"({"ITS_API_KEY":"hush"})"}});
    press(openSecondPage().remoteConfigBtn, 0);
    EXPECT_EQ(logged("colour = plum"), 1);
    EXPECT_EQ(logged("hush"), 0);
}

TEST_F(DeveloperTest, TestErrorsAreReportedAndTheGameContinues) {
    app().device().os = 'a';
    auto& scene = openDebugScene();
    for (auto* error :
         {&scene.ThrowCrash, &scene.CrashNativeCode, &scene.ProcessCrash, &scene.NullPointerException})
        press(*error, Frame);
    press(scene.TestNotificationBtn, Frame);
    EXPECT_EQ(find<LocalNotificationManager>()->center.scheduled().at(0).channel, "TestId");
    press(scene.nextBtn, Frame);
    app().device().os = 'i';
    for (auto* error : {&scene.next.CrashlyticsBtn, &scene.next.Crash, &scene.next.whileLoop})
        press(*error, Frame);
    EXPECT_EQ(app().failures(), 7);
    EXPECT_EQ(logged("Crash Genereted Mannauly. at time 17672"), 1);
    in.reset();
    game.app.reset(); // ends this game, because the test caused its failures on purpose
}

TEST_F(DeveloperTest, BackClosesThePanelThenOpensTheSettings) {
    app().make<Aids>();
    app().scenes().add(SceneManager::settingSceneName, [](Object&) {});
    auto& page = openSecondPage();
    press(page.internetBtn, Frame);
    app().back();
    wait(0.5);
    ASSERT_EQ(app().scenes().active(), "DebugScene");
    EXPECT_TRUE(page.internetBtn.canTouch());
    app().back();
    wait(0.5);
    EXPECT_EQ(app().scenes().active(), "Setting");
    press(openSecondPage().closeBtn, 0.5);
    EXPECT_EQ(app().scenes().active(), "MainMenu_NewUI");
}

TEST_F(DeveloperTest, PingShowsOnlyTheLatestHost) {
    auto& aids = app().make<Aids>();
    auto& page = openSecondPage();
    auto& panel = page.OpenInternetPanel;
    auto told = [&](double after = 0.1) {
        wait(after);
        return panel.IpAddress.text() + "|" + panel.PinkReceiveTime.text();
    };
    press(page.internetBtn, Frame);
    EXPECT_EQ(told(), "IP Address : |Ping Time : ");
    press(panel.pingBtn, 0);
    aids.found("192.0.2.1");
    EXPECT_EQ(told(), "IP Address : ---|Ping Time : ---");

    panel.CustomIpAddress.type("no such; host");
    press(panel.pingBtn, 0);
    aids.found("");
    aids.echoed(99);
    EXPECT_EQ(told(), "IP Address : Not Found|Ping Time : --");
    EXPECT_THAT(aids.asked, ElementsAre("look up " + addresses().developerPingHost, "ping 192.0.2.1",
                                        "look up no such; host"));

    press(panel.pingBtn, 0);
    aids.found("192.0.2.2");
    wait(0.1);
    aids.echoed(23);
    EXPECT_EQ(told(), "IP Address : 192.0.2.2|Ping Time : 23");
    EXPECT_EQ(panel.CustomIpAddress.text.get(), "");

    press(panel.pingBtn, 0);
    aids.found("192.0.2.3");
    EXPECT_EQ(told(11), "IP Address : 192.0.2.3|Ping Time : --") << "no echo";

    press(panel.pingBtn, 0);
    press(panel.closeBtn, 0);
    press(page.internetBtn, 0);
    aids.found("192.0.2.4");
    EXPECT_EQ(told(), "IP Address : |Ping Time : ");
}

TEST_F(DeveloperTest, UpdateStartsIfFoundWithinTenSeconds) {
    auto& aids = app().make<Aids>();
    auto& page = openSecondPage();
    press(page.updateBtn, 1);
    foundUpdate().IS_ANDROID_UPDATE_AVAILABLE = true;
    press(page.updateBtn, 9.2);
    foundUpdate().UPDATE_VERSION = 750;
    wait(1);
    EXPECT_THAT(aids.asked, ElementsAre("check"));

    foundUpdate().UPDATE_VERSION = -1;
    press(page.updateBtn, 1);
    press(openScreen<DebugModes>().prevBtn, 8);
    foundUpdate().UPDATE_VERSION = 750;
    wait(0.2);
    EXPECT_THAT(aids.asked, ElementsAre("check", "check", "start"));
    EXPECT_FALSE(foundUpdate().IS_ANDROID_UPDATE_AVAILABLE);
    EXPECT_EQ(foundUpdate().UPDATE_VERSION, -1);
    aids.downloaded(true);
    wait(0.1);
    EXPECT_EQ(aids.asked.back(), "complete");
}

TEST_F(DeveloperTest, OlderScreensOpenAndClose) {
    auto isOpen = [](const std::string& name) {
        return std::ranges::any_of(app().screens(),
                                   [&](auto* one) { return one->shown() && one->name() == name; });
    };
    for (std::string name :
         {"ChooserPopup", "GameOverUI", "GameOver_TeamUp", "BetUI", "OneBtnPopup", "OlderChat",
          "CreateJoinRoom", "PlayWithFriendMultiplayer", "ShopManager", "MultiplayerShopUI"}) {
        openOlder(name);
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
    openOlder("OlderChat");
    auto& talk = openScreen<ChatManager>();
    for (auto* line : {" ", "hello"}) {
        EXPECT_TRUE(talk.shown()) << "no message was sent yet";
        talk.userMsg.type(line);
        press(talk.sendBtn, 0);
    }
    EXPECT_FALSE(talk.shown());
    EXPECT_EQ(talk.content[1].childText.text(), "hello");
}

TEST_F(DeveloperTest, BoardAidsMoveTokensOnlyInLocalMatches) {
    openSecondPage().toggleBoardAids.press();
    sceneManager().startMatch({.GameType = GameTypeEnum::LOCAL});
    wait(3);
    auto& aids = openScreen<BoardAids>();
    auto& queen = find<GameManager>()->board.coins[18];
    enter(aids.posTimeList, "1,0,0.5,1 1,0,-1.5,1");
    wait(0.9);
    EXPECT_NEAR(queen.position().x, 1, 0.01);
    wait(1);
    EXPECT_NEAR(queen.position().z, -1.5, 0.01);
    enter(aids.direction, "0,3");
    wait(0.2);
    EXPECT_GT(queen.position().z, -1.3);
    enter(aids.posTimeList, "2.5,0,2.5,0.5");
    wait(1);
    EXPECT_EQ(aids.TokenAnimEvent.text(), "18 (queen) has left the board\n");
    for (auto* bad : {"1,2,3", "a,b,c,d", "1,0,1,1,"}) {
        enter(aids.posTimeList, bad);
        EXPECT_THAT(aids.TokenAnimEvent.text(), testing::StartsWith("not a position")) << bad;
    }
    sceneManager().startMatch({.GameType = GameTypeEnum::COMPUTER});
    wait(3);
    EXPECT_FALSE(findScreen<BoardAids>()) << "matches against the computer have rewards";
}

TEST_F(DeveloperTest, ReplayShowsTheLastShotAndRestoresTheBoard) {
    openSecondPage().toggleBoardAids.press();
    sceneManager().startMatch({.GameType = GameTypeEnum::LOCAL});
    wait(3);
    auto& aids = openScreen<BoardAids>();
    auto& match = *find<GameManager>();
    press(aids.replayBtn, 0);
    EXPECT_EQ(aids.TokenAnimEvent.text(), "no shot can be replayed now\n");

    std::vector<Vec2> then, after;
    auto look = [&](std::vector<Vec2>& places) {
        for (auto& coin : match.board.coins) places.push_back(coin.position());
    };
    auto expectAt = [&](const std::vector<Vec2>& places, float near) {
        for (size_t i = 0; auto& coin : match.board.coins)
            EXPECT_LT(distance(coin.position(), places[i++]), near) << coin.coinIndex;
    };
    EXPECT_TRUE(Driver(app()).run("shoot 0 0 1.4")["fired"]);
    wait(0.5);
    look(then);
    wait(12);
    look(after);
    double left = match.timer.timeLeftToPlay;
    press(aids.replayBtn, 0);
    wait(0.5);
    expectAt(then, 0.25f);
    wait(10);
    expectAt(after, 0.001f);
    EXPECT_GT(match.timer.timeLeftToPlay, left - 7);
    EXPECT_TRUE(Driver(app()).run("shoot 0 0 1.4")["fired"]) << "the match goes on";
}

TEST_F(DeveloperTest, CameraHasFiveIntrosAndASlowMotionView) {
    openSecondPage().toggleBoardAids.press();
    sceneManager().startMatch({.GameType = GameTypeEnum::LOCAL});
    wait(3);
    auto& aids = openScreen<BoardAids>();
    auto& board = find<GameManager>()->board;
    auto& camera = dynamic_cast<RotateBoard&>(*aids.node("camera"));
    std::set<std::tuple<int, int, bool, int>> ways;
    for (int i = 0; i < 40; ++i) {
        press(aids.introBtn, 0.04);
        EXPECT_FALSE(board.revealed);
        auto side = [](double where) { return std::abs(where) < 1 ? 0 : where < 0 ? -1 : 1; };
        ways.emplace(side(camera.x), side(camera.z), camera.zoom < 1, int(camera.tilt) / 50);
        wait(2.6);
        EXPECT_TRUE(board.revealed);
        EXPECT_EQ(std::tuple(camera.x.get(), camera.z.get(), camera.zoom.get(), camera.tilt.get()),
                  std::tuple(0, 0, 1, 0));
    }
    EXPECT_EQ(ways.size(), 5u);

    EXPECT_TRUE(aids.Camera3D.press());
    double before = app().time();
    wait(1);
    EXPECT_NEAR(app().time() - before, 0.2, 0.05);
    sceneManager().GoToMainMenu();
    wait(1);
    EXPECT_EQ(app().timeScale, 1);
}

TEST_F(DeveloperTest, FreeLookFollowsThePointerUntilItIsOff) {
    openSecondPage().toggleBoardAids.press();
    sceneManager().startMatch({.GameType = GameTypeEnum::LOCAL});
    wait(3);
    auto& aids = openScreen<BoardAids>();
    auto& board = find<GameManager>()->board;
    auto& look = dynamic_cast<RPCameraController&>(*aids.node("freeLook"));
    auto& camera = dynamic_cast<RotateBoard&>(*aids.node("camera"));
    look.press();
    look.mouse.touch(Surface::Press, 0.5, -0.5);
    look.ScrollWheel.touch(Surface::Press, 0, 0.1);
    wait(1);
    EXPECT_GT(board.turn, 30);
    EXPECT_NEAR(camera.tilt, 45, 1);
    EXPECT_GT(camera.zoom, 1.1);
    look.press();
    wait(0.5);
    EXPECT_EQ(std::tuple(board.turn.get(), camera.tilt.get(), camera.zoom.get()), std::tuple(0, 0, 1));
}

} // namespace
