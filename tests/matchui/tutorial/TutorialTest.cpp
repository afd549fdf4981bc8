#include "Game.h"
#include "StandIn.h"
#include "drive/Driver.h"
#include "match/MatchScene.h"
#include "matchui/tutorial/GameUI_Tutorial.h"
#include "platform/Scenes.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Campaign.h"
#include "shared/session/Tutorials.h"

#include <gmock/gmock.h>

#include <cmath>
#include <numbers>

using testing::ElementsAre;

namespace {

struct Events : Object, Analytics {
    Events() { standIn<Analytics>(*this); }
    void logEvent(std::string_view name, const Parameters&) override {
        if (name.starts_with("tutorial")) names.emplace_back(name);
    }
    void logRewardedEvent(std::string_view, std::string_view) override {}
    void logEarnedVirtualCurrencyEvent(std::string_view, int64_t, std::string_view,
                                       std::string_view) override {}
    void logSpendVirtualCurrencyEvent(std::string_view, int64_t, std::string_view) override {}
    void logScreen(std::string_view) override {}
    std::vector<std::string> names;
};

struct NoLevels : Object, Campaign {
    NoLevels() { standIn<Campaign>(*this); }
    bool hasLevels() const override { return false; }
};

/// Fixture with a new player who follows the tutorial.
struct Newcomer {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    Driver driver{game};
    Events* events;

    explicit Newcomer(const char* kind) {
        installGame(game);
        game.scenes().add("LevelScene", [](Object&) {});
        Prefs::TutorialAB = kind;
        events = &game.make<Events>();
        startGame(game, "Tutorial");
    }
    bool does(const std::string& command) { return driver.run(command)["ok"] == true; }
    bool sees(const std::string& control) { return driver.run("get " + control)["shown"] == true; }
    std::string gesture() { return driver.run("get GameUI_Tutorial")["gesture"]; }
    const std::string& scene() { return game.scenes().active(); }

