#include "app/Measure.h"

#include "platform/Screen.h"
#include "shell/SceneManager.h"

#include <QCoreApplication>
#include <QFile>
#include <QMouseEvent>
#include <QQuickWindow>

#include <algorithm>
#include <cstdio>
#include <unistd.h>

namespace {

/// Returns the seconds since this process started, or 0 if the system doesn't provide its start time.
double sinceProcessStart() {
    QFile stat("/proc/self/stat"), uptime("/proc/uptime");
    if (!stat.open(QFile::ReadOnly) || !uptime.open(QFile::ReadOnly)) return 0;
    constexpr int StartTicks = 19; // index of the start time among the fields after the program's name
    auto fields = stat.readAll().split(')').last().trimmed().split(' ');
    double startedAt = fields[StartTicks].toDouble() / double(sysconf(_SC_CLK_TCK));
    return uptime.readAll().split(' ')[0].toDouble() - startedAt;
}

double residentMb() {
    QFile statm("/proc/self/statm");
    if (!statm.open(QFile::ReadOnly)) return 0;
    double residentPages = statm.readAll().split(' ')[1].toDouble();
    return residentPages * double(sysconf(_SC_PAGESIZE)) / 1e6;
}

/// Returns whether the game has started and no loading screen is open.
bool isUsable(App& app) {
    auto& scene = app.scenes().active();
    return !scene.empty() && scene != SceneManager::splashSceneName &&
           std::ranges::none_of(app.screens(), [](auto* screen) { return screen->layer == Layer::Loading; });
}

} // namespace

Measure::Measure(App& app, QQuickWindow& window, int frameCount, bool swipes, bool upwards)
    : app(app), window(window), frameCount(size_t(std::max(1, frameCount))), swipes(swipes),
      upwards(upwards) {
    window.installEventFilter(this);
    connect(&window, &QQuickWindow::frameSwapped, this, [this] { onFrameDrawn(); });
}

// Qt sends an `UpdateRequest` when it begins to draw a frame. `onFrameDrawn` stops the timer.
bool Measure::eventFilter(QObject*, QEvent* event) {
    if (event->type() != QEvent::UpdateRequest || usableAt == 0 || app.realTime() < measureFrom) return false;
    frameTimer.start();
    if (swipes) moveFinger();
    return false;
}

// Moves the simulated finger by one step. Each swipe begins while the pages are still moving from the
// previous swipe.
void Measure::moveFinger() {
    constexpr int Moves = 24, Pause = 12, Steps = Moves + Pause;
    int step = fingerSteps % Steps, swipe = fingerSteps / Steps;
    ++fingerSteps;
    if (step > Moves) return;                   // the pause after a swipe
    double progress = 0.1 + 0.8 * step / Moves; // each swipe covers 80 % of the window
    bool isToRight = swipe % 2;
    QPointF point((isToRight ? progress : 1 - progress) * window.width(), window.height() * 0.4);
    if (upwards) point = {window.width() * 0.5, (1 - progress) * window.height()};
    auto type = step == 0      ? QEvent::MouseButtonPress
                : step < Moves ? QEvent::MouseMove
                               : QEvent::MouseButtonRelease;
    QMouseEvent event(type, point, point, window.mapToGlobal(point),
                      type == QEvent::MouseMove ? Qt::NoButton : Qt::LeftButton,
                      step < Moves ? Qt::LeftButton : Qt::NoButton, Qt::NoModifier);
    if (upwards)
        event.setTimestamp(quint64(app.realTime() * 1000)); // lists compute a fling's speed from the time
    QCoreApplication::sendEvent(&window, &event);
}

// Called after each frame. Stores how long the frame took, and ends the measurement after the last one.
void Measure::onFrameDrawn() {
    if (firstFrameAt == 0) firstFrameAt = sinceProcessStart();
    if (usableAt == 0 && isUsable(app)) {
        usableAt = sinceProcessStart();
        // Swipes begin after the scene's opening animation. Without swipes, measure this animation, too.
        measureFrom = app.realTime() + (swipes ? 1 : 0);
    }
    if (!frameTimer.isValid()) return; // the measurement hasn't begun
    frameTimes.push_back(double(frameTimer.nsecsElapsed()) * 1e-6);
    frameTimer.invalidate();
    if (frameTimes.size() == frameCount) report();
}

void Measure::report() {
    std::ranges::sort(frameTimes);
    auto percentile = [this](double fraction) {
        return frameTimes[size_t(double(frameTimes.size() - 1) * fraction)];
    };
    std::printf(
        "{\"scene\":\"%s\",\"firstPicture\":%.3f,\"usable\":%.3f,\"medianCostMs\":%.2f,\"cost99Ms\":%.2f,"
        "\"worstCostMs\":%.2f,\"residentMb\":%.1f}\n",
        app.scenes().active().c_str(), firstFrameAt, usableAt, percentile(0.5), percentile(0.99),
        percentile(1), residentMb());
    QCoreApplication::quit();
}
