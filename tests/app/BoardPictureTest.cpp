#include "app/GameWindow.h"
#include "match/PlayedMatch.h"

#include <QCoreApplication>
#include <QQuickItem>
#include <QtTest/QTest>

#include <gmock/gmock.h>

namespace {

/// Shows a running match in a window of half the design size.
struct BoardPictureTest : testing::Test {
    static constexpr double PixelsPerUnit = 1064 / 6.12 / 2; ///< if the board has its full width

    PlayedMatch played;
    GameWindow window{played.game};

    BoardPictureTest() {
        window.resize(540, 960);
        window.show();
        wait(1);
    }
    void nextFrame() {
        played.step();
        window.refresh();
        QCoreApplication::processEvents();
    }
    void wait(double seconds) {
        for (int frames = int(seconds * 60); frames > 0; --frames) nextFrame();
    }
    /// Converts a position on the board to pixels of the window.
    static QPoint toPixels(Vec2 position) {
        constexpr QPoint MiddleOfTheBoard(270, 490);
        return MiddleOfTheBoard + QPoint(int(position.x * PixelsPerUnit), int(-position.z * PixelsPerUnit));
    }
};

TEST_F(BoardPictureTest, DrawsAWholeMatch) {
    auto& match = played.match();
    Hand hand(match, [&] { nextFrame(); }); // plays with a simulated finger
    for (int shots = 0; !match.isGameOver && shots < 12; ++shots) {
        hand.shoot(hand.easiestShot());
        while (!match.isGameOver && !played.shooter().isStrikerRested()) nextFrame();
    }
    EXPECT_THAT(window.stage().missingNames, testing::IsEmpty()) << "QML needs them, but the game lacks them";
    EXPECT_EQ(played.game.failures(), 0);
}

// The player pulls the striker back like a catapult, and releases it.
TEST_F(BoardPictureTest, AFingerShoots) {
    auto& shooter = played.shooter();
    const QPoint striker = toPixels(shooter.striker.position());
    const QPoint pulledBack = striker + QPoint(0, qRound(PixelsPerUnit)); // by one board unit
    QTest::mousePress(&window, Qt::LeftButton, {}, striker);
    nextFrame();
    EXPECT_TRUE(shooter.isMouseDown());
    QTest::mouseMove(&window, pulledBack);
    wait(0.2);
    EXPECT_NEAR(shooter.thrust, BoardSheet::thrust(0.5f), 40)
        << "the striker moves half as far as the finger";
    QTest::mouseRelease(&window, Qt::LeftButton, {}, pulledBack);
    nextFrame();
    EXPECT_FALSE(shooter.isStrikerRested()) << "the striker moves";
}

} // namespace
