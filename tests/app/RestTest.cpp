#include "Game.h"
#include "app/GameWindow.h"
#include "app/ScreenRows.h"
#include "progression/trickshots/SuperShotManager.h"

#include <QCoreApplication>

#include <gtest/gtest.h>

#include <algorithm>
#include <optional>

namespace {

/// A screen at rest must look the same, whatever was open before. The tests compare it with the same screen
/// in a new window.
struct RestTest : testing::TestWithParam<const char*> {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    std::optional<GameWindow> window;
    double animationTime = 0;

    RestTest() {
        installGame(game);
        startGame(game, "Game_Local");
        game.tick(0.1, 0);
        openNewWindow();
    }
    void openNewWindow() {
        window.reset(); // only one window at a time can draw a screen
        window.emplace(game, QSize(270, 480));
        window->show();
    }
    void play(double seconds) {
        for (double end = game.screenTime() + seconds; game.screenTime() < end;) {
            game.tick(1 / 15., 0);
            window->refresh();
            QCoreApplication::processEvents();
            QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete); // deletes closed pages
        }
        animationTime = game.screenTime();
    }
    /// The darkest and the brightest colours of each pixel in several frames. A single frame isn't enough,
    /// because some animations never end.
    struct ColourRange {
        QImage darkest, brightest;
    };
    ColourRange readColours() {
        ColourRange colours;
        for (int frame = 0; frame < 100; ++frame) {
            AnimationClock::instance().moveTo(animationTime += 0.07);
            QCoreApplication::processEvents();
            if (frame < 50 || frame % 5) continue; // the first 50 frames let other animations end
            QImage now = window->grabWindow().convertToFormat(QImage::Format_RGB32);
            if (colours.darkest.isNull()) colours = {now, now};
            auto combine = [&](QImage& image, auto&& choose) {
                std::transform(now.constBits(), now.constBits() + now.sizeInBytes(), image.constBits(),
                               image.bits(), choose);
            };
            combine(colours.darkest, [](uchar a, uchar b) { return std::min(a, b); });
            combine(colours.brightest, [](uchar a, uchar b) { return std::max(a, b); });
        }
        return colours;
    }
    /// Counts the clear colour differences between two windows, except those caused by animations.
    static int countDifferences(const ColourRange& one, const ColourRange& other) {
        constexpr int Clear = 28;
        int count = 0;
        for (qsizetype i = 0; i < one.darkest.sizeInBytes(); ++i)
            count += one.darkest.constBits()[i] > other.brightest.constBits()[i] + Clear ||
                     other.darkest.constBits()[i] > one.brightest.constBits()[i] + Clear;
        return count;
    }
};

// The parameter is a screen that moves the board while it is open: the search for an opponent, or a trick
// shot. If a match opens next, its board must be in the usual place.
TEST_P(RestTest, ClosedScreenDoesNotMoveTheBoard) {
    auto openScreen = ScreenRows::all().at(GetParam());
    openScreen();
    play(0.1);
    for (auto* screen : game.screens())
        if (auto* trick = dynamic_cast<SuperShotManager*>(screen))
            trick->boardPlace = SuperShotManager::BoardPlace::Drops; // the board is still dropping
    play(0.1);

    matchByHand() = {.GameType = GameTypeEnum::LOCAL};
    game.scenes().load("Game_Local"); // closes the screen, and opens a match
    play(3);
    auto inUsedWindow = readColours();
    openNewWindow();
    EXPECT_LT(countDifferences(inUsedWindow, readColours()), 100) << "of 270 x 480 pixels";
}

INSTANTIATE_TEST_SUITE_P(After, RestTest, testing::Values("PreGameUI", "SuperShotManager"),
                         [](auto& info) { return std::string(info.param); });

} // namespace
