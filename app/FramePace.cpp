#include "app/FramePace.h"

#include "shared/prefs/SettingsPrefs.h"

#include <QCoreApplication>

#include <algorithm>
#include <cmath>

FramePace::FramePace(QWindow& window) {
    clock.start();
    rest.setSingleShot(true);
    rest.setTimerType(Qt::PreciseTimer);
    connect(&rest, &QTimer::timeout, &window, [&window] {
        QEvent heldBack(QEvent::UpdateRequest);
        QCoreApplication::sendEvent(&window, &heldBack);
    });
    window.installEventFilter(this);
}

// All that moves asks for the next picture by itself, so it is the requests that have to wait.
bool FramePace::eventFilter(QObject*, QEvent* event) {
    if (event->type() != QEvent::UpdateRequest) return false;
    double now = double(clock.nsecsElapsed()) * 1e-6;
    if (now < due) {
        rest.start(int(std::ceil(due - now)));
        return true;
    }
    rest.stop();
    // Counted from when it was due: a picture that comes a little late must not make the next miss the
    // display.
    double period = 1000.0 / (Prefs::IsHighPerformanceOn ? 60 : 30);
    due = std::max(due + period, now + period / 2);
    return false;
}
