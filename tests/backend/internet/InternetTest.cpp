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

    /// Changes the device's network, and waits until the app has noticed it. The app checks it every second.
    void setOnline(bool isOnline) {
        game.connector().isOffline = !isOnline;
        wait(1.1);
    }
};

// --- Reachability

struct ReachabilityTest : InternetTest {
    std::vector<bool> reports; ///< true: the app is online
    ReachabilityTest() {
        find<InternetCheck>()->onChange.connect(&cloud(),
                                                [this](bool isOnline) { reports.push_back(isOnline); });
    }
};

TEST_F(ReachabilityTest, ReportsEachChangeOnce) {
    EXPECT_TRUE(hasInternet());
    wait(3.3);
    game.connector().isOffline = true; // only between two checks
    wait(0.2);
    EXPECT_TRUE(hasInternet());
    setOnline(true);
    EXPECT_THAT(reports, ElementsAre(true)) << "only the first check after the start";
    setOnline(false);
    EXPECT_FALSE(hasInternet());
    wait(3);
    setOnline(true);
    EXPECT_THAT(reports, ElementsAre(true, false, true));
}

TEST_F(ReachabilityTest, DoesNotReportAnOfflineStart) {
    setOnline(false);
    EXPECT_THAT(reports, testing::IsEmpty());
    setOnline(true);
    EXPECT_THAT(reports, ElementsAre(true));
}

TEST_F(ReachabilityTest, AGameWithoutAServerIsOffline) {
    removeService<ServerConnector>();
    EXPECT_FALSE(hasInternet());
}

// --- The badge, which shows the quality of the connection during an online match

struct BadgeTest : InternetTest {
    Check_Internet_Connection& openBadge() {
        auto& badge = app().make<BadgeHolder>().connectionCheck;
        wait(1);
        return badge;
    }
    /// Lets the badge measure the connection to this host, which answers a ping after the given time. Without
    /// it, the badge uses the game's own server.
    FarHost& pingFarHost(int milliseconds) {
        addresses().pingHost = "far.example";
        return app().make<FarHost>(milliseconds);
    }
};

// An answer in less than 50 milliseconds is `Wow`, and one in less than 100 is `Ok`.
TEST_F(BadgeTest, RatesThePingEveryHalfMinute) {
    auto& host = pingFarHost(0);
    auto& badge = openBadge();
    for (auto [milliseconds, quality] :
         {std::pair{100, Quality::Bad}, {49, Quality::Wow}, {50, Quality::Ok}, {99, Quality::Ok}}) {
        host.milliseconds = milliseconds;
        Check_Internet_Connection::InternetActive(); // does nothing, because the badge is already measuring
        wait(30.5);
        EXPECT_EQ(badge.quality.get(), quality) << milliseconds;
        EXPECT_EQ(badge.StatusText.isAwake(), quality == Quality::Bad);
    }
    EXPECT_EQ(host.pings, 5) << "one when the badge opened, and one in each half minute";
    EXPECT_EQ(host.lookUps, 1);
}

TEST_F(BadgeTest, StaysHiddenIfItIsSwitchedOff) {
    auto& host = pingFarHost(10);
    for (auto* settings : {/*off*/ R"({"status":0})", "invalid"}) {
        Prefs::Ping = settings;
        auto& badge = openBadge();
        Check_Internet_Connection::InternetActive();
        EXPECT_FALSE(badge.ConnectionBg.shown());
        badge.parent()->destroy();
    }
    EXPECT_EQ(host.pings, 0);
    Check_Internet_Connection::NoInternet(); // must do nothing if there is no badge
}

TEST_F(BadgeTest, StaysHiddenIfTheNetworkBlocksPings) {
    constexpr int NoResponse = -1;
    auto& host = pingFarHost(NoResponse);
    auto& badge = openBadge();
    EXPECT_FALSE(badge.ConnectionBg.shown());
    Check_Internet_Connection::InternetActive();
    wait(70);
    EXPECT_FALSE(badge.ConnectionBg.shown());
    EXPECT_EQ(host.pings, 1) << "there is no second attempt";
}

TEST_F(BadgeTest, KeepsMeasuringWithoutAnswers) {
    setOnline(false);
    auto& host = pingFarHost(10);
    host.address = ""; // can't be looked up
    auto& badge = openBadge();
    EXPECT_EQ(badge.quality.get(), Quality::Bad) << "not `None`, because the match is still connected";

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
    auto& host = pingFarHost(10);
    auto& badge = app().make<BadgeHolder>().connectionCheck;
    while (host.pings == 0) frame(); // the answer to this ping hasn't arrived yet
    userPrefs().DbOnline = false;
    Check_Internet_Connection::NoInternet();
    wait(70);
    EXPECT_EQ(badge.quality.get(), Quality::None) << "the late answer must be ignored";
    EXPECT_EQ(badge.StatusText.text(), "No\nconnection");
    EXPECT_EQ(host.pings, 1);

    Check_Internet_Connection::InternetActive();
    wait(1);
    EXPECT_EQ(badge.quality.get(), Quality::Wow);
}

TEST_F(BadgeTest, MeasuresTheGameServerEvenIfItConnectsLate) {
    // Every 5 seconds. An answer within 500 milliseconds is `Ok`.
    Prefs::Ping = R"({"status":1,"PingTime":5,"fair":20,"poor":500})";
    auto& badge = openBadge();
    EXPECT_EQ(badge.quality.get(), Quality::Bad) << "the app isn't connected yet";
    wait(5);
    EXPECT_TRUE(badge.ConnectionBg.shown());
    EXPECT_EQ(badge.quality.get(), Quality::Ok) << "the answer takes a frame or two of 50 milliseconds";
}

