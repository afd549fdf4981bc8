#pragma once

#include "platform/Device.h"

#include <QTimer>

/// Shows notifications with the desktop's program `notify-send`. Works only while the game is running.
class DesktopNotifier : public Object, public Notifier {
public:
    explicit DesktopNotifier(Object& parent);

    bool notify(const std::string& title, const std::string& text) override;
    void wakeAt(int64_t utc, std::function<void(int64_t)> ring) override;

private:
    void checkAlarm();

    QTimer timer;
    int64_t alarmTime = 0;
    std::function<void(int64_t)> onAlarm;
};
