#include "FakeAnalytics.h"
#include "Game.h"
#include "ReplaceService.h"
#include "drive/Driver.h"
#include "match/MatchScene.h"
#include "matchui/tutorial/GameUI_Tutorial.h"
#include "platform/Scenes.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/services/Campaign.h"
#include "shared/session/Tutorials.h"

#include <gmock/gmock.h>

#include <cmath>
#include <numbers>

using testing::ElementsAre;

namespace {

struct NoLevels : Object, Campaign {
    NoLevels() { replaceService<Campaign>(*this); }
    bool hasLevels() const override { return false; }
};

// The tutorial has two versions, and the server chooses one for each player. In version A, the player presses
// a button to continue, and plays levels next. Version B continues by itself, and ends on the home screen.
constexpr const char *VersionA = "A", *VersionB = "B";

/// Fixture with a new player who follows the tutorial. First, they slide the striker along the baseline. Then
/// they shoot a token into a pocket. An animated hand shows each gesture.
struct Newcomer {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    Driver driver{game};
    std::vector<std::string>* analytics;

    explicit Newcomer(const char* version) {
        installGame(game);
        game.scenes().add("LevelScene", [](Object&) {});
        Prefs::TutorialAB = version;
        analytics = &game.make<FakeAnalytics>().events;
        startGame(game, "Tutorial");
    }
    bool press(const std::string& button) { return driver.run("press " + button)["ok"] == true; }
    /// Moves the striker along the baseline. 0 is its middle.
    bool slideStriker(double position) {
        return driver.run("slide slider1 " + std::to_string(position))["ok"] == true;
    }
    bool isVisible(const std::string& control) { return driver.run("get " + control)["shown"] == true; }
    /// The gesture that the hand shows: "Slide", "Shoot" or "None".
    std::string gesture() { return driver.run("get GameUI_Tutorial")["gesture"]; }
    const std::string& scene() { return game.scenes().active(); }
    /// The tutorial's analytics events so far.
    std::vector<std::string> events() const {
        std::vector<std::string> names;
        for (auto& event : *analytics)
            if (event.starts_with("tutorial")) names.push_back(event);
        return names;
    }

