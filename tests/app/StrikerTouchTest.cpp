#include "Game.h"
#include "app/GameWindow.h"
#include "drive/Driver.h"
#include "drive/MatchByHand.h"
#include "match/MatchScene.h"
#include "match/striker/StrikerDragger.h"
#include "platform/Scenes.h"
#include "touch/Glass.h"

#include <QGuiApplication>
#include <QQuickItem>
#include <QtTest/QTest>

#include <gtest/gtest.h>

#include <cmath>

namespace {

/// A match of two people at one device, in a window of a phone's shape.
struct StrikerTouchTest : testing::Test {
    static constexpr QPoint SliderHandle{270, 796}; ///< the handle that moves the striker along its base line

    App game{{.assets = "assets"}};
    App::Enter in{game};
    std::unique_ptr<GameWindow> window;
    std::optional<Glass> glass;
    MatchScene* scene = nullptr;

    explicit StrikerTouchTest(const char* sceneName = "Game_Local") {
        installGame(game);
        matchByHand().GameType = GameTypeEnum::LOCAL;
        startGame(game, sceneName);
        game.tick(0.02, 0);
        scene = dynamic_cast<MatchScene*>(game.scenes().root()->children()[0]);
        window = std::make_unique<GameWindow>(game);
        glass.emplace(*window);
        window->resize(540, 960);
        window->show();
        runFrames(60);
    }
    /// Runs the game for `count` frames of 0.02 seconds, and lets Qt process the input.
    void runFrames(int count) {
        for (int i = 0; i < count; ++i) {
            game.tick(0.02, 0);
            window->refresh();
            QCoreApplication::processEvents();
        }
    }
    void beginTurn(int seat) {
        while (!dragger().isStrikerRested()) runFrames(1);
        scene->match.startTurn(seat);
        runFrames(40); // until the striker has arrived on the board
    }
    /// Returns the object that controls the striker of the current turn.
    StrikerDragger& dragger() { return *scene->match.dragger(scene->match.currentPlayerTurn()); }
    QQuickItem* findStrikerItem(QQuickItem* in) {
        auto* node = NodeObject::objectFor(dragger().striker, window->stage());
        if (in->property("blockedText").isValid() && in->property("node").value<NodeObject*>() == node)
            return in;
        for (auto* child : in->childItems())
            if (auto* found = findStrikerItem(child)) return found;
        return nullptr;
    }
    /// Converts a position relative to the striker, in board units, to window pixels.
    QPoint fromStriker(double right, double up) {
        auto* item = findStrikerItem(window->rootObject());
        double unit = item->property("unit").toDouble();
        return item->mapToScene({right * unit, -up * unit}).toPoint();
    }
};

// The player pulls the striker back like a catapult, and releases it. `fromStriker` returns the pixel at a
// position that is given in board units, relative to the striker.
TEST_F(StrikerTouchTest, FingerAndMouseShootAlike) {
    constexpr int OtherFinger = 1;
    QPoint from = fromStriker(0.3, -0.2), to = fromStriker(0.3, -1.4);
    for (bool isMouse : {false, true}) {
        SCOPED_TRACE(isMouse ? "mouse" : "finger");
        if (isMouse) {
            QTest::mousePress(window.get(), Qt::LeftButton, {}, from);
            runFrames(3);
            QTest::mouseMove(window.get(), to);
            runFrames(3);
        } else {
            glass->down(from);
            glass->move(to);
            runFrames(3);
            // While another finger touches the board, the aim must not change.
            glass->down(fromStriker(1, 1), OtherFinger);
            glass->move(fromStriker(1, -0.9));
            glass->move(fromStriker(2, 2), OtherFinger);
            runFrames(3);
        }
        auto& aim = dragger().striker.aim;
        EXPECT_TRUE(aim.loaded) << "the pull is long enough for a shot";
        // The striker is pulled back by half the distance that the finger has moved, so by 0.6. This power is
        // drawn as a circle of 1.4 times the striker's size.
        EXPECT_NEAR(aim.power, 1.4, 0.02);
        EXPECT_NEAR(dragger().striker.yaw, 0, 0.5) << "the shot goes straight ahead";

        if (isMouse) {
            QTest::mouseRelease(window.get(), Qt::LeftButton, {}, to);
        } else {
            glass->up(fromStriker(2, 2), OtherFinger);
            glass->move(to);
            glass->up(to);
        }
        runFrames(3);
        EXPECT_FALSE(dragger().isStrikerRested()) << "the striker is in flight";
        beginTurn(0);
    }
}

// While one finger rests on the screen, another one must be able to shoot.
TEST_F(StrikerTouchTest, RestingFingerDoesNotBlockTheStriker) {
    constexpr int RestingFinger = 1;
    const struct {
        const char* name;
        QPoint position;
    } restingPlaces[] = {
        {"the slider", SliderHandle}, {"the board", fromStriker(2.4, 1)}, {"the exit button", {62, 900}}};
    for (auto [name, position] : restingPlaces)
        for (bool touchInSameFrame : {false, true}) {
            SCOPED_TRACE(testing::Message()
                         << name << (touchInSameFrame ? ", both touch in the same frame" : ""));
            glass->down(position, RestingFinger);
            if (!touchInSameFrame) runFrames(20);
            glass->down(fromStriker(0, 0));
            glass->up(fromStriker(0, 0));
            glass->down(fromStriker(0, 0)); // a tap just before the pull isn't a double click
            runFrames(2);
            glass->move(fromStriker(0, -1.5));
            runFrames(2);
            EXPECT_GT(dragger().thrust, 0);
            glass->up(fromStriker(0, -1.5));
            runFrames(2);
            EXPECT_FALSE(dragger().isStrikerRested());

            // Lift the resting finger elsewhere, so that it presses no button.
            glass->up(position - QPoint(0, 200), RestingFinger);
            beginTurn(0);
        }
}

// Usually, the striker is pulled back by half the distance that the finger moves. Near an edge of the screen,
// there is less space for the finger, so the pull must grow faster there.
TEST_F(StrikerTouchTest, FullPullFitsOnTheScreenFromAnyPosition) {
    constexpr double FullPull = 1.5;
    for (QSize size : {QSize(540, 960), QSize(540, 1200), QSize(768, 1024)})
        for (int seat : {0, 2}) {
            window->resize(size);
            scene->match.startTurn(seat);
            runFrames(35);
            // Move the striker to the end of its base line, near an edge of the screen.
            dragger().strikerBaseMover.setDirectValue(BoardSheet::SliderRange);
            runFrames(1);
            QTest::mousePress(window.get(), Qt::LeftButton, {}, fromStriker(0, 0));
            // The middle of a thumb can't reach the very edge of the screen.
            QRect reachable = QRect({}, size).adjusted(15, 15, -15, -15);
            for (float yaw = 0; yaw < 360; yaw += 45) { // the direction of the shot
                SCOPED_TRACE(testing::Message()
                             << size.height() << " high, seat " << seat << ", yaw " << yaw);
                auto pointBehindStriker = [&](float distance) {
                    return fromStriker(-directionOf(yaw).x * distance, -directionOf(yaw).z * distance);
                };
                auto pullAfterMove = [&](float distance) {
                    QTest::mouseMove(window.get(), pointBehindStriker(distance));
                    for (int i = 0; i < 5; ++i) game.tick(0.02, 0);  // the striker turns gradually
                    return dragger().thrust / BoardSheet::thrust(1); // the force of a shot with a pull of 1
                };
                EXPECT_NEAR(pullAfterMove(0.7f), 0.7 / 2, 0.01);
                float farthest = 3.02f; // a little more than a full pull usually needs
                while (!reachable.contains(pointBehindStriker(farthest))) farthest -= 0.01f;
                EXPECT_NEAR(pullAfterMove(farthest), FullPull, 0.01);
                EXPECT_NEAR(std::remainder(dragger().striker.aim.yaw - yaw, 360), 0, 0.5);
            }
            dragger().resetStrikerToPos(); // cancels the aim, so that the release doesn't shoot
            QTest::mouseRelease(window.get(), Qt::LeftButton, {}, fromStriker(0, 0));
        }
}

// After a resize, the mouse is at another position on the board. The aim would suddenly be a different one.
TEST_F(StrikerTouchTest, MaximisingTheWindowCancelsThePull) {
    QTest::mousePress(window.get(), Qt::LeftButton, {}, fromStriker(0, 0));
    QTest::mouseMove(window.get(), fromStriker(0, -0.8));
    runFrames(3);
    EXPECT_TRUE(dragger().striker.aiming);

    window->resize(1366, 728);
    runFrames(3);
    const QPoint onTheBoard(700, 600);
    QTest::mouseMove(window.get(), onTheBoard);
    runFrames(3);
    EXPECT_FALSE(dragger().striker.aiming);
    QTest::mouseRelease(window.get(), Qt::LeftButton, {}, onTheBoard);
    runFrames(3);
    EXPECT_TRUE(dragger().isStrikerRested()) << "the release must not shoot";
}

/// The tutorial, in which a new player makes the first shot.
struct LessonTouchTest : StrikerTouchTest {
    LessonTouchTest() : StrikerTouchTest("Tutorial") {}

