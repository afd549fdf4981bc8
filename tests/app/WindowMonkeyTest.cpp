#include "Monkey.h"
#include "app/GameWindow.h"

#include <QCoreApplication>

namespace {

// Screens may open over each other in any order. QML must always find the controls and states that it asks
// for.
TEST(WholeWindow, SurvivesMonkeys) {
    for (uint64_t seed = 0; seed < Monkey::count(2) && !HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        Monkey monkey(seed);
        GameWindow window(monkey.game);
        window.resize(270, 480);
        monkey.driver.onFrame = [&] {
            window.refresh();
            QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        };
        monkey.play(300);
    }
}

} // namespace
