#include "OpenScreen.h"
#include "backend/hub/StatsSync.h"
#include "platform/PreferenceStore.h"
#include "progression/levelup/LevelUpOverlay.h"
#include "progression/notices/InGameNotifier.h"
#include "server/World.h"
#include "shared/services/LevelCelebration.h"
#include "shared/session/PlayerStats.h"
#include "shell/SceneManager.h"

namespace {

constexpr const char *HomeScene = SceneManager::maineMenuSceneName2,
                     *SettingsScene = SceneManager::settingSceneName,
                     *MapScene = SceneManager::levelSceneName;

struct LevelUpTest : World {
    static constexpr int None = 0;
    Game& me = guest();

    void setLevel(int level) {
        setServerValue("default/Y/" + me.uid() + "/m/l", level);
        wait(1);
    }
    /// Returns the level that the popup celebrates, and closes the popup. `None` if it isn't open.
    int levelInPopup() {
        auto* popup = findScreen<LevelUpOverlay>(me);
        if (!popup) return None;
        int level = popup->level;
        EXPECT_TRUE(popup->goOn.press());
        wait(1.2);
        return level;
    }
    /// Returns the level in the small banner, which doesn't interrupt the player.
    int levelInBanner() {
        auto* banner = findScreen<NoticeBanner>(me);
        return banner ? banner->level : None;
    }
    void openScene(const char* scene) {
        me.app->scenes().load(scene);
        wait(2);
    }
};

TEST_F(LevelUpTest, NewLevelIsCelebratedOnceAtTheNextSuitableScreen) {
    Game::In in(me);
    setLevel(6);
    openScene(HomeScene);
    EXPECT_EQ(levelInPopup(), None) << "a new device doesn't celebrate earlier levels";
    setLevel(7); // the new level arrives after home has opened
    EXPECT_EQ(levelInPopup(), None) << "home celebrates a level only when it opens";
    EXPECT_EQ(levelInBanner(), None);
    openScene(HomeScene);
    EXPECT_EQ(levelInPopup(), 7);

    openScene(SettingsScene);
    setLevel(8);
    openScene(HomeScene);
    EXPECT_EQ(levelInPopup(), 8);

    // The map of the levels has only a banner. Home doesn't celebrate the same level again.
    openScene(SettingsScene);
    setLevel(9);
    EXPECT_EQ(levelInPopup(), None) << "no celebration in the settings";
    EXPECT_EQ(levelInBanner(), None);
    openScene(MapScene);
    EXPECT_EQ(levelInBanner(), 9);
    openScene(HomeScene);
    EXPECT_EQ(levelInPopup(), None);

    // The result screen of a match celebrates level 10 before the account's record contains it. After that,
    // the home screen must not celebrate it again.
    EXPECT_TRUE(find<LevelCelebration>()->celebrate(10));
    wait(1);
    EXPECT_EQ(levelInPopup(), 10);
    setLevel(10);
    openScene(HomeScene);
    EXPECT_EQ(levelInPopup(), None);
}

} // namespace
