#include "home/HomeWorld.h"
#include "home/screen/PlainPage.h"

#include "levels/catalogue/LevelProgress.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/HotWheelPrefs.h"
#include "shared/services/Campaign.h"
#include "shared/session/Tutorials.h"
#include "shared/session/UserPrefs.h"

using testing::ElementsAre;

namespace {

/// Fixture whose player has finished the tutorial, but hasn't won a level yet.
struct HomeLock : HomeWorld {
    HomeLock() {
        play(0, 0);
        tutorials().SetTutorial(false);
        tutorials().SetTutorial2(true);
        addScene(SceneManager::levelSceneName);
        PlainPage::addAll();
        Prefs::IsHotWheelActive = true; // shows the hot wheel's icon even before the first match
    }
    /// Returns the names of all controls that accept touches.
    static std::vector<std::string> usable(Node& within = home()) {
        std::vector<std::string> names;
        auto* control = dynamic_cast<Control*>(&within);
        if (control && !dynamic_cast<Group*>(control) && control->canTouch()) names.push_back(within.name());
        for (auto* node : within.nodes()) std::ranges::copy(usable(*node), std::back_inserter(names));
        return names;
    }
    bool isOpen() {
        visit();
        return !home().locked && home().modeEntry(HomeMode::Local)->canTouch() &&
               home().topBar.SettingBtn.canTouch();
    }
};

TEST_F(HomeLock, OnlyLevelsAreEnabledUntilTheFirstWin) {
    userPrefs().TabNumber = TabNumber::Chests;
    visit().ShowPage(TabNumber::Friends); // as a push message would
    wait(1);
    EXPECT_THAT(usable(), ElementsAre("LevelMatchBtn"));
    press(*home().modeEntry(HomeMode::Levels));
    EXPECT_EQ(scene(), SceneManager::levelSceneName);
    EXPECT_FALSE(isOpen());
    LevelProgress::saveWin(0, 1);
    EXPECT_TRUE(isOpen());
}

TEST_F(HomeLock, GroupBCanOnlyPlayTheComputer) {
    Prefs::HomeScreenAB = "B";
    visit();
    EXPECT_THAT(usable(), ElementsAre("PracticeBtn"));
    press(*home().modeEntry(HomeMode::Practice));
    EXPECT_THAT(usable(*app().screens().back()), testing::Contains("CarromBWBtn"));
}

TEST_F(HomeLock, PopupsAndTheBackKeyWorkWhileLocked) {
    Prefs::MinVersion = R"({"U":0,"V":9999})";
    visit();
    EXPECT_EQ(message(), "upDateAvailableMessage");
    back();
    EXPECT_THAT(usable(), ElementsAre("LevelMatchBtn"));
    back();
    EXPECT_EQ(scene(), SceneManager::exitSceneName);
}

TEST_F(HomeLock, HomeIsNotLockedAfterTheShortTutorialOrWithoutLevels) {
    Prefs::TutorialAB = "B";
    EXPECT_TRUE(isOpen());
    Prefs::TutorialAB = "A";
    EXPECT_FALSE(isOpen());
    dynamic_cast<Object&>(*find<Campaign>()).destroy();
    EXPECT_TRUE(isOpen());
}

} // namespace
