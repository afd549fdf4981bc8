#include "app/GameWindow.h"
#include "platform/App.h"
#include "rooms/friends/JoinRoom.h"
#include "shell/waiting/ProgressBar.h"
#include "touch/Glass.h"

#include <QGuiApplication>
#include <QQuickItem>
#include <QtTest/QTest>

#include <gmock/gmock.h>

namespace {

struct ControlsPage : Screen {
    ControlsPage() : Screen("ControlsPage", Layer::Scene) {}
    Button go{*this, "go"}, small{*this, "small"};
    Toggle sound{*this, "sound"};
    Slider volume{*this, "volume", -1, 1};
    Input name{*this, "name"};
};

constexpr QPoint Go(250, 175), Small(600, 175), Volume(400, 675);

/// Touches the reusable controls in a window of the design size.
struct ControlsTest : testing::Test {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    ControlsPage& page = game.make<ControlsPage>();
    GameWindow window{game};
    Glass glass{window};
    int clicks = 0;

    ControlsTest() {
        window.resize(1080, 1920);
        window.show();
        frames(1);
    }
    void frames(int count) {
        for (int i = 0; i < count; ++i) {
            game.tick(0.05, 0);
            window.refresh();
            QCoreApplication::processEvents();
        }
    }
    /// A long press with a finger that doesn't keep quite still.
    void press(int x, int y) {
        glass.down({x, y});
        frames(8);
        glass.move({x, y + 1});
        frames(2);
        glass.up({x, y + 1});
        frames(8);
    }
    void tap(QPoint at, int finger = 0) {
        glass.down(at, finger);
        frames(1);
        glass.up(at, finger);
        frames(1);
    }
    static QQuickItem* find(const QString& name, QQuickItem* in) {
        if (in->objectName() == name) return in;
        for (auto* child : in->childItems())
            if (auto* found = find(name, child)) return found;
        return nullptr;
    }
    void type(const char* text) {
        for (; *text; ++text) QTest::keyClick(&window, *text);
        frames(2);
    }
};

TEST_F(ControlsTest, AButtonIsPressedUpToItsEdgeAndNotBeyond) {
    page.go.onClick = [&] { ++clicks; };
    press(102, 175);
    press(398, 175);
    EXPECT_EQ(clicks, 2) << "the pressed button shrinks, but its touch area doesn't";
    press(95, 175);
    page.go.interactable = false;
    frames(1);
    press(250, 175);
    EXPECT_EQ(clicks, 2);
}

TEST_F(ControlsTest, SlidingOffAButtonCancelsThePress) {
    page.go.onClick = [&] { ++clicks; };
    for (bool away : {true, false}) {
        glass.down({250, 175});
        frames(2);
        if (away) glass.move({250, 900});
        frames(2);
        glass.move({250, 176});
        glass.up({250, 176});
        frames(2);
        EXPECT_EQ(clicks, away ? 0 : 1);
    }
}

TEST_F(ControlsTest, EachQuickTouchCounts) {
    page.go.onClick = [&] { ++clicks; };
    for (int i = 0; i < 6; ++i) tap(Go);
    EXPECT_EQ(clicks, 6);
}

TEST_F(ControlsTest, SeveralFingersPressIndependently) {
    page.go.onClick = [&] { ++clicks; };
    page.small.onClick = [&] { ++clicks; };
    for (QPoint resting : {QPoint(540, 1800), Volume, Small}) { // rests on nothing, a slider, a button
        glass.down(resting, 1);
        frames(20);
        tap(Go, 2);
        glass.up({540, 1800}, 1);
        frames(20);
    }
    EXPECT_EQ(clicks, 3);
    // A player who types with both thumbs puts the second one down before the first one is lifted.
    glass.down(Go, 1);
    glass.down(Small, 2);
    glass.up(Go, 1);
    glass.up(Small, 2);
    frames(1);
    EXPECT_EQ(clicks, 5);
}

TEST_F(ControlsTest, SwipeWithinOneSlowFrameIsNotATap) {
    page.go.onClick = [&] { ++clicks; };
    glass.down(Go - QPoint(100, 0));
    glass.up(Go + QPoint(100, 0));
    frames(1);
    EXPECT_EQ(clicks, 0);
}

// A double tap must not press a button of the screen that its first tap has opened: the button may cost
// something.
TEST_F(ControlsTest, DoubleTapDoesNotPressTheNextScreen) {
    ControlsPage* next = nullptr;
    page.go.onClick = [&] {
        next = &game.make<ControlsPage>();
        next->go.onClick = [&] { ++clicks; };
    };
    tap(Go);
    ASSERT_TRUE(next);
    frames(6);
    tap(Go);
    EXPECT_EQ(clicks, 0);
    next->small.onClick = [&] { clicks += 10; };
    tap(Small);
    EXPECT_EQ(clicks, 10) << "the player has seen the new screen";
    frames(14);
    tap(Go);
    EXPECT_EQ(clicks, 11);
}

TEST_F(ControlsTest, RepeatedTapsPressTheNextScreenAfterTwoSeconds) {
    page.go.onClick = [&] { game.make<ControlsPage>().go.onClick = [&] { ++clicks; }; };
    double begun = game.time();
    while (!clicks && game.time() < begun + 5) tap(Go);
    EXPECT_NEAR(game.time() - begun, 2, 0.3);
}

TEST_F(ControlsTest, AButtonPressedWhileItSpringsBackKeepsItsSize) {
    auto* button = find("go", window.rootObject());
    ASSERT_TRUE(button);
    for (int i = 0; i < 3; ++i) {
        glass.down(Go);
        frames(3);
        EXPECT_LT(button->scale(), 1);
        glass.up(Go);
        frames(2);
        EXPECT_NE(button->scale(), 1) << "the next press must come during the animation";
    }
    page.go.hide();
    frames(1);
    page.go.show();
    frames(10);
    EXPECT_DOUBLE_EQ(button->scale(), 1);
}

TEST_F(ControlsTest, ASmallButtonCanBeHitBesideIt) {
    page.small.onClick = [&] { ++clicks; };
    press(600 - 40, 160);
    EXPECT_EQ(clicks, 1);
}

TEST_F(ControlsTest, AToggleTurnsOnceForEachPress) {
    press(180, 440);
    EXPECT_TRUE(page.sound.isOn);
    press(180, 440);
    EXPECT_FALSE(page.sound.isOn);
}

TEST_F(ControlsTest, ASliderFollowsTheFingerAndReadingDirection) {
    press(695, 675);
    EXPECT_DOUBLE_EQ(page.volume.value, 1);
    press(400, 675);
    EXPECT_NEAR(page.volume.value, 0, 0.01);
    EXPECT_FALSE(page.volume.held);
    ASSERT_TRUE(game.singleton<Texts>().setLanguage("ar"));
    frames(2);
    press(695, 675);
    EXPECT_DOUBLE_EQ(page.volume.value, -1);
}

TEST_F(ControlsTest, ASliderIsLetGoByTwoFingersThatLiftAtOnce) {
    glass.down(Volume, 0);
    glass.down(Volume + QPoint(60, 0), 1);
    frames(1);
    EXPECT_TRUE(page.volume.held);
    glass.upBoth(Volume, Volume + QPoint(60, 0));
    frames(1);
    EXPECT_FALSE(page.volume.held);
}

TEST_F(ControlsTest, TypedTextReachesTheGame) {
    press(300, 960);
    type("Ann");
    EXPECT_EQ(page.name.text.get(), "Ann");
    page.name.text = "Bob";
    frames(2);
    type("by");
    EXPECT_EQ(page.name.text.get(), "Bobby");
    page.name.text = "";
    frames(2);
    QTest::keyClick(&window, 'x');
    game.post([this] { page.name.text = ""; }); // the game clears the text in the same frame
    frames(2);
    type("y");
    EXPECT_EQ(page.name.text.get(), "y");
}

TEST_F(ControlsTest, EmojiThatDoesNotFitIsLeftOutCompletely) {
    press(300, 960);
    auto say = [&](const QString& text) {
        QInputMethodEvent event;
        event.setCommitString(text);
        QCoreApplication::sendEvent(QGuiApplication::focusObject(), &event);
        frames(2);
    };
    const std::string most(61, 'a'); // the limit is 64 characters
    say(QString::fromStdString(most));
    say("👩‍👩‍👧");
    EXPECT_EQ(page.name.text.get(), most);
    say("👍🏽👍🏽");
    EXPECT_EQ(page.name.text.get(), most + "👍🏽");
    QTest::keyClick(&window, Qt::Key_Home);
    type("bcd");
    EXPECT_EQ(page.name.text.get(), "b" + most + "👍🏽");
}

TEST_F(ControlsTest, TypingARoomNumberContinuesAfterALoadingOverlay) {
    auto& number = game.make<JoinRoom>();
    frames(10);
    type("12");
    auto& wait = game.make<ProgressBar>();
    wait.Show();
    frames(10);
    type("3");
    wait.Hide();
    frames(10);
    type("45");
    EXPECT_EQ(number.roomIdField.text.get(), "1245");
}

} // namespace
