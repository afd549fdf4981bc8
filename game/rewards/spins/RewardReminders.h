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
    /// `ready`: when there is a free one, by the server's clock.
    static void SendLocalNotificationSuperShot(int64_t ready, Reply<> done);

    static void cancel(const Pref<int>& reminder);
};
