#include "backend/notifications/NotificationCenter.h"

#include "backend/notifications/NotificationPrefs.h"
#include "backend/notifications/NotificationToast.h"
#include "match/GameManager.h"
#include "platform/Device.h"
#include "platform/PreferenceStore.h"

NotificationCenter::NotificationCenter(Object& parent) : Object(parent) {
    auto stored = readRecordText<std::vector<Notification>>(Prefs::ScheduledNotifications.get());
    if (stored)
        for (auto& notification : *stored) insert(notification);
    else
        logLine("stored notifications refused: " + stored.problem);
}

int NotificationCenter::schedule(Notification notification) {
    int id = Prefs::LastNotificationId + 1;
    Prefs::LastNotificationId = id;
    notification.id = id;
    insert(std::move(notification));
    store();
    if (isInBackground) setAlarm(app().utc()); // otherwise `frame` shows the notification when it is due
    return id;
}

void NotificationCenter::cancelNotification(int id) {
    auto erasedCount =
        std::erase_if(notifications, [id](auto& notification) { return notification.id == id; });
    if (erasedCount > 0) store();
}

void NotificationCenter::insert(Notification notification) {
    auto position =
        std::ranges::upper_bound(notifications, notification.fireTime, {}, &Notification::fireTime);
    notifications.insert(position, std::move(notification));
}

void NotificationCenter::store() { Prefs::ScheduledNotifications = recordText(notifications); }

void NotificationCenter::frame() {
    if (hasFocus && !isInBackground) isNotifierBlocked = false;
    deliver(app().utc());
}

/// Shows the notifications that are due, and schedules the next repetition of those that repeat.
void NotificationCenter::deliver(int64_t now) {
    while (!notifications.empty() && notifications.front().fireTime <= now) {
        auto due = notifications.front();
        bool isMissed = due.fireTime < now - MaxDelayMs; // its event might be over
        bool isDone = isMissed || show(due);
        if (!isDone) return; // the next call tries again
        notifications.erase(notifications.begin());
        if (!isMissed && due.repeatSeconds > 0) {
            due.fireTime = now + int64_t(due.repeatSeconds) * 1000;
            insert(due);
        }
        store();
        onDelivered(due);
    }
}

/// Shows a notification. Returns false if that isn't possible now.
bool NotificationCenter::show(const Notification& notification) {
    if (hasFocus && !isInBackground) {
        auto* match = find<GameManager>();
        if (toast || (match && match->isGameOver)) return false; // the toast would cover the match's result
        toast = &make<NotificationToast>(notification.title, notification.text);
        return true;
    }
    if (isNotifierBlocked) return false;
    auto* notifier = find<Notifier>();
    bool isShown = notifier && notifier->notify(notification.title, notification.text);
    isNotifierBlocked = !isShown; // until the player returns to the app
    return isShown;
}

void NotificationCenter::paused(bool on) {
    isInBackground = on;
    if (on) setAlarm(app().utc());
}

// Asks the `Notifier` to wake the app for the next notification, because an app in the background gets no
// frames.
void NotificationCenter::setAlarm(int64_t now) {
    auto* notifier = find<Notifier>();
    if (!notifier || notifications.empty() || isNotifierBlocked) return;
    notifier->wakeAt(std::max(now, notifications.front().fireTime), [me = Ref(this)](int64_t utc) {
        if (!me || !me->isInBackground) return;
        me->deliver(utc);
        // Writes to disk now. The system may end the app before its next frame, and the notification must not
        // be shown again.
        me->app().preferences().flush();
        me->setAlarm(utc);
    });
}
