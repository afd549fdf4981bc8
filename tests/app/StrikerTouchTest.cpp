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

/// A match in a window of a phone's shape.
struct StrikerTouchTest : testing::Test {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    std::unique_ptr<GameWindow> window;
    std::optional<Glass> glass;
    MatchScene* scene = nullptr;

    explicit StrikerTouchTest(const char* name = "Game_Local") {
        installGame(game);
        matchByHand().GameType = GameTypeEnum::LOCAL;
        startGame(game, name);
        game.tick(0.02, 0);
        scene = dynamic_cast<MatchScene*>(game.scenes().root()->children()[0]);
        window = std::make_unique<GameWindow>(game);
        glass.emplace(*window);
        window->resize(540, 960);
        window->show();
        frames(60);
    }
    void frames(int count) {
        for (int i = 0; i < count; ++i) {
            game.tick(0.02, 0);
            window->refresh();
            QCoreApplication::processEvents();
        }
    }
    StrikerDragger& dragger() { return *scene->match.dragger(scene->match.currentPlayerTurn()); }
    /// Returns the item that draws the striker.
    QQuickItem* picture(QQuickItem* in) {
        auto* node = NodeObject::objectFor(dragger().striker, window->stage());
        if (in->property("blockedText").isValid() && in->property("node").value<NodeObject*>() == node)
            return in;
        for (auto* child : in->childItems())
            if (auto* found = picture(child)) return found;
        return nullptr;
    }
    /// Converts a position relative to the striker, in board units, to window pixels.
    QPoint at(double right, double up) {
        auto* item = picture(window->rootObject());
        double unit = item->property("unit").toDouble();
        return item->mapToScene({right * unit, -up * unit}).toPoint();
    }
};

TEST_F(StrikerTouchTest, FingerAndMouseShootAlike) {
    QPoint from = at(0.3, -0.2), to = at(0.3, -1.4);
    for (bool mouse : {false, true}) {
        SCOPED_TRACE(mouse ? "mouse" : "finger");
        if (mouse) {
            QTest::mousePress(window.get(), Qt::LeftButton, {}, from);
            frames(3);
            QTest::mouseMove(window.get(), to);
            frames(3);
        } else {
            glass->down(from);
            glass->move(to);
            frames(3);
            // While a second finger touches the board, the aim must not change.
            glass->down(at(1, 1), 1);
            glass->move(at(1, -0.9));
            glass->move(at(2, 2), 1);
            frames(3);
        }
        EXPECT_TRUE(dragger().striker.aim.loaded);
        EXPECT_NEAR(dragger().striker.aim.power, (2 * 0.6 + 0.9) / 1.5, 0.02)
            << "half the distance that the finger has moved";
        EXPECT_NEAR(dragger().striker.yaw, 0, 0.5);
        if (mouse) {
            QTest::mouseRelease(window.get(), Qt::LeftButton, {}, to);
        } else {
            glass->up(at(2, 2), 1);
            glass->move(to);
            glass->up(to);
        }
        frames(3);
        EXPECT_FALSE(dragger().isStrikerRested());

        // Wait until the striker is at rest, and begin a new turn for the next round of this test.
        while (!dragger().isStrikerRested()) frames(1);
        scene->match.startTurn(0);
        frames(40);
    }
}

TEST_F(StrikerTouchTest, RestingFingerDoesNotBlockTheStriker) {
    const struct {
        const char* what;
        QPoint place;
    } resting[] = {{"the slider", {270, 796}}, {"the board", at(2.4, 1)}, {"the exit button", {62, 900}}};
    for (auto [what, place] : resting)
        for (bool isQuick : {false, true}) {
            SCOPED_TRACE(testing::Message() << what << (isQuick ? ", in the same picture" : ""));
            glass->down(place, 1);
            if (!isQuick) frames(20);
            glass->down(at(0, 0));
            glass->up(at(0, 0));
            glass->down(at(0, 0)); // a tap just before the pull isn't a double click
            frames(2);
            glass->move(at(0, -1.5));
            frames(2);
            EXPECT_GT(dragger().thrust, 0);
            glass->up(at(0, -1.5));
            frames(2);
            EXPECT_FALSE(dragger().isStrikerRested());
            glass->up(place - QPoint(0, 200), 1);
            while (!dragger().isStrikerRested()) frames(1);
            scene->match.startTurn(0);
            frames(40);
        }
}

