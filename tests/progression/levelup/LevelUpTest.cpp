#include "backend/hub/StatsSync.h"
#include "platform/PreferenceStore.h"
#include "progression/levelup/LevelUpOverlay.h"
#include "progression/notices/InGameNotifier.h"
#include "server/World.h"
#include "shared/services/LevelCelebration.h"
#include "shared/session/PlayerStats.h"
#include "shell/SceneManager.h"

namespace {

struct LevelUpTest : World {
    Game& me = guest();

    void reach(int level) {
        setServerValue("default/Y/" + me.uid() + "/m/l", level);
        wait(1);
    }
    /// Closes the level-up popup and returns its level, or returns 0 if the popup isn't open.
    int feast() {
        for (auto* screen : me.app->screens())
            if (auto* overlay = dynamic_cast<LevelUpOverlay*>(screen)) {
                int level = overlay->level;
                EXPECT_TRUE(overlay->goOn.press());
                wait(1.2);
                return level;
            }
        return 0;
    }
    int banner() {
        for (auto* screen : me.app->screens())
            if (auto* notice = dynamic_cast<NoticeBanner*>(screen)) return notice->level;
        return 0;
    }
    void go(const char* scene) {
        me.app->scenes().load(scene);
        wait(2);
    }
};

TEST_F(LevelUpTest, NewLevelIsCelebratedOnceAtTheNextSuitableScreen) {
    Game::In in(me);
    reach(6);
    go(SceneManager::maineMenuSceneName2);
    EXPECT_EQ(feast(), 0) << "a new device doesn't celebrate earlier levels";
    reach(7); // the new level arrives after home has opened
    EXPECT_EQ(feast() + banner(), 0);
    go(SceneManager::maineMenuSceneName2);
    EXPECT_EQ(feast(), 7);

    go(SceneManager::settingSceneName);
    reach(8);
    go(SceneManager::maineMenuSceneName2);
    EXPECT_EQ(feast(), 8);

    go(SceneManager::settingSceneName);
    reach(9);
    EXPECT_EQ(feast() + banner(), 0) << "no celebration in the settings";
    go(SceneManager::levelSceneName);
    EXPECT_EQ(banner(), 9);
    go(SceneManager::maineMenuSceneName2);
    EXPECT_EQ(feast(), 0);

    // The result screen of a match celebrates level 10 before the account's record contains it. After that,
    // the home screen must not celebrate it again.
    EXPECT_TRUE(find<LevelCelebration>()->celebrate(10));
    wait(1);
    EXPECT_EQ(feast(), 10);
    reach(10);
    go(SceneManager::maineMenuSceneName2);
    EXPECT_EQ(feast(), 0);
}

} // namespace
