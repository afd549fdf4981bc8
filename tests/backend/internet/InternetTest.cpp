#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/internet/BadgeHolder.h"
#include "backend/internet/NoInternetUI.h"
#include "matchui/chooser/ChooseModePopUp.h"
#include "server/World.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/services/Campaign.h"
#include "shared/session/AdBreaks.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/Tutorials.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"

using testing::ElementsAre;
using Quality = Check_Internet_Connection::Quality;

namespace {

struct InternetTest : World {
    Game& game = device();
    Game::In in{game};

    void setOnline(bool on) {
        game.connector().isOffline = !on;
        wait(1.1);
    }
};

// --- Reachability

struct ReachabilityTest : InternetTest {
    std::vector<bool> told;
    ReachabilityTest() {
        find<InternetCheck>()->onChange.connect(&cloud(), [this](bool on) { told.push_back(on); });
    }
};

TEST_F(ReachabilityTest, ReportsEachChangeOnce) {
    EXPECT_TRUE(hasInternet());
    wait(3.3);
    game.connector().isOffline = true; // between two checks
    wait(0.2);
    EXPECT_TRUE(hasInternet());
    setOnline(true);
    EXPECT_THAT(told, ElementsAre(true));
    setOnline(false);
    EXPECT_FALSE(hasInternet());
    wait(3);
    setOnline(true);
    EXPECT_THAT(told, ElementsAre(true, false, true));
}

TEST_F(ReachabilityTest, DoesNotReportAnOfflineStart) {
    setOnline(false);
    EXPECT_THAT(told, testing::IsEmpty());
    setOnline(true);
    EXPECT_THAT(told, ElementsAre(true));
}

TEST_F(ReachabilityTest, AGameWithoutAServerIsOffline) {
    dynamic_cast<Object&>(game.connector()).destroy();
    EXPECT_FALSE(hasInternet());
}

// --- The badge

struct BadgeTest : InternetTest {
    Check_Internet_Connection& open() {
        auto& badge = app().make<BadgeHolder>().connectionCheck;
        wait(1);
        return badge;
    }
    FarHost& farHost(int milliseconds) {
        addresses().pingHost = "far.example";
        return app().make<FarHost>(milliseconds);
    }
};

TEST_F(BadgeTest, RatesThePingEveryHalfMinute) {
    auto& host = farHost(0);
    auto& badge = open();
    for (auto [milliseconds, quality] :
         {std::pair{100, Quality::Bad}, {49, Quality::Wow}, {50, Quality::Ok}, {99, Quality::Ok}}) {
        host.milliseconds = milliseconds;
        Check_Internet_Connection::InternetActive(); // does nothing, because the badge is already measuring
        wait(30.5);
        EXPECT_EQ(badge.quality.get(), quality) << milliseconds;
        EXPECT_EQ(badge.StatusText.isAwake(), quality == Quality::Bad);
    }
    EXPECT_EQ(host.pings, 5);
    EXPECT_EQ(host.lookUps, 1);
}

TEST_F(BadgeTest, StaysHiddenIfItIsSwitchedOff) {
    auto& host = farHost(10);
    for (auto* configuration : {R"({"status":0})", "nonsense"}) {
        Prefs::Ping = configuration;
        auto& badge = open();
        Check_Internet_Connection::InternetActive();
        EXPECT_FALSE(badge.ConnectionBg.shown());
        badge.parent()->destroy();
    }
    EXPECT_EQ(host.pings, 0);
    Check_Internet_Connection::NoInternet(); // must do nothing if there is no badge
}

TEST_F(BadgeTest, StaysHiddenIfTheNetworkBlocksPings) {
    auto& host = farHost(-1);
    auto& badge = open();
    EXPECT_FALSE(badge.ConnectionBg.shown());
    Check_Internet_Connection::InternetActive();
    wait(70);
    EXPECT_FALSE(badge.ConnectionBg.shown());
    EXPECT_EQ(host.pings, 1);
}

TEST_F(BadgeTest, KeepsMeasuringWithoutAnswers) {
    setOnline(false);
    auto& host = farHost(10);
    host.address = "";
    auto& badge = open();
    EXPECT_EQ(badge.quality.get(), Quality::Bad) << "the match still has its database";

    host.address = "192.0.2.1";
    host.isSilent = true;
    userPrefs().DbOnline = false;
    wait(40);
    EXPECT_EQ(badge.quality.get(), Quality::None);

    host.isSilent = false;
    wait(31);
    EXPECT_EQ(badge.quality.get(), Quality::Wow);
}

TEST_F(BadgeTest, StopsMeasuringWhileTheDatabaseIsOffline) {
    auto& host = farHost(10);
    auto& badge = app().make<BadgeHolder>().connectionCheck;
    while (host.pings == 0) frame(); // the answer to this ping hasn't arrived yet
    userPrefs().DbOnline = false;
    Check_Internet_Connection::NoInternet();
    wait(70);
    EXPECT_EQ(badge.quality.get(), Quality::None);
    EXPECT_EQ(badge.StatusText.text(), "No\nconnection");
    EXPECT_EQ(host.pings, 1);

    Check_Internet_Connection::InternetActive();
    wait(1);
    EXPECT_EQ(badge.quality.get(), Quality::Wow);
}

TEST_F(BadgeTest, MeasuresTheGameServerEvenIfItConnectsLate) {
    Prefs::Ping = R"({"status":1,"PingTime":5,"fair":20,"poor":500})";
    auto& badge = open(); // before the game is connected
    EXPECT_EQ(badge.quality.get(), Quality::Bad);
    wait(5);
    EXPECT_TRUE(badge.ConnectionBg.shown());
    EXPECT_EQ(badge.quality.get(), Quality::Ok) << "a frame or two";
}

TEST_F(BadgeTest, SlowFrameIsNotABadConnection) {
    wait(1);
    auto& badge = app().make<BadgeHolder>().connectionCheck;
    frame();
    app().tick(0.3, utc); // a slow frame, as when the scene of a match is created
    wait(1);
    EXPECT_EQ(badge.quality.get(), Quality::Ok);
}

// --- The screen

struct NoInternetTest : InternetTest {
    struct Page : Screen {
        Page() : Screen("Page", Layer::Scene) {}
        Group choices{*this, "choices"};
        Button play{*this, "play"};
    };
    Page* page = nullptr;
    NoInternetUI* offline = nullptr;
    int offlineViews = 0;