TEST_F(StrikerTouchTest, FullPullFitsOnTheScreenFromAnyPosition) {
    for (QSize size : {QSize(540, 960), QSize(540, 1200), QSize(768, 1024)})
        for (int seat : {0, 2}) {
            window->resize(size);
            scene->match.startTurn(seat);
            frames(35);
            dragger().strikerBaseMover.setDirectValue(BoardSheet::SliderRange);
            frames(1);
            QTest::mousePress(window.get(), Qt::LeftButton, {}, at(0, 0));
            // The middle of a thumb can't reach the very edge of the screen.
            QRect reachable = QRect({}, size).adjusted(15, 15, -15, -15);
            for (float yaw = 0; yaw < 360; yaw += 45) {
                SCOPED_TRACE(testing::Message()
                             << size.height() << " high, seat " << seat << ", yaw " << yaw);
                auto back = [&](float way) {
                    return at(-directionOf(yaw).x * way, -directionOf(yaw).z * way);
                };
                auto pull = [&](float way) {
                    QTest::mouseMove(window.get(), back(way));
                    for (int i = 0; i < 5; ++i) game.tick(0.02, 0);
                    return dragger().thrust / BoardSheet::thrust(1);
                };
                EXPECT_NEAR(pull(0.7f), 0.35, 0.01);
                float way = 3.02f;
                while (!reachable.contains(back(way))) way -= 0.01f;
                EXPECT_NEAR(pull(way), 1.5, 0.01);
                EXPECT_NEAR(std::remainder(dragger().striker.aim.yaw - yaw, 360), 0, 0.5);
            }
            dragger().resetStrikerToPos();
            QTest::mouseRelease(window.get(), Qt::LeftButton, {}, at(0, 0));
        }
}

TEST_F(StrikerTouchTest, MaximisingTheWindowCancelsThePull) {
    QTest::mousePress(window.get(), Qt::LeftButton, {}, at(0, 0));
    QTest::mouseMove(window.get(), at(0, -0.8));
    frames(3);
    EXPECT_TRUE(dragger().striker.aiming);
    window->resize(1366, 728);
    frames(3);
    QTest::mouseMove(window.get(), {700, 600});
    frames(3);
    EXPECT_FALSE(dragger().striker.aiming);
    QTest::mouseRelease(window.get(), Qt::LeftButton, {}, {700, 600});
    frames(3);
    EXPECT_TRUE(dragger().isStrikerRested());
}

struct LessonTouchTest : StrikerTouchTest {
    LessonTouchTest() : StrikerTouchTest("Tutorial") {}

    void drag(QPoint from, QPoint to) {
        QTest::mousePress(window.get(), Qt::LeftButton, {}, from);
        frames(3);
        QTest::mouseMove(window.get(), to);
        frames(3);
        QTest::mouseRelease(window.get(), Qt::LeftButton, {}, to);
        frames(30);
    }
};

// The animation that explains the first shot is drawn over the board. It must not catch the player's touches.
TEST_F(LessonTouchTest, ExplanationDoesNotBlockTheFirstShot) {
    frames(200);
    Driver(game).run("press ContinueBtn");
    frames(40);
    QPoint handle(270, 796);
    drag(handle, handle + QPoint(80, 0));
    double place = dragger().striker.position().x;
    EXPECT_GT(place, 0.3);

    auto shot = Driver(game).run("get GameUI_Tutorial")["shot"].get<std::vector<double>>();
    double right = shot[2] - shot[0], up = shot[3] - shot[1], length = std::hypot(right, up);
    drag(at(0, 0), at(-1.4 * right / length, -1.4 * up / length));
    frames(150);
    EXPECT_TRUE(scene->match.isGameOver);
}

} // namespace
