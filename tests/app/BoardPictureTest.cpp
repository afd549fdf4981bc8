#include "app/GameWindow.h"
#include "match/PlayedMatch.h"

#include <QCoreApplication>
#include <QQuickItem>
#include <QtTest/QTest>

#include <gmock/gmock.h>

namespace {

/// Shows a running match in a window of half the design size.
struct BoardPictureTest : testing::Test {
    PlayedMatch table;
    GameWindow window{table.game};

    BoardPictureTest() {
        window.resize(540, 960);
        window.show();
        step(1);
    }
    void step(double seconds = 0) {
        for (int frames = std::max(1, int(seconds * 60)); frames > 0; --frames) {
            table.step();
            window.refresh();
            QCoreApplication::processEvents();
        }
    }
    QPoint pixel(Vec2 spot) {
        constexpr double Unit = 1064 / 6.12 / 2; // pixels for one board unit, if the board has its full width
        return {int(270 + spot.x * Unit), int(490 - spot.z * Unit)};
    }
};

TEST_F(BoardPictureTest, DrawsAWholeMatch) {
    Hand hand(table.match(), [&] { step(); });
    for (int shots = 0; !table.match().isGameOver && shots < 12; ++shots) {
        hand.shoot(hand.easiestShot());
        while (!table.match().isGameOver && !table.shooter().isStrikerRested()) step();
    }
    EXPECT_THAT(window.stage().missingNames, testing::IsEmpty());
    EXPECT_EQ(table.game.failures(), 0);
}

TEST_F(BoardPictureTest, AFingerShoots) {
    auto& shooter = table.shooter();
    QPoint at = pixel(shooter.striker.position());
    QTest::mousePress(&window, Qt::LeftButton, {}, at);
    step();
    EXPECT_TRUE(shooter.isMouseDown());
    QTest::mouseMove(&window, at + QPoint(0, 87)); // one board unit
    step(0.2);
    EXPECT_NEAR(shooter.thrust, BoardSheet::thrust(0.5f), 40);
    QTest::mouseRelease(&window, Qt::LeftButton, {}, at + QPoint(0, 87));
    step();
    EXPECT_FALSE(shooter.isStrikerRested());
}

} // namespace
