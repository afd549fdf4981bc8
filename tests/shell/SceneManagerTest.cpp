#include "shell/SceneManager.h"

#include "drive/MatchByHand.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shell/waiting/LoadingOverlay.h"

#include <gtest/gtest.h>

namespace {

struct FakeOverlay : Object, LoadingOverlay {
    FakeOverlay() { provide<LoadingOverlay>(*this); }
    void Show() override { shown = true; }
    void Hide() override { shown = false; }
    bool shown = false;
};

/// Fixture for a game whose scenes are all empty.
struct SceneManagerTest : testing::Test {
    static constexpr const char *Home = SceneManager::maineMenuSceneName2,
                                *Settings = SceneManager::settingSceneName;

    App game{{.log = [](auto) {}}};
    App::Enter in{game};
    FakeOverlay& overlay = game.make<FakeOverlay>();

    SceneManagerTest() {
        for (const char* name :
             {Home, Settings, "Game_Local", "Game_TeamUp", "Game_Multiplayer", "Game_Multiplayer2"})
            game.scenes().add(name, [](Object&) {});
    }
    /// Runs some frames, and returns the scene that is open then. Large scenes open in the second frame after
    /// their request, and others in the first.
    std::string sceneAfter(int frames = 2) {
        while (frames--) game.tick(0.1, 0);
        return game.scenes().active();
    }
};

TEST_F(SceneManagerTest, OverlayIsShownWhileTheSceneIsCreated) {
    game.post([] { sceneManager().GoToMainMenu(); }); // runs in the next frame, like the action of a tap
    EXPECT_EQ(sceneAfter(1), "") << "no scene is open yet";
    EXPECT_TRUE(overlay.shown);
    EXPECT_EQ(sceneAfter(1), Home);
    EXPECT_FALSE(overlay.shown);

    overlay.Show();
    EXPECT_TRUE(sceneManager().GoToSetting());
    EXPECT_EQ(sceneAfter(1), Settings);
    EXPECT_TRUE(overlay.shown) << "another caller has opened the overlay";
}

TEST_F(SceneManagerTest, SecondSceneChangeInAFrameIsIgnored) {
    EXPECT_TRUE(sceneManager().startMatch({.GameType = GameTypeEnum::LOCAL}));
    EXPECT_FALSE(sceneManager().GoToMainMenu());
    EXPECT_FALSE(sceneManager().GoToSetting());
    EXPECT_EQ(sceneAfter(), "Game_Local");

    EXPECT_TRUE(sceneManager().GoToSetting());
    EXPECT_FALSE(sceneManager().GoToMainMenu());
    EXPECT_EQ(sceneAfter(), Settings);

    EXPECT_TRUE(sceneManager().GoToMainMenu());
    EXPECT_EQ(sceneAfter(), Home);
}

TEST_F(SceneManagerTest, AMissingSceneChangesNothing) {
    sceneManager().GoToMainMenu();
    sceneAfter();
    EXPECT_FALSE(sceneManager().GoToLevel()) << "this game has no scene for levels";
    EXPECT_EQ(sceneAfter(), Home);
    EXPECT_FALSE(overlay.shown);
}

// The online match is rejected because the home screen is already opening.
TEST_F(SceneManagerTest, RejectedOnlineMatchKeepsTheChosenOfflineMatch) {
    matchByHand().GameType = GameTypeEnum::COMPUTER;
    Prefs::IsGold = true; // the last online match was in the gold room
    sceneManager().GoToMainMenu();
    EXPECT_FALSE(sceneManager().startMatch({.GameType = GameTypeEnum::MULTIPLAYER}));
    EXPECT_EQ(chosenMatch().GameType, GameTypeEnum::COMPUTER);
    EXPECT_TRUE(Prefs::IsGold) << "an online match outside the gold room would have reset this";
}

TEST_F(SceneManagerTest, AMatchOpensTheSceneOfItsKind) {
    using enum GameTypeEnum;
    using enum GameVSTypeEnum; // `VS1`: two players, `VS2`: two teams of two
    const struct {
        ChosenMatch match;
        const char* scene;
        /// The new value of `Prefs::IsGold`: whether the last online match was in the gold room.
        bool isGold;
    } cases[] = {
        {.match = {.GameType = TEAM_UP, .GameVsType = VS2}, .scene = "Game_TeamUp", .isGold = true},
        {.match = {.GameType = COMPUTER, .GameVsType = VS1}, .scene = "Game_Local", .isGold = true},
        {.match = {.GameType = PRIVATE, .GameVsType = VS2}, .scene = "Game_Multiplayer2", .isGold = false},
        {.match = {.GameType = MULTIPLAYER, .GameVsType = VS1}, .scene = "Game_Multiplayer", .isGold = false},
        {.match = {.GameType = GOLD, .GameVsType = VS1}, .scene = "Game_Multiplayer", .isGold = true},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(nameOf(c.match.GameType));
        Prefs::IsGold = true; // offline matches must not change this
        EXPECT_TRUE(sceneManager().startMatch(c.match));
        EXPECT_EQ(sceneAfter(), c.scene);
        EXPECT_EQ(chosenMatch().GameType, c.match.GameType);
        EXPECT_EQ(Prefs::IsGold, c.isGold);
    }
}

} // namespace
