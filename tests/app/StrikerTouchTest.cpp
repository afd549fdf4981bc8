#include "Game.h"
#include "app/GameWindow.h"
#include "match/MatchScene.h"
#include "match/StrikerDragger.h"
#include "platform/Scenes.h"
#include "shared/UserPrefs.h"

#include <QGuiApplication>
#include <QQuickItem>
#include <QtTest/QTest>

#include <gtest/gtest.h>

namespace {

/// A match in a window of a phone's shape.
struct StrikerTouchTest : testing::Test {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    std::unique_ptr<GameWindow> window;
    MatchScene* scene = nullptr;
    QPointingDevice* screen = QTest::createTouchDevice();

    StrikerTouchTest() {
        installGame(game);
        userPrefs().GameType = GameTypeEnum::LOCAL;
        startGame(game, "Game_Local");
        game.tick(0.02, 0);
        scene = dynamic_cast<MatchScene*>(game.scenes().root()->children()[0]);
        window = std::make_unique<GameWindow>(game);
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
    StrikerDragger& dragger() { return *scene->match.dragger(0); }
    /// The picture of the striker.
    QQuickItem* picture(QQuickItem* in) {
        auto* node = NodeObject::of(dragger().striker, window->stage());
        if (in->property("arrowTip").isValid() && in->property("node").value<NodeObject*>() == node)
            return in;
        for (auto* child : in->childItems())
            if (auto* found = picture(child)) return found;
        return nullptr;
    }
    /// A place seen from the striker, in board units.
    QPoint at(double right, double up) {
        auto* item = picture(window->rootObject());
        double unit = item->property("unit").toDouble();
        return item->mapToScene({right * unit, -up * unit}).toPoint();
    }
};

TEST_F(StrikerTouchTest, FingerAndMouseShootAlike) {
    QPoint from = at(0.3, -0.2), to = at(0.3, -1.2);
    auto finger = [&](auto&& act) {
        act(QTest::touchEvent(window.get(), screen));
        frames(3);
    };
    for (bool mouse : {false, true}) {
        SCOPED_TRACE(mouse ? "mouse" : "finger");
        if (mouse) {
            QTest::mousePress(window.get(), Qt::LeftButton, {}, from);
            frames(3);
            QTest::mouseMove(window.get(), to);
            frames(3);
        } else {
            finger([&](auto&& touch) { touch.press(0, from); });
            finger([&](auto&& touch) { touch.move(0, to); });
            // Another one that comes down beside it changes nothing.
            finger([&](auto&& touch) { touch.stationary(0).press(1, at(1, 1)); });
            finger([&](auto&& touch) { touch.stationary(0).move(1, at(2, 2)); });
        }
        EXPECT_TRUE(dragger().striker.loaded);
        EXPECT_NEAR(dragger().striker.power, 2.9 / 1.5, 0.02);
        EXPECT_NEAR(dragger().striker.yaw, 0, 0.5);
        if (mouse) {
            QTest::mouseRelease(window.get(), Qt::LeftButton, {}, to);
        } else {
            finger([&](auto&& touch) { touch.stationary(0).release(1, at(2, 2)); });
            finger([&](auto&& touch) { touch.release(0, to); });
        }
        frames(3);
        EXPECT_FALSE(dragger().isStrikerRested());

        // The next one starts from the beginning.
        while (!dragger().isStrikerRested()) frames(1);
        scene->match.startTurn(0);
        frames(40);
    }
}

} // namespace
