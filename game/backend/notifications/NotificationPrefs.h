#pragma once

#include "shared/prefs/Pref.h"

// Preferences for scheduled notifications.
namespace Prefs {

extern const Pref<std::string> ScheduledNotifications; // a list of Notification
extern const Pref<int> LastNotificationId;

extern const PrefTable notificationRows;

} // namespace Prefs
