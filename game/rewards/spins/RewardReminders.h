#pragma once

#include "platform/Reply.h"
#include "shared/prefs/Pref.h"

/// Schedules notifications that tell the player when a reward is available again. The player requests each of
/// these reminders.
///
/// A preference stores the id of each scheduled notification, or 0 if there is none. If the player claims the
/// reward earlier, its reminder is cancelled.
struct RewardReminders {
    // Each function replaces the previous reminder of its kind and shows its time in a toast. `done` is
    // called when the reminder is scheduled.
    static void SendLocalNotificationLuckySpin(Reply<> done);
    static void SendLocalNotificationDailySpin(Reply<> done);
    static void SendLocalNotificationWatchandEarn(Reply<> done);
    /// Schedules a reminder for the next free trick shot, in `timeLeft` milliseconds.
    static void SendLocalNotificationSuperShot(int64_t timeLeft, Reply<> done);

    static void cancel(const Pref<int>& reminder);
};
