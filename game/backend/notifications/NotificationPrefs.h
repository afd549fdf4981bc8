#pragma once

#include "shared/prefs/PrefsRow.h"

// Notifications that wait for their time.
// clang-format off
PREF_TABLE(Prefs, notificationRows,
    (std::string, ScheduledNotifications, "scheduledNotifications", "[]") // a list of Notification
    (int, LastNotificationId, "lastNotificationId", 0)
)
// clang-format on
