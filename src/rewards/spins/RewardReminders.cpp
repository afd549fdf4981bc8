/*
 * Cancels a scheduled reminder by its stored id and sets the id to 0, which stands for none.
 */
#include "rewards/spins/RewardReminders.h"

#include "backend/notifications/LocalNotificationManager.h"

void RewardReminders::cancel(const Pref<int>& reminder) {
    if (auto* notifications = find<LocalNotificationManager>(); notifications && reminder > 0)
        notifications->Cancel_LocalNotification_By_ChannelId(reminder);
    reminder = 0;
}
