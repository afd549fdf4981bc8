#include "app/DesktopNotifier.h"

#include <QDateTime>
#include <QProcess>
#include <QStandardPaths>

DesktopNotifier::DesktopNotifier(Object& parent) : Object(parent) {
    provide<Notifier>(*this);
    timer.setSingleShot(true);
    timer.callOnTimeout([this] { checkAlarm(); });
}

bool DesktopNotifier::notify(const std::string& title, const std::string& text) {
    auto program = QStandardPaths::findExecutable("notify-send");
    // Desktops interpret the notification's text as markup, but not its title. So escape only the text.
    return !program.isEmpty() &&
           QProcess::startDetached(program, {"--app-name=Carrom", "--", QString::fromStdString(title),
                                             QString::fromStdString(text).toHtmlEscaped()});
}

void DesktopNotifier::wakeAt(int64_t utc, std::function<void(int64_t)> ring) {
    alarmTime = utc;
    onAlarm = std::move(ring);
    timer.start(0); // calls `checkAlarm`, which then waits until `alarmTime`
}

// Calls the function that was passed to `wakeAt` if its time has come.
void DesktopNotifier::checkAlarm() {
    // The timer is late if the system was asleep or its clock was changed. So check the time at least every
    // 30 seconds.
    constexpr int64_t LongestWait = 30'000;
    int64_t now = QDateTime::currentMSecsSinceEpoch();
    if (now < alarmTime) return timer.start(int(std::min(alarmTime - now, LongestWait)));
    App::Enter in(app());
    auto ring = std::exchange(onAlarm, nullptr); // cleared first, because `ring` may set the next alarm
    ring(now);
}
