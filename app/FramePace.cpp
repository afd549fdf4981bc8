#include "app/FramePace.h"

#include "shared/prefs/SettingsPrefs.h"

#include <QCoreApplication>

#include <algorithm>
#include <cmath>

FramePace::FramePace(QWindow& window) {
    clock.start();
    delayTimer.setSingleShot(true);
    delayTimer.setTimerType(Qt::PreciseTimer);
    connect(&delayTimer, &QTimer::timeout, &window, [&window] {
        QEvent delayedRequest(QEvent::UpdateRequest); // makes the window draw its next frame
        QCoreApplication::sendEvent(&window, &delayedRequest);
    });
    window.installEventFilter(this);
}

// Animations request the next frame by themselves. To limit the frame rate, this filter delays these
// requests.
bool FramePace::eventFilter(QObject*, QEvent* event) {
    if (event->type() != QEvent::UpdateRequest) return false;
    double now = double(clock.nsecsElapsed()) * 1e-6;
    if (now < nextFrameAt) {
        delayTimer.start(int(std::ceil(nextFrameAt - now)));
        return true; // the window doesn't get the request now, but from `delayTimer`
    }
    delayTimer.stop();
    // A slightly late frame must not delay the next one. So count the period from this frame's due time, not
    // from the current time. After a very late frame, leave at least half a period.
    double period = 1000.0 / (Prefs::IsHighPerformanceOn ? 60 : 30);
    nextFrameAt = std::max(nextFrameAt + period, now + period / 2);
    return false;
}
