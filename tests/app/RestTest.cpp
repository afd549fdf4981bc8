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
    double clock = 0;

    RestTest() {
        installGame(game);
        startGame(game, "Game_Local");
        game.tick(0.1, 0);
        open();
    }
    void open() {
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
        clock = game.screenTime();
    }
    /// The darkest and the brightest colours of each pixel in several frames. A single frame isn't enough,
    /// because some animations never end.
    struct Sight {
        QImage darkest, brightest;
    };
    Sight sight() {
        Sight seen;
        for (int frame = 0; frame < 100; ++frame) {
            AnimationClock::instance().moveTo(clock += 0.07);
            QCoreApplication::processEvents();
            if (frame < 50 || frame % 5) continue; // the first 50 frames let other animations end
            QImage now = window->grabWindow().convertToFormat(QImage::Format_RGB32);
            if (seen.darkest.isNull()) seen = {now, now};
            auto blend = [&](QImage& with, auto&& choose) {
                std::transform(now.constBits(), now.constBits() + now.sizeInBytes(), with.constBits(),
                               with.bits(), choose);
            };
            blend(seen.darkest, [](uchar a, uchar b) { return std::min(a, b); });
            blend(seen.brightest, [](uchar a, uchar b) { return std::max(a, b); });
        }
        return seen;
    }
    /// Counts the clear colour differences between two windows, except those caused by animations.
    static int apart(const Sight& one, const Sight& other) {
        constexpr int Clear = 28;
        int count = 0;
        for (qsizetype i = 0; i < one.darkest.sizeInBytes(); ++i)
            count += one.darkest.constBits()[i] > other.brightest.constBits()[i] + Clear ||
                     other.darkest.constBits()[i] > one.brightest.constBits()[i] + Clear;
        return count;
    }
};

TEST_P(RestTest, ClosedScreenDoesNotMoveTheBoard) {
    ScreenRows::all().at(GetParam())();
    play(0.1);
    for (auto* screen : game.screens())
        if (auto* trick = dynamic_cast<SuperShotManager*>(screen))
            trick->boardPlace = SuperShotManager::BoardPlace::Drops; // the board is still dropping
    play(0.1);
    matchByHand() = {.GameType = GameTypeEnum::LOCAL};
    game.scenes().load("Game_Local");
    play(3);
    auto lived = sight();
    open();
    EXPECT_LT(apart(lived, sight()), 100);
}

INSTANTIATE_TEST_SUITE_P(After, RestTest, testing::Values("PreGameUI", "SuperShotManager"),
                         [](auto& info) { return std::string(info.param); });

} // namespace
