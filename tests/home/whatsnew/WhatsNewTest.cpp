#include "backend/hub/HubPrefs.h"
#include "backend/hub/StatsSync.h"
#include "home/PhoneWorld.h"
#include "home/screen/MainMenuUI.h"
#include "home/whatsnew/WhatsNewPopup.h"
#include "matchui/chooser/ChooseModePopUp.h"
#include "shared/Ranks.h"
#include "shared/prefs/HomePrefs.h"
#include "shared/session/ChosenMatch.h"
#include "shell/SceneManager.h"
#include "shell/queue/GameOverPopupData.h"
#include "shell/queue/HomePopupQueue.h"

namespace {

/// Fixture with a player who hasn't seen the tour of the new features yet. The tour is a popup on the home
/// screen. The device and the player's account both store which version of its content was seen last.
struct WhatsNewTest : PhoneWorld {
    static constexpr int ContentVersion = WhatsNewPopup::IncreaseValueWhenChange;
    static constexpr const char* HomeScene = SceneManager::maineMenuSceneName2;
    static constexpr int NeverSeen = 0; ///< is stored instead of a version

    WhatsNewTest() {
        setProgress(/*matches=*/3, /*levels=*/0); // new players don't see the tour
        hub().isfirstSessionDone = true;
        markDailyPopupsSeen();
        setSeenOnDevice(NeverSeen);
    }
    static void setSeenOnDevice(int version) { Prefs::WhatsNewPopupData = version; }
    static void setSeenInAccount(int version) { statsSync().UpdateWhatsNewValue(version); }
    static int seenOnDevice() { return Prefs::WhatsNewPopupData; }
    /// Opens the home screen. Returns whether the tour has opened.
    bool tourOpensAtHome() {
        wait(11); // minimum time between the popups of two visits to home
        enter(HomeScene, 1.5);
        return findScreen<WhatsNewPopup>();
    }
    Json versionInAccount() { return serverValue("default/Y/" + game.uid() + "/wn"); }
};

TEST_F(WhatsNewTest, TourIsShownOncePerDeviceAndAccount) {
    ASSERT_TRUE(tourOpensAtHome());
    EXPECT_EQ(versionInAccount(), ContentVersion);
    EXPECT_FALSE(tourOpensAtHome());

    setSeenOnDevice(NeverSeen);
    EXPECT_FALSE(tourOpensAtHome()) << "the player's other device";
    setSeenOnDevice(ContentVersion);
    setSeenInAccount(NeverSeen);
    EXPECT_FALSE(tourOpensAtHome()) << "another account";
    setSeenOnDevice(ContentVersion - 1);
    setSeenInAccount(ContentVersion - 1);
    EXPECT_TRUE(tourOpensAtHome()) << "the tour has new content";
}

TEST_F(WhatsNewTest, TourWaitsUntilTheAccountIsLoaded) {
    constexpr auto BeforeAllOthers = StartPopup(-1);
    startPopups().add(BeforeAllOthers, [](HomeScreen&) {
        Prefs::StatsLoadedFor = ""; // the account isn't loaded
    });
    EXPECT_FALSE(tourOpensAtHome());
    EXPECT_EQ(seenOnDevice(), NeverSeen);
}

TEST_F(WhatsNewTest, TourCountsAsSeenOnlyOnceItHasOpened) {
    // The result of a match is more urgent, so it opens before the tour.
    homePopupQueue().AddPopupinQueue(GameOverPopupData("ps_title", "ps_msg_1", "ok"), /*showNow=*/false);
    EXPECT_FALSE(tourOpensAtHome());
    EXPECT_EQ(seenOnDevice(), NeverSeen);
    EXPECT_NE(versionInAccount(), ContentVersion);

    back(); // closes the result
    EXPECT_TRUE(findScreen<WhatsNewPopup>());
    EXPECT_EQ(seenOnDevice(), ContentVersion);
}

TEST_F(WhatsNewTest, ArrowsStopAtTheFirstAndLastPage) {
    ASSERT_TRUE(tourOpensAtHome());
    auto& tour = openScreen<WhatsNewPopup>();
    for (int taps = 0; taps < 20; ++taps) tour.ForwardArrow.press();
    EXPECT_EQ(tour.page, int(tour.pages.size()) - 1);
    for (int taps = 0; taps < 20; ++taps) tour.BackArrow.press();
    EXPECT_EQ(tour.page, 0);
}

TEST_F(WhatsNewTest, ExploreOpensTheChestsIfTheStoreIsOpen) {
    struct ChestsPage : HomePage {
        explicit ChestsPage(Node& pages) : HomePage(pages, "Chests", TabNumber::Chests, "gift", "ok") {}
    };
    Prefs::PopupQueueData.remove(); // otherwise, the next popup waits for another visit
    ASSERT_TRUE(tourOpensAtHome());
    auto& home = openScreen<MainMenuUI>();
    home.addPage<ChestsPage>();
    auto& store = *home.tabViewScroll.page(TabNumber::Strikers);
    store.open = false;
    homePopupQueue().AddPopupinQueue(GameOverPopupData("ps_title", "ps_msg_1", "ok"), /*showNow=*/true);

    press(openScreen<WhatsNewPopup>().ExploreBtn);
    EXPECT_FALSE(findScreen<WhatsNewPopup>());
    EXPECT_EQ(home.tabViewScroll.CurrentPageNumber(), TabNumber::Home);
    ASSERT_TRUE(findScreen<PopupUi>()) << "the next popup in the queue";
    back();

    store.open = true;
    auto& tour = app().scenes().root()->make<WhatsNewPopup>();
    wait(0.5);
    press(tour.ExploreBtn);
    EXPECT_EQ(home.tabViewScroll.CurrentPageNumber(), TabNumber::Chests);
}

TEST_F(WhatsNewTest, ExploreOpensTheFeatureOfThePage) {
    constexpr int TeamsPage = 1, SettingsPage = 2;
    auto exploreFrom = [this](int page) {
        auto& tour = app().scenes().root()->make<WhatsNewPopup>();
        wait(0.5);
        while (tour.page < page) press(tour.ForwardArrow);
        press(tour.ExploreBtn);
        EXPECT_FALSE(findScreen<WhatsNewPopup>());
    };
    setSeenOnDevice(ContentVersion); // keeps the tour from opening at home
    enter(HomeScene, 1.5);
    exploreFrom(TeamsPage);
    press(openScreen<ChooseModePopUp>().panel1.DiscPoolBtn, 1);
    press(openScreen<ChooseModePopUp>().dificultyPopup.StartBtn, 1);
    EXPECT_EQ(chosenMatch().GameType, GameTypeEnum::TEAM_UP);
    EXPECT_EQ(chosenMatch().TeamUpType, TeamUpEnum::VSDUO) << "four people at one device";

    enter(HomeScene, 1.5);
    exploreFrom(SettingsPage);
    EXPECT_EQ(app().scenes().active(), SceneManager::settingSceneName);
}

} // namespace
