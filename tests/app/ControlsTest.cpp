#include "app/GameWindow.h"
#include "platform/App.h"
#include "rooms/friends/JoinRoom.h"
#include "shell/waiting/ProgressBar.h"
#include "touch/Glass.h"

#include <QGuiApplication>
#include <QQuickItem>
#include <QtTest/QTest>

#include <gmock/gmock.h>

#include <cmath>

namespace {

struct ControlsPage : Screen {
    ControlsPage() : Screen("ControlsPage", Layer::Scene) {}
    Button go{*this, "go"}, small{*this, "small"};
    Toggle sound{*this, "sound"};
    Slider volume{*this, "volume", -1, 1};
    Input name{*this, "name"};
};

/// Touches the reusable controls in a window of the design size.
struct ControlsTest : testing::Test {
    /// The middle of each control. Only `Small` is the left edge of its button.
    static constexpr QPoint Go{250, 175}, Small{600, 175}, Sound{180, 440}, Volume{400, 675}, Name{300, 960};
    static constexpr QPoint BesideAllControls{540, 1800};

    App game{{.assets = "assets"}};
    App::Enter in{game};
    ControlsPage& page = game.make<ControlsPage>();
    GameWindow window{game};
    Glass glass{window};
    int clicks = 0;

    ControlsTest() {
        window.resize(1080, 1920);
        window.show();
        nextFrame();
    }
    void nextFrame() {
        game.tick(0.05, 0);
        window.refresh();
        QCoreApplication::processEvents();
    }
    void wait(double seconds) {
        for (auto frames = std::lround(seconds / 0.05); frames > 0; --frames) nextFrame();
    }
    /// A long press with a finger that doesn't keep quite still.
    void press(QPoint at) {
        const QPoint moved = at + QPoint(0, 1);
        glass.down(at);
        wait(0.4);
        glass.move(moved);
        wait(0.1);
        glass.up(moved);
        wait(0.4);
    }
    /// A tap that lasts one frame.
    void tap(QPoint at, int finger = 0) {
        glass.down(at, finger);
        nextFrame();
        glass.up(at, finger);
        nextFrame();
    }
    static QQuickItem* findItem(const QString& name, QQuickItem* in) {
        if (in->objectName() == name) return in;
        for (auto* child : in->childItems())
            if (auto* found = findItem(name, child)) return found;
        return nullptr;
    }
    void type(const char* text) {
        for (; *text; ++text) QTest::keyClick(&window, *text);
        wait(0.1);
    }
};

TEST_F(ControlsTest, AButtonIsPressedUpToItsEdgeAndNotBeyond) {
    page.go.onClick = [&] { ++clicks; };
    const int left = 100, right = 400; // the edges of the button
    press({left + 2, Go.y()});
    press({right - 2, Go.y()});
    EXPECT_EQ(clicks, 2) << "the pressed button shrinks, but its touch area doesn't";
    press({left - 5, Go.y()});
    EXPECT_EQ(clicks, 2) << "this is beside the button";

    page.go.interactable = false;
    nextFrame();
    press(Go);
    EXPECT_EQ(clicks, 2) << "the button is disabled";
}

TEST_F(ControlsTest, SlidingOffAButtonCancelsThePress) {
    page.go.onClick = [&] { ++clicks; };
    for (bool slidesOff : {true, false}) {
        glass.down(Go);
        wait(0.1);
        if (slidesOff) glass.move(BesideAllControls);
        wait(0.1);
        glass.move(Go + QPoint(0, 1)); // even if the finger returns to the button
        glass.up(Go + QPoint(0, 1));
        wait(0.1);
        EXPECT_EQ(clicks, slidesOff ? 0 : 1);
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
    // While one finger rests on the screen, even on a slider or a button, another one can press a button.
    for (QPoint restingFinger : {BesideAllControls, Volume, Small}) {
        glass.down(restingFinger, 1);
        wait(1);
        tap(Go, 2);
        glass.up(BesideAllControls, 1); // the finger has slid off, so it doesn't press `Small`
        wait(1);
    }
    EXPECT_EQ(clicks, 3) << "one for each tap";

    // A player who types with both thumbs puts the second one down before the first one is lifted.
    glass.down(Go, 1);
    glass.down(Small, 2);
    glass.up(Go, 1);
    glass.up(Small, 2);
    nextFrame();
    EXPECT_EQ(clicks, 3 + 2);
}

TEST_F(ControlsTest, SwipeWithinOneSlowFrameIsNotATap) {
    page.go.onClick = [&] { ++clicks; };
    // The finger moves from the left end of the button to the right end. There is no frame between.
    glass.down(Go - QPoint(100, 0));
    glass.up(Go + QPoint(100, 0));
    nextFrame();
    EXPECT_EQ(clicks, 0);
}

// A double tap must not press a button of the screen that its first tap has opened: the button may cost
// something. So a second tap at the same place is ignored for 0.6 seconds.
TEST_F(ControlsTest, DoubleTapDoesNotPressTheNextScreen) {
    int smallClicks = 0;
    ControlsPage* next = nullptr;
    page.go.onClick = [&] {
        next = &game.make<ControlsPage>();
        next->go.onClick = [&] { ++clicks; };
        next->small.onClick = [&] { ++smallClicks; };
    };
    tap(Go);
    ASSERT_TRUE(next);
    wait(0.3);
    tap(Go);
    EXPECT_EQ(clicks, 0);

    tap(Small);
    EXPECT_EQ(smallClicks, 1) << "a tap at another place isn't part of a double tap";
    wait(0.7);
    tap(Go);
    EXPECT_EQ(clicks, 1);
}

// Quick taps at the same place press nothing on a screen that has just opened. This protection ends after two
// seconds. Otherwise, a player who taps quickly could never press the new button.
TEST_F(ControlsTest, RepeatedTapsPressTheNextScreenAfterTwoSeconds) {
    page.go.onClick = [&] { game.make<ControlsPage>().go.onClick = [&] { ++clicks; }; };
    const double firstTap = game.time();
    while (!clicks && game.time() < firstTap + 5) tap(Go);
    EXPECT_NEAR(game.time() - firstTap, 2, 0.3);
}

// A button shrinks while it is pressed, and then springs back to its size (a scale of 1).
TEST_F(ControlsTest, AButtonPressedWhileItSpringsBackKeepsItsSize) {
    auto* button = findItem("go", window.rootObject());
    ASSERT_TRUE(button);
    for (int i = 0; i < 3; ++i) {
        glass.down(Go);
        wait(0.15);
        EXPECT_LT(button->scale(), 1);
        glass.up(Go);
        wait(0.1);
        EXPECT_NE(button->scale(), 1) << "the next press must come during the animation";
    }
    page.go.hide(); // also during the animation
    nextFrame();
    page.go.show();
    wait(0.5);
    EXPECT_DOUBLE_EQ(button->scale(), 1);
}

// The touch area of a button is at least 150 pixels wide. This button is only 60 pixels wide.
TEST_F(ControlsTest, ASmallButtonCanBeHitBesideIt) {
    page.small.onClick = [&] { ++clicks; };
    const QPoint leftEdge = Small;
    press(leftEdge - QPoint(40, 0));
    EXPECT_EQ(clicks, 1);
}

TEST_F(ControlsTest, AToggleTurnsOnceForEachPress) {
    press(Sound);
    EXPECT_TRUE(page.sound.isOn);
    press(Sound);
    EXPECT_FALSE(page.sound.isOn);
}

TEST_F(ControlsTest, ASliderFollowsTheFingerAndReadingDirection) {
    const double least = -1, most = 1; // the range of the slider
    const QPoint rightEnd(695, Volume.y());
    press(rightEnd);
    EXPECT_DOUBLE_EQ(page.volume.value, most);
    press(Volume);
    EXPECT_NEAR(page.volume.value, 0, 0.01) << "in the middle";
    EXPECT_FALSE(page.volume.held);

    ASSERT_TRUE(game.singleton<Texts>().setLanguage("ar"));
    wait(0.1);
    press(rightEnd);
    EXPECT_DOUBLE_EQ(page.volume.value, least) << "Arabic is written from right to left";
}

TEST_F(ControlsTest, ASliderIsLetGoByTwoFingersThatLiftAtOnce) {
    const QPoint secondFinger = Volume + QPoint(60, 0);
    glass.down(Volume, 0);
    glass.down(secondFinger, 1);
    nextFrame();
    EXPECT_TRUE(page.volume.held);
    glass.upBoth(Volume, secondFinger);
    nextFrame();
    EXPECT_FALSE(page.volume.held);
}

// The player and the game can both change the text of an input field.
TEST_F(ControlsTest, TypedTextReachesTheGame) {
    press(Name); // the field gets the keyboard focus
    type("Ann");
    EXPECT_EQ(page.name.text.get(), "Ann");
    page.name.text = "Bob";
    wait(0.1);
    type("by");
    EXPECT_EQ(page.name.text.get(), "Bobby");

    page.name.text = "";
    wait(0.1);
    QTest::keyClick(&window, 'x');
    game.post([this] { page.name.text = ""; }); // the game clears the text in the same frame
    wait(0.1);
    type("y");
    EXPECT_EQ(page.name.text.get(), "y") << "the field must not keep the \"x\"";
}

// The field accepts 64 characters. An emoji can consist of several characters, and must not be cut.
TEST_F(ControlsTest, EmojiThatDoesNotFitIsLeftOutCompletely) {
    press(Name);
    auto insert = [&](const QString& text) { // as the keyboard of a phone does
        QInputMethodEvent event;
        event.setCommitString(text);
        QCoreApplication::sendEvent(QGuiApplication::focusObject(), &event);
        wait(0.1);
    };
    const std::string letters(61, 'a');
    insert(QString::fromStdString(letters));
    insert("👩‍👩‍👧"); // five characters: three people and two joiners
    EXPECT_EQ(page.name.text.get(), letters);
    insert("👍🏽👍🏽"); // each thumb has two characters: the hand and its colour
    EXPECT_EQ(page.name.text.get(), letters + "👍🏽");

    QTest::keyClick(&window, Qt::Key_Home);
    type("bcd");
    EXPECT_EQ(page.name.text.get(), "b" + letters + "👍🏽") << "there was space for one more character";
}

// `JoinRoom` is a popup in which the player types the number of a friend's room.
TEST_F(ControlsTest, TypingARoomNumberContinuesAfterALoadingOverlay) {
    auto& popup = game.make<JoinRoom>();
    wait(0.5);
    type("12");
    auto& loadingOverlay = game.make<ProgressBar>();
    loadingOverlay.Show();
    wait(0.5);
    type("3");
    loadingOverlay.Hide();
    wait(0.5);
    type("45");
    EXPECT_EQ(popup.roomIdField.text.get(), "1245") << "the overlay blocks the \"3\"";
}

} // namespace
