#include "shell/SceneManager.h"

#include "drive/MatchByHand.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shell/waiting/LoadingOverlay.h"

#include <gtest/gtest.h>

namespace {

struct Overlay : Object, LoadingOverlay {
    Overlay() { provide<LoadingOverlay>(*this); }
    void Show() override { shown = true; }
    void Hide() override { shown = false; }
    bool shown = false;
};

struct SceneManagerTest : testing::Test {
    App game{{.log = [](auto) {}}};
    App::Enter in{game};
    Overlay& overlay = game.make<Overlay>();

    SceneManagerTest() {
        for (const char* name : {"MainMenu_NewUI", "Game_Local", "Game_TeamUp", "Game_Multiplayer",
                                 "Game_Multiplayer2", "Setting"})
            game.scenes().add(name, [](Object&) {});
    }
    std::string after(int frames = 2) {
        while (frames--) game.tick(0.1, 0);
        return game.scenes().active();
    }
};

TEST_F(SceneManagerTest, OverlayIsShownWhileTheSceneIsCreated) {
    game.post([] { sceneManager().GoToMainMenu(); }); // runs as after a tap
    EXPECT_EQ(after(1), "");
    EXPECT_TRUE(overlay.shown);
    EXPECT_EQ(after(1), "MainMenu_NewUI");
    EXPECT_FALSE(overlay.shown);

    overlay.Show();
    EXPECT_TRUE(sceneManager().GoToSetting());
    EXPECT_EQ(after(1), "Setting");
    EXPECT_TRUE(overlay.shown) << "another caller has opened the overlay";
}

TEST_F(SceneManagerTest, SecondSceneChangeInAFrameIsIgnored) {
    EXPECT_TRUE(sceneManager().startMatch({.GameType = GameTypeEnum::LOCAL}));
    EXPECT_FALSE(sceneManager().GoToMainMenu());
    EXPECT_FALSE(sceneManager().GoToSetting());
    EXPECT_EQ(after(), "Game_Local");
    EXPECT_TRUE(sceneManager().GoToSetting());
    EXPECT_FALSE(sceneManager().GoToMainMenu());
    EXPECT_EQ(after(), "Setting");
    EXPECT_TRUE(sceneManager().GoToMainMenu());
    EXPECT_EQ(after(), "MainMenu_NewUI");
}

TEST_F(SceneManagerTest, AMissingSceneChangesNothing) {
    sceneManager().GoToMainMenu();
    after();
    EXPECT_FALSE(sceneManager().GoToLevel());
    EXPECT_EQ(after(), "MainMenu_NewUI");
    EXPECT_FALSE(overlay.shown);
}

TEST_F(SceneManagerTest, RejectedOnlineMatchKeepsTheChosenOfflineMatch) {
    matchByHand().GameType = GameTypeEnum::COMPUTER;
    Prefs::IsGold = true;
    sceneManager().GoToMainMenu();
    EXPECT_FALSE(sceneManager().startMatch({.GameType = GameTypeEnum::MULTIPLAYER}));
    EXPECT_EQ(chosenMatch().GameType, GameTypeEnum::COMPUTER);
    EXPECT_TRUE(Prefs::IsGold);
}

TEST_F(SceneManagerTest, AMatchOpensTheSceneOfItsKind) {
    struct {
        GameTypeEnum type;
        GameVSTypeEnum seats;
        const char* scene;
        bool gold;
    } cases[] = {
        {GameTypeEnum::TEAM_UP, GameVSTypeEnum::VS2, "Game_TeamUp", true},
        {GameTypeEnum::COMPUTER, GameVSTypeEnum::VS1, "Game_Local", true},
        {GameTypeEnum::PRIVATE, GameVSTypeEnum::VS2, "Game_Multiplayer2", false},
        {GameTypeEnum::MULTIPLAYER, GameVSTypeEnum::VS1, "Game_Multiplayer", false},
        {GameTypeEnum::GOLD, GameVSTypeEnum::VS1, "Game_Multiplayer", true},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(nameOf(c.type));
        Prefs::IsGold = true;
        EXPECT_TRUE(sceneManager().startMatch({.GameType = c.type, .GameVsType = c.seats}));
        EXPECT_EQ(after(), c.scene);
        EXPECT_EQ(chosenMatch().GameType, c.type);
        EXPECT_EQ(Prefs::IsGold, c.gold);
    }
}

} // namespace
