#pragma once

#include "platform/Reply.h"
#include "shared/prefs/Pref.h"

/// Reminders that the player asks for, of a reward that comes again. Each keeps the id of its notification in
/// a preference, which is 0 while none waits; what is claimed before cancels it.
struct RewardReminders {
    // Each takes the place of the one before, says in a toast when it will come, and answers when it waits.
    static void SendLocalNotificationLuckySpin(Reply<> done);
    static void SendLocalNotificationDailySpin(Reply<> done);
    static void SendLocalNotificationWatchandEarn(Reply<> done);
    /// `left`: until there is a free one, in milliseconds.
    static void SendLocalNotificationSuperShot(int64_t left, Reply<> done);

    static void cancel(const Pref<int>& reminder);
};