    NoInternetTest() {
        app().scenes().add(SceneManager::levelSceneName, [](Object&) {});
    }
    void open(const std::string& name, bool online) {
        setOnline(online);
        app().scenes().add(name, [this, name](Object& scene) {
            page = &scene.make<Page>();
            offline = &scene.make<NoInternetUI>(name == "LoginScene" ? &page->choices : nullptr);
            offline->onShowOfflineView.connect(page, [this] { ++offlineViews; });
        });
        app().scenes().load(name);
        wait(0.3);
    }
    const std::string& scene() {
        wait(0.3);
        return app().scenes().active();
    }
    ChooseModePopUp* chooser() { return dynamic_cast<ChooseModePopUp*>(app().screens().back()); }
};

TEST_F(NoInternetTest, CoversItsSceneWhileTheDeviceIsOffline) {
    open("Shop_Scene", true);
    EXPECT_TRUE(page->play.canTouch());
    setOnline(false);
    EXPECT_FALSE(page->play.canTouch());
    setOnline(true);
    EXPECT_FALSE(offline->shown());
    setOnline(false);
    EXPECT_EQ(offlineViews, 0);
    ASSERT_TRUE(offline->backBtn.press());
    EXPECT_EQ(scene(), "MainMenu_NewUI");
    setOnline(true); // the closed screen must not get this change
}

TEST_F(NoInternetTest, ReplacesTheLoginChoicesExceptAtTheFirstStart) {
    for (int firstInstall : {1, 0}) {
        Prefs::FirstInstall = firstInstall;
        open("LoginScene", false);
        EXPECT_FALSE(page->choices.shown());
        EXPECT_EQ(offline->shown(), firstInstall == 0);
        setOnline(true);
        EXPECT_TRUE(page->choices.shown());
        EXPECT_FALSE(offline->shown());
        EXPECT_EQ(std::exchange(offlineViews, 0), 1);
        setOnline(false);
        EXPECT_EQ(std::exchange(offlineViews, 0), 1);
    }
}

TEST_F(NoInternetTest, TrickShotReturnsHomeWhenOffline) {
    open("SuperShot", true);
    EXPECT_EQ(scene(), "SuperShot");
    setOnline(false);
    EXPECT_EQ(scene(), "MainMenu_NewUI");
    open("SuperShot", false);
    EXPECT_EQ(scene(), "MainMenu_NewUI");
}

TEST_F(NoInternetTest, PracticeChooserStaysOpenAfterReconnecting) {
    open("Shop_Scene", false);
    ASSERT_TRUE(offline->practiceMode.press());
    wait(1);
    app().back();
    wait(1);
    EXPECT_FALSE(chooser());
    ASSERT_TRUE(offline->practiceMode.press());
    setOnline(true);
    ASSERT_TRUE(chooser());
    EXPECT_TRUE(chooser()->panel1.CarromBWBtn.canTouch());
    EXPECT_TRUE(chooser()->match.IsComputerType());
    EXPECT_TRUE(adBreaks().CanShowInterstitial);
}

TEST_F(NoInternetTest, LevelButtonOpensADueTutorialOrIsHidden) {
    open("Shop_Scene", false);
    ASSERT_TRUE(offline->levelMode.press());
    EXPECT_EQ(scene(), "Tutorial");
    tutorials().SetTutorial(false);
    dynamic_cast<Object&>(*find<Campaign>()).destroy();
    open("Shop_Scene", false);
    EXPECT_FALSE(offline->levelMode.shown());
}

TEST_F(NoInternetTest, LevelButtonOpensTheLevelMapAfterTheTutorial) {
    tutorials().SetTutorial(false);
    open("Shop_Scene", false);
    ASSERT_TRUE(offline->levelMode.press());
    EXPECT_EQ(scene(), "LevelScene");
}

} // namespace
