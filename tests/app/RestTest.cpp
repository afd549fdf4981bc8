#include "Game.h"
#include "app/GameWindow.h"
#include "app/ScreenRows.h"
#include "progression/trickshots/SuperShotManager.h"

#include <QCoreApplication>

#include <gtest/gtest.h>

#include <algorithm>
#include <optional>

namespace {

/// A screen at rest looks the same whatever way led there: as in a window that is opened on it anew.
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
        window.reset(); // a screen is drawn by one window at a time
        window.emplace(game, QSize(270, 480));
        window->show();
    }
    void play(double seconds) {
        for (double end = game.screenTime() + seconds; game.screenTime() < end;) {
            game.tick(1 / 15., 0);
            window->refresh();
            QCoreApplication::processEvents();
            QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete); // pages that have gone
        }
        clock = game.screenTime();
    }
    /// How dark and how bright each spot becomes: some things never rest. The game stands still meanwhile.
    struct Sight {
        QImage darkest, brightest;
    };
    Sight sight() {
        Sight seen;
        for (int frame = 0; frame < 100; ++frame) {
            AnimationClock::instance().moveTo(clock += 0.07);
            QCoreApplication::processEvents();
            if (frame < 50 || frame % 5) continue; // what comes has arrived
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
    /// So much of two windows is never the same.
    static int apart(const Sight& one, const Sight& other) {
        constexpr int Clear = 28;
        int count = 0;
        for (qsizetype i = 0; i < one.darkest.sizeInBytes(); ++i)
            count += one.darkest.constBits()[i] > other.brightest.constBits()[i] + Clear ||
                     other.darkest.constBits()[i] > one.brightest.constBits()[i] + Clear;
        return count;
    }
};

TEST_P(RestTest, APageThatWasLeftMovesNoBoard) {
    ScreenRows::all().at(GetParam())();
    play(0.1);
    for (auto* screen : game.screens())
        if (auto* trick = dynamic_cast<SuperShotManager*>(screen))
            trick->boardPlace = SuperShotManager::BoardPlace::Drops; // and is left before it lies there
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