    void begin() {
        driver.step(4);
        if (Prefs::TutorialAB == "A")
            ASSERT_TRUE(does("press ContinueBtn"));
        else
            driver.step(4.2);
        driver.step(0.3);
        ASSERT_EQ(gesture(), "Slide");
    }
    /// Shoots as the tutorial's hand shows, but turned by `aside` degrees.
    void shoot(double pull, double aside = 0) {
        auto shot = driver.run("get GameUI_Tutorial")["shot"].get<std::vector<double>>();
        double angle = std::atan2(shot[2] - shot[0], shot[3] - shot[1]) * 180 / std::numbers::pi + aside;
        ASSERT_TRUE(does("shoot 0 " + std::to_string(angle) + " " + std::to_string(pull)));
    }
    bool isDone() { return driver.run("match")["over"] == true; }
};

TEST(TutorialTest, ShownShotPocketsTheTokenFromAnyPosition) {
    for (double place : {-1.35, -0.5, 0.0, 0.8, 1.35})
        for (double pull : {0.6, 1.0, 1.5})
            for (double aside : {-1.5, 0.0, 1.5}) {
                SCOPED_TRACE(testing::Message() << place << ", " << pull << ", " << aside);
                Newcomer player("A");
                player.begin();
                ASSERT_TRUE(player.does("slide slider1 " + std::to_string(place)));
                player.driver.step(0.1);
                player.shoot(pull, aside);
                player.driver.step(5);
                EXPECT_TRUE(player.isDone());
                EXPECT_EQ(player.driver.run("get Striker1")["ready"], false);
            }
}

TEST(TutorialTest, FirstShotLeadsToTheLevels) {
    Newcomer player("A");
    EXPECT_TRUE(tutorials().Tutorial());
    player.begin();
    EXPECT_FALSE(player.sees("Striker1"));
    ASSERT_TRUE(player.does("slide slider1 0.7"));
    player.driver.step(0.5);
    EXPECT_FALSE(player.sees("slider1"));
    EXPECT_EQ(player.gesture(), "Shoot");

    // After a weak shot and after a miss, the tutorial restores the board and shows the gesture again.
    player.shoot(0.1);
    EXPECT_EQ(player.gesture(), "Shoot");
    player.shoot(0.7, 30);
    EXPECT_EQ(player.gesture(), "None");
    player.driver.step(6);
    EXPECT_EQ(player.gesture(), "Shoot");
    EXPECT_FALSE(player.isDone());

    player.shoot(0.7);
    player.driver.step(3);
    EXPECT_TRUE(player.isDone());
    EXPECT_FALSE(player.sees("skipBtn"));
    player.driver.step(5);
    ASSERT_TRUE(player.does("press ContinueBtn"));
    player.driver.step(0.5);
    EXPECT_EQ(player.scene(), "LevelScene");
    EXPECT_FALSE(tutorials().Tutorial());
    EXPECT_TRUE(tutorials().Tutorial2());
    EXPECT_THAT(player.events->names, ElementsAre("tutorial_begin", "tutorial_striker_slide",
                                                  "tutorial_strike", "tutorial_complete"));
    EXPECT_EQ(player.game.failures(), 0);
}

TEST(TutorialTest, ImageAndTextChangeTogether) {
    Newcomer player("A");
    player.begin();
    auto& lesson = dynamic_cast<GameUI_Tutorial&>(*find<TutorialHud>());
    auto& slider = *dynamic_cast<MatchScene&>(*lesson.parent()->children()[0]).board.sliders[0];
    auto card = [&] { return std::pair(lesson.topic.get(), lesson.text2.text()); };
    auto first = card();
    ASSERT_TRUE(slider.grab());
    player.driver.step(0.5);
    EXPECT_EQ(card(), first) << "the finger is still sliding";
    slider.letGo();
    EXPECT_NE(card().first, first.first);
    EXPECT_NE(card().second, first.second);
}

TEST(TutorialTest, GroupBNeedsNoButtons) {
    Newcomer player("B");
    player.begin();
    ASSERT_TRUE(player.does("slide slider1 -0.7"));
    player.driver.step(0.1);
    player.shoot(0.8);
    player.driver.step(7);
    EXPECT_EQ(player.scene(), "MainMenu_NewUI");
    EXPECT_FALSE(tutorials().Tutorial());
    EXPECT_FALSE(tutorials().Tutorial2());
}

TEST(TutorialTest, CanBeSkippedPermanently) {
    for (auto [kind, levels, scene, more] : {std::tuple{"A", false, "MainMenu_NewUI", true},
                                             {"A", true, "LevelScene", true},
                                             {"B", true, "MainMenu_NewUI", false}}) {
        SCOPED_TRACE(scene);
        Newcomer player(kind);
        if (!levels) player.game.make<NoLevels>();
        EXPECT_FALSE(player.does("press skipBtn"));
        player.begin();
        player.driver.step(1);
        ASSERT_TRUE(player.does("press skipBtn"));
        player.does("press skipBtn");
        player.driver.step(0.5);
        EXPECT_EQ(player.scene(), scene);
        EXPECT_FALSE(tutorials().Tutorial());
        EXPECT_EQ(tutorials().Tutorial2(), more);
        EXPECT_EQ(
            std::ranges::count(player.events->names, kind[0] == 'A' ? "tutorial_skip" : "tutorial_2_skip"),
            1);
    }
}

TEST(TutorialTest, PauseEndsATouchOfTheSlider) {
    Newcomer player("A");
    player.begin();
    auto& slider = *dynamic_cast<MatchScene&>(*player.game.scenes().root()->children()[0]).board.sliders[0];
    ASSERT_TRUE(slider.grab());
    slider.slide(0.4);
    player.driver.step(0.2);
    EXPECT_TRUE(player.sees("Striker1"));
    EXPECT_EQ(player.gesture(), "None");
    player.game.pause(true);
    player.game.pause(false);
    player.driver.step(0.2);
    EXPECT_EQ(player.gesture(), "Shoot");
}

} // namespace