// The badge measures the response time of the server twice, and rates the shorter time.
TEST_F(BadgeTest, SlowFrameIsNotABadConnection) {
    wait(1);
    auto& badge = app().make<BadgeHolder>().connectionCheck;
    frame();
    app().tick(0.3, utc); // a slow frame, as when the scene of a match is created
    wait(1);
    EXPECT_EQ(badge.quality.get(), Quality::Ok) << "an answer within normal frames of 50 milliseconds";
}

// --- The screen that covers a scene while the device is offline

struct NoInternetTest : InternetTest {
    static constexpr const char *Home = SceneManager::maineMenuSceneName2, *TrickShot = "SuperShot";
    static constexpr bool Online = true, Offline = false;

    struct Page : Screen {
        Page() : Screen("Page", Layer::Scene) {}
        Group signInOptions{*this, "signInOptions"};
        Button playButton{*this, "playButton"};
    };
    Page* page = nullptr;
    NoInternetUI* offlineScreen = nullptr;
    int offlineViews = 0; ///< how often the login scene was told that the device is offline

    NoInternetTest() {
        app().scenes().add(SceneManager::levelSceneName, [](Object&) {});
    }
    void openScene(const std::string& name, bool isOnline) {
        setOnline(isOnline);
        app().scenes().add(name, [this, name](Object& scene) {
            page = &scene.make<Page>();
            bool isLogin = name == "LoginScene";
            offlineScreen = &scene.make<NoInternetUI>(isLogin ? &page->signInOptions : nullptr);
            offlineScreen->onShowOfflineView.connect(page, [this] { ++offlineViews; });
        });
        app().scenes().load(name);
        wait(0.3);
    }
    const std::string& scene() {
        wait(0.3);
        return app().scenes().active();
    }
    ChooseModePopUp* modeChooser() { return dynamic_cast<ChooseModePopUp*>(app().screens().back()); }
};

TEST_F(NoInternetTest, CoversItsSceneWhileTheDeviceIsOffline) {
    openScene("Shop_Scene", Online);
    EXPECT_TRUE(page->playButton.canTouch());
    setOnline(false);
    EXPECT_FALSE(page->playButton.canTouch());
    setOnline(true);
    EXPECT_FALSE(offlineScreen->shown());
    setOnline(false);
    EXPECT_EQ(offlineViews, 0) << "only the login scene gets this event";
    ASSERT_TRUE(offlineScreen->backBtn.press());
    EXPECT_EQ(scene(), Home);
    setOnline(true); // the closed screen must not get this change
}

TEST_F(NoInternetTest, ReplacesTheLoginChoicesExceptAtTheFirstStart) {
    for (bool isFirstStart : {true, false}) {
        SCOPED_TRACE(isFirstStart);
        Prefs::FirstInstall = isFirstStart;
        openScene("LoginScene", Offline);
        EXPECT_FALSE(page->signInOptions.shown());
        EXPECT_EQ(offlineScreen->shown(), !isFirstStart) << "a new player first chooses a language";
        setOnline(true);
        EXPECT_TRUE(page->signInOptions.shown());
        EXPECT_FALSE(offlineScreen->shown());
        EXPECT_EQ(std::exchange(offlineViews, 0), 1) << "when the scene was opened offline";
        setOnline(false);
        EXPECT_EQ(std::exchange(offlineViews, 0), 1);
    }
}

// The server simulates trick shots. So their scene closes, instead of waiting for a connection.
TEST_F(NoInternetTest, TrickShotReturnsHomeWhenOffline) {
    openScene(TrickShot, Online);
    EXPECT_EQ(scene(), TrickShot);
    setOnline(false);
    EXPECT_EQ(scene(), Home);
    openScene(TrickShot, Offline);
    EXPECT_EQ(scene(), Home);
}

TEST_F(NoInternetTest, PracticeChooserStaysOpenAfterReconnecting) {
    openScene("Shop_Scene", Offline);
    ASSERT_TRUE(offlineScreen->practiceMode.press());
    wait(1);
    app().back(); // closes the chooser
    wait(1);
    EXPECT_FALSE(modeChooser());

    ASSERT_TRUE(offlineScreen->practiceMode.press());
    setOnline(true);
    ASSERT_TRUE(modeChooser());
    EXPECT_TRUE(modeChooser()->panel1.CarromBWBtn.canTouch());
    EXPECT_TRUE(modeChooser()->match.IsComputerType());
    EXPECT_TRUE(adBreaks().CanShowInterstitial) << "the match may begin with an advert";
}

TEST_F(NoInternetTest, LevelButtonOpensADueTutorialOrIsHidden) {
    openScene("Shop_Scene", Offline);
    ASSERT_TRUE(offlineScreen->levelMode.press());
    EXPECT_EQ(scene(), "Tutorial") << "the player is new";

    tutorials().SetTutorial(false); // the tutorial is done
    removeService<Campaign>();
    openScene("Shop_Scene", Offline);
    EXPECT_FALSE(offlineScreen->levelMode.shown()) << "this app has no levels";
}

TEST_F(NoInternetTest, LevelButtonOpensTheLevelMapAfterTheTutorial) {
    tutorials().SetTutorial(false); // the tutorial is done
    openScene("Shop_Scene", Offline);
    ASSERT_TRUE(offlineScreen->levelMode.press());
    EXPECT_EQ(scene(), "LevelScene");
}

} // namespace
