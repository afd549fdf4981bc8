#include "Monkey.h"
#include "app/GameWindow.h"

#include <QCoreApplication>

namespace {

// Presses random buttons for 300 seconds of game time, and draws each frame. Screens may open over each other
// in any order. QML must always find the controls and states that it asks for.
TEST(WholeWindow, SurvivesMonkeys) {
    constexpr int UsualRuns = 2; // the environment variable `MONKEYS` can set another number
    for (uint64_t seed = 0; seed < Monkey::count(UsualRuns) && !HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        Monkey monkey(seed);
        GameWindow window(monkey.game);
        window.resize(270, 480);
        monkey.driver.onFrame = [&] {
            window.refresh();
            // Deletes the QML items of closed screens. Qt itself would do this only in a running event loop.
            QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        };
        monkey.play(300);
    }
}

} // namespace
