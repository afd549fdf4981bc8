#include "app/FramePace.h"
#include "platform/App.h"
#include "shared/prefs/SettingsPrefs.h"

#include <QCoreApplication>

#include <gtest/gtest.h>

namespace {

/// A window that requests the next frame as soon as it has drawn the last one.
struct EagerWindow : QWindow {
    bool event(QEvent* event) override {
        if (event->type() != QEvent::UpdateRequest) return QWindow::event(event);
        ++pictures;
        ask();
        return true;
    }
    void ask() { QCoreApplication::postEvent(this, new QEvent(QEvent::UpdateRequest)); }
    int pictures = 0;
};

// The test checks only that the frames aren't drawn too fast. They may be drawn more slowly, because the
// computer may be busy.
TEST(FramePace, FrameRateStaysWithinThePlayersChoice) {
    App game{{}};
    App::Enter in(game);
    EagerWindow window;
    FramePace pace(window);
    window.ask();
    for (int rate : {60, 30}) {
        Prefs::IsHighPerformanceOn = rate == 60;
        QElapsedTimer clock;
        clock.start();
        for (window.pictures = 0; window.pictures < 8;)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        EXPECT_GE(clock.elapsed(), 6 * 1000 / rate);
    }
}

} // namespace
