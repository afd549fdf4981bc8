#include "backend/notifications/NotificationPrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, notificationRows,
    (std::string, ScheduledNotifications, "scheduledNotifications", "[]")
    (int, LastNotificationId, "lastNotificationId", 0)
)
// clang-format on
