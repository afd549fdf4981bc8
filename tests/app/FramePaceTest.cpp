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
        ++drawnFrames;
        requestFrame();
        return true;
    }
    void requestFrame() { QCoreApplication::postEvent(this, new QEvent(QEvent::UpdateRequest)); }
    int drawnFrames = 0;
};

// The test checks only that the frames aren't drawn too fast. They may be drawn more slowly, because the
// computer may be busy.
TEST(FramePace, FrameRateStaysWithinThePlayersChoice) {
    App game{{}};
    App::Enter in(game);
    EagerWindow window;
    FramePace limiter(window);
    window.requestFrame();
    for (int framesPerSecond : {60, 30}) {
        Prefs::IsHighPerformanceOn = framesPerSecond == 60;
        QElapsedTimer clock;
        clock.start();
        for (window.drawnFrames = 0; window.drawnFrames < 8;)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        // There are seven intervals between eight frames. One may be shorter, if the frame before it was
        // late.
        EXPECT_GE(clock.elapsed(), 6 * 1000 / framesPerSecond);
    }
}

} // namespace