    /// Waits until the welcome text has closed, and the hand shows the first gesture.
    void begin() {
        driver.step(4);
        if (Prefs::TutorialAB == VersionA)
            ASSERT_TRUE(press("ContinueBtn"));
        else
            driver.step(4.2);
        driver.step(0.3);
        ASSERT_EQ(gesture(), "Slide");
    }
    /// Shoots in the direction that the hand shows, but turned by `degreesOff`.
    void shoot(double pull, double degreesOff = 0) {
        auto shot = driver.run("get GameUI_Tutorial")["shot"].get<std::vector<double>>();
        double fromX = shot[0], fromY = shot[1], toX = shot[2], toY = shot[3];
        double angle = std::atan2(toX - fromX, toY - fromY) * 180 / std::numbers::pi + degreesOff;
        auto command = "shoot 0 " + std::to_string(angle) + " " + std::to_string(pull);
        ASSERT_EQ(driver.run(command)["ok"], true);
    }
    /// True after the first pocketed token.
    bool isDone() { return driver.run("match")["over"] == true; }
};

// An animated hand shows the player a shot. It must succeed with any force, and with a slightly wrong
// direction.
TEST(TutorialTest, ShownShotPocketsTheTokenFromAnyPosition) {
    for (double position : {-1.35, -0.5, 0.0, 0.8, 1.35})
        for (double pull : {0.6, 1.0, 1.5})
            for (double degreesOff : {-1.5, 0.0, 1.5}) {
                SCOPED_TRACE(testing::Message() << position << ", " << pull << ", " << degreesOff);
                Newcomer player(VersionA);
                player.begin();
                ASSERT_TRUE(player.slideStriker(position));
                player.driver.step(0.1);
                player.shoot(pull, degreesOff);
                player.driver.step(5);
                EXPECT_TRUE(player.isDone());
                EXPECT_EQ(player.driver.run("get Striker1")["ready"], false) << "no second shot";
            }
}

TEST(TutorialTest, FirstShotLeadsToTheLevels) {
    Newcomer player(VersionA);
    EXPECT_TRUE(tutorials().Tutorial());
    player.begin();
    EXPECT_FALSE(player.isVisible("Striker1")) << "only its slider can be moved";
    ASSERT_TRUE(player.slideStriker(0.7));
    player.driver.step(0.5);
    EXPECT_FALSE(player.isVisible("slider1")) << "the striker's position is chosen";
    EXPECT_EQ(player.gesture(), "Shoot");

    // After a weak shot and after a miss, the tutorial restores the board and shows the gesture again.
    player.shoot(/*pull=*/0.1);
    EXPECT_EQ(player.gesture(), "Shoot");
    player.shoot(/*pull=*/0.7, /*degreesOff=*/30);
    EXPECT_EQ(player.gesture(), "None");
    player.driver.step(6);
    EXPECT_EQ(player.gesture(), "Shoot");
    EXPECT_FALSE(player.isDone());

    player.shoot(/*pull=*/0.7);
    player.driver.step(3);
    EXPECT_TRUE(player.isDone());
    EXPECT_FALSE(player.isVisible("skipBtn"));
    player.driver.step(5);
    ASSERT_TRUE(player.press("ContinueBtn"));
    player.driver.step(0.5);
    EXPECT_EQ(player.scene(), "LevelScene");
    EXPECT_FALSE(tutorials().Tutorial()) << "it is over";
    EXPECT_TRUE(tutorials().Tutorial2()) << "the second tutorial follows in the first level";
    EXPECT_THAT(player.events(), ElementsAre("tutorial_begin", "tutorial_striker_slide", "tutorial_strike",
                                             "tutorial_complete"));
    EXPECT_EQ(player.game.failures(), 0);
}

TEST(TutorialTest, ImageAndTextChangeTogether) {
    Newcomer player(VersionA);
    player.begin();
    auto& lesson = dynamic_cast<GameUI_Tutorial&>(*find<TutorialHud>());
    auto& slider = *dynamic_cast<MatchScene&>(*lesson.parent()->children()[0]).board.sliders[0];
    auto imageBefore = lesson.topic.get();
    auto textBefore = lesson.text2.text();
    ASSERT_TRUE(slider.grab());
    player.driver.step(0.5);
    EXPECT_EQ(lesson.topic.get(), imageBefore) << "the finger is still sliding";
    EXPECT_EQ(lesson.text2.text(), textBefore);
    slider.letGo();
    EXPECT_NE(lesson.topic.get(), imageBefore);
    EXPECT_NE(lesson.text2.text(), textBefore);
}

TEST(TutorialTest, VersionBNeedsNoButtons) {
    Newcomer player(VersionB);
    player.begin();
    ASSERT_TRUE(player.slideStriker(-0.7));
    player.driver.step(0.1);
    player.shoot(0.8);
    player.driver.step(7);
    EXPECT_EQ(player.scene(), "MainMenu_NewUI");
    EXPECT_FALSE(tutorials().Tutorial()) << "it is over";
    EXPECT_FALSE(tutorials().Tutorial2()) << "only version A has a second tutorial";
}

TEST(TutorialTest, CanBeSkippedPermanently) {
    const struct {
        const char* version;
        bool hasLevels;
        const char *nextScene, *event;
    } cases[] = {
        {VersionA, /*hasLevels=*/false, "MainMenu_NewUI", "tutorial_skip"},
        {VersionA, /*hasLevels=*/true, "LevelScene", "tutorial_skip"},
        {VersionB, /*hasLevels=*/true, "MainMenu_NewUI", "tutorial_2_skip"},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(std::string(c.version) + ", " + c.nextScene);
        Newcomer player(c.version);
        if (!c.hasLevels) player.game.make<NoLevels>();
        EXPECT_FALSE(player.press("skipBtn")) << "not before the first gesture";
        player.begin();
        player.driver.step(1);
        ASSERT_TRUE(player.press("skipBtn"));
        player.press("skipBtn"); // must have no effect
        player.driver.step(0.5);
        EXPECT_EQ(player.scene(), c.nextScene);
        EXPECT_FALSE(tutorials().Tutorial()) << "it isn't shown again";
        EXPECT_EQ(tutorials().Tutorial2(), c.version == std::string(VersionA))
            << "only version A has a second tutorial";
        EXPECT_EQ(std::ranges::count(*player.analytics, c.event), 1);
    }
}

TEST(TutorialTest, PauseEndsATouchOfTheSlider) {
    Newcomer player(VersionA);
    player.begin();
    auto& slider = *dynamic_cast<MatchScene&>(*player.game.scenes().root()->children()[0]).board.sliders[0];
    ASSERT_TRUE(slider.grab());
    slider.slide(0.4);
    player.driver.step(0.2);
    EXPECT_TRUE(player.isVisible("Striker1"));
    EXPECT_EQ(player.gesture(), "None") << "while the finger is on the slider";
    player.game.pause(true);
    player.game.pause(false);
    player.driver.step(0.2);
    EXPECT_EQ(player.gesture(), "Shoot") << "as if the player had lifted the finger";
}

} // namespace
