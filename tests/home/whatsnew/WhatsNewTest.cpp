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

constexpr int Edition = WhatsNewPopup::IncreaseValueWhenChange;

struct WhatsNewTest : PhoneWorld {
    WhatsNewTest() {
        play(3, 0);
        hub().isfirstSessionDone = true;
        markDailyPopupsSeen();
        Prefs::WhatsNewPopupData = 0;
    }
    /// Opens the home screen. Returns whether the tour of the new features has opened.
    bool comeHome() {
        wait(11); // minimum time between the popups of two visits to home
        enter("MainMenu_NewUI", 1.5);
        return findScreen<WhatsNewPopup>();
    }
    Json onServer() { return serverValue("default/Y/" + game.uid() + "/wn"); }
};

TEST_F(WhatsNewTest, TourIsShownOncePerDeviceAndAccount) {
    ASSERT_TRUE(comeHome());
    EXPECT_EQ(onServer(), Edition);
    EXPECT_FALSE(comeHome());
    Prefs::WhatsNewPopupData = 0;
    EXPECT_FALSE(comeHome()) << "the player's other device";
    Prefs::WhatsNewPopupData = Edition;
    statsSync().UpdateWhatsNewValue(0);
    EXPECT_FALSE(comeHome()) << "another account";
    Prefs::WhatsNewPopupData = Edition - 1;
    statsSync().UpdateWhatsNewValue(Edition - 1);
    EXPECT_TRUE(comeHome()) << "a new edition";
}

TEST_F(WhatsNewTest, TourWaitsUntilTheAccountIsLoaded) {
    startPopups().add(StartPopup(-1), [](HomeScreen&) { Prefs::StatsLoadedFor = ""; });
    EXPECT_FALSE(comeHome());
    EXPECT_EQ(Prefs::WhatsNewPopupData, 0);
}

TEST_F(WhatsNewTest, TourCountsAsSeenOnlyOnceItHasOpened) {
    homePopupQueue().AddPopupinQueue(GameOverPopupData("ps_title", "ps_msg_1", "ok"), false);
    EXPECT_FALSE(comeHome());
    EXPECT_EQ(Prefs::WhatsNewPopupData, 0);
    EXPECT_NE(onServer(), Edition);
    back();
    EXPECT_TRUE(findScreen<WhatsNewPopup>());
    EXPECT_EQ(Prefs::WhatsNewPopupData, Edition);
}

TEST_F(WhatsNewTest, ArrowsStopAtTheFirstAndLastPage) {
    ASSERT_TRUE(comeHome());
    auto& tour = openScreen<WhatsNewPopup>();
    for (int taps = 0; taps < 20; ++taps) tour.ForwardArrow.press();
    EXPECT_EQ(tour.page, int(tour.pages.size()) - 1);
    for (int taps = 0; taps < 20; ++taps) tour.BackArrow.press();
    EXPECT_EQ(tour.page, 0);
}

TEST_F(WhatsNewTest, ExploreOpensTheChestsIfTheStoreIsOpen) {
    struct Page : HomePage {
        Page(Node& pages, const char* name, int number) : HomePage(pages, name, number, "gift", "ok") {}
    };
    Prefs::PopupQueueData.remove(); // otherwise, the next popup waits for another visit
    ASSERT_TRUE(comeHome());
    auto& home = openScreen<MainMenuUI>();
    home.addPage<Page>("Chests", TabNumber::Chests);
    auto& store = *home.tabViewScroll.page(TabNumber::Strikers);
    store.open = false;
    homePopupQueue().AddPopupinQueue(GameOverPopupData("ps_title", "ps_msg_1", "ok"), true);
    press(openScreen<WhatsNewPopup>().ExploreBtn);
    EXPECT_FALSE(findScreen<WhatsNewPopup>());
    EXPECT_EQ(home.tabViewScroll.CurrentPageNumber(), TabNumber::Home);
    ASSERT_TRUE(findScreen<PopupUi>());
    back();

    store.open = true;
    auto& tour = app().scenes().root()->make<WhatsNewPopup>();
    wait(0.5);
    press(tour.ExploreBtn);
    EXPECT_EQ(home.tabViewScroll.CurrentPageNumber(), TabNumber::Chests);
}

TEST_F(WhatsNewTest, ExploreOpensTheFeatureOfThePage) {
    auto explore = [this](int page) {
        auto& tour = app().scenes().root()->make<WhatsNewPopup>();
        wait(0.5);
        for (int i = 0; i < page; ++i) press(tour.ForwardArrow);
        press(tour.ExploreBtn);
        EXPECT_FALSE(findScreen<WhatsNewPopup>());
    };
    Prefs::WhatsNewPopupData = Edition; // keeps the tour from opening at home
    enter("MainMenu_NewUI", 1.5);
    explore(1);
    press(openScreen<ChooseModePopUp>().panel1.DiscPoolBtn, 1);
    press(openScreen<ChooseModePopUp>().dificultyPopup.StartBtn, 1);
    EXPECT_EQ(chosenMatch().GameType, GameTypeEnum::TEAM_UP);
    EXPECT_EQ(chosenMatch().TeamUpType, TeamUpEnum::VSDUO);

    enter("MainMenu_NewUI", 1.5);
    explore(2);
    EXPECT_EQ(app().scenes().active(), SceneManager::settingSceneName);
}

} // namespace
