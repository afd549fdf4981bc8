#include "app/GameWindow.h"
#include "platform/App.h"
#include "rooms/friends/JoinRoom.h"
#include "shell/waiting/ProgressBar.h"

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

/// A finger on the reusable controls, in a window of the design size.
struct ControlsTest : testing::Test {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    ControlsPage& page = game.make<ControlsPage>();
    GameWindow window{game};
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
    /// Down, held until every animation has run, a tremble, and up again.
    void press(int x, int y) {
        QTest::mousePress(&window, Qt::LeftButton, {}, {x, y});
        frames(8);
        QTest::mouseMove(&window, {x, y + 1});
        frames(2);
        QTest::mouseRelease(&window, Qt::LeftButton, {}, {x, y + 1});
        frames(8);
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
    EXPECT_EQ(clicks, 2) << "it shrinks under the finger, its reach doesn't";
    press(95, 175);
    page.go.interactable = false;
    frames(1);
    press(250, 175);
    EXPECT_EQ(clicks, 2);
}

TEST_F(ControlsTest, AFingerThatSlidesOffAButtonHasChangedItsMind) {
    page.go.onClick = [&] { ++clicks; };
    for (bool away : {true, false}) {
        QTest::mousePress(&window, Qt::LeftButton, {}, {250, 175});
        frames(2);
        if (away) QTest::mouseMove(&window, {250, 900});
        frames(2);
        QTest::mouseMove(&window, {250, 176});
        QTest::mouseRelease(&window, Qt::LeftButton, {}, {250, 176});
        frames(2);
        EXPECT_EQ(clicks, away ? 0 : 1);
    }
}

TEST_F(ControlsTest, AButtonPressedWhileItSpringsBackKeepsItsSize) {
    auto* button = find("go", window.rootObject());
    ASSERT_TRUE(button);
    for (int i = 0; i < 3; ++i) {
        QTest::mousePress(&window, Qt::LeftButton, {}, {250, 175});
        frames(3);
        EXPECT_LT(button->scale(), 1);
        QTest::mouseRelease(&window, Qt::LeftButton, {}, {250, 175});
        frames(2);
        EXPECT_NE(button->scale(), 1) << "this should come while it moves";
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
    ASSERT_TRUE(game.the<Texts>().use("ar"));
    frames(2);
    press(695, 675);
    EXPECT_DOUBLE_EQ(page.volume.value, -1);
}

TEST_F(ControlsTest, TypedTextReachesTheGame) {
    press(300, 960);
    type("Ann");
    EXPECT_EQ(page.name.text.get(), "Ann");
    page.name.text = "Bob";
    frames(2);
    type("by");
    EXPECT_EQ(page.name.text.get(), "Bobby");
}

TEST_F(ControlsTest, ARoomsNumberIsTypedOnWhenWhatHasCoveredItIsGone) {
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
