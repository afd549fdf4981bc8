#include "backend/notifications/LocalNotificationManager.h"
#include "backend/notifications/NotificationPrefs.h"
#include "shared/prefs/PrefsTables.h"

void installNotifications(App& app) {
    prefsTables().add(Prefs::notificationRows);
    app.make<LocalNotificationManager>();
}