    void drag(QPoint from, QPoint to) {
        QTest::mousePress(window.get(), Qt::LeftButton, {}, from);
        runFrames(3);
        QTest::mouseMove(window.get(), to);
        runFrames(3);
        QTest::mouseRelease(window.get(), Qt::LeftButton, {}, to);
        runFrames(30);
    }
};

// The animation that explains the first shot is drawn over the board. It must not catch the player's touches.
TEST_F(LessonTouchTest, ExplanationDoesNotBlockTheFirstShot) {
    runFrames(200); // until the greeting is open
    Driver(game).run("press ContinueBtn");
    runFrames(40);

    // In the first step, the player moves the striker with the slider.
    drag(SliderHandle, SliderHandle + QPoint(80, 0));
    EXPECT_GT(dragger().striker.position().x, 0.3) << "the striker has moved to the right";

    // In the second step, an animation shows a shot that pockets the only token. `shot` begins with two
    // positions of the striker: before the shot, and when it hits the token.
    auto shot = Driver(game).run("get GameUI_Tutorial")["shot"].get<std::vector<double>>();
    double right = shot[2] - shot[0], up = shot[3] - shot[1], length = std::hypot(right, up);
    constexpr double DragLength = 1.4;
    drag(fromStriker(0, 0), fromStriker(-DragLength * right / length, -DragLength * up / length));
    runFrames(150);
    EXPECT_TRUE(scene->match.isGameOver) << "the tutorial ends when the token is pocketed";
}

} // namespace
