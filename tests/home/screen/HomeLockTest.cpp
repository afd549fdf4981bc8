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

/// Fixture whose player has finished the tutorial, but hasn't won a level yet. Until then, most controls of
/// the home screen are locked.
struct HomeLock : HomeWorld {
    HomeLock() {
        setProgress(/*matches=*/0, /*levels=*/0);
        tutorials().SetTutorial(false);
        tutorials().SetTutorial2(true);
        addScene(SceneManager::levelSceneName);
        PlainPage::addAll();
        Prefs::IsHotWheelActive = true; // shows the hot wheel's icon even before the first match
    }
    /// Returns the names of all controls that accept touches.
    static std::vector<std::string> enabledControls(Node& within = home()) {
        std::vector<std::string> names;
        auto* control = dynamic_cast<Control*>(&within);
        if (control && !dynamic_cast<Group*>(control) && control->canTouch()) names.push_back(within.name());
        for (auto* node : within.nodes())
            std::ranges::copy(enabledControls(*node), std::back_inserter(names));
        return names;
    }
    /// Opens the home screen again, and returns whether it is unlocked.
    bool opensUnlocked() {
        openHome();
        return !home().locked && home().modeEntry(HomeMode::Local)->canTouch() &&
               home().topBar.SettingBtn.canTouch();
    }
    static constexpr auto LevelsButton = "LevelMatchBtn", PracticeButton = "PracticeBtn";
};

TEST_F(HomeLock, OnlyLevelsAreEnabledUntilTheFirstWin) {
    userPrefs().TabNumber = TabNumber::Chests;
    openHome().ShowPage(TabNumber::Friends); // as a push message would
    wait(1);
    EXPECT_THAT(enabledControls(), ElementsAre(LevelsButton));
    press(*home().modeEntry(HomeMode::Levels));
    EXPECT_EQ(scene(), SceneManager::levelSceneName);

    EXPECT_FALSE(opensUnlocked());
    constexpr int FirstLevel = 0, Stars = 1;
    LevelProgress::saveWin(FirstLevel, Stars);
    EXPECT_TRUE(opensUnlocked());
}

// Players are divided into two test groups. Group A begins with the levels, and group B with practice.
TEST_F(HomeLock, GroupBCanOnlyPlayTheComputer) {
    Prefs::HomeScreenAB = "B";
    openHome();
    EXPECT_THAT(enabledControls(), ElementsAre(PracticeButton));
    press(*home().modeEntry(HomeMode::Practice));
    EXPECT_THAT(enabledControls(*app().screens().back()), testing::Contains("CarromBWBtn"));
}

TEST_F(HomeLock, PopupsAndTheBackKeyWorkWhileLocked) {
    Prefs::MinVersion = R"({"U":0,"V":9999})"; // offers an update, because this version is older
    openHome();
    EXPECT_EQ(messageKey(), "upDateAvailableMessage");
    back();
    EXPECT_THAT(enabledControls(), ElementsAre(LevelsButton));
    back();
    EXPECT_EQ(scene(), SceneManager::exitSceneName);
}

TEST_F(HomeLock, HomeIsNotLockedAfterTheShortTutorialOrWithoutLevels) {
    constexpr auto ShortTutorial = "B", LongTutorial = "A";
    Prefs::TutorialAB = ShortTutorial;
    EXPECT_TRUE(opensUnlocked());
    Prefs::TutorialAB = LongTutorial;
    EXPECT_FALSE(opensUnlocked());
    removeService<Campaign>(); // as in a build without levels
    EXPECT_TRUE(opensUnlocked());
}

} // namespace
