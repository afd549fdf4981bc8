#pragma once

#include "platform/App.h"

#include <string>

/// Reminds the player when the gold room opens. Matches for a high bet can be played there, but only at some
/// hours of the day.
struct GoldReminders {
    /// The beginning of each reminder's channel id. A number follows, as in "GoldMode0".
    static constexpr const char* Gold_ChannelId = "GoldMode";
    /// True once the home screen has been opened. No reminder is scheduled before that.
    bool isStartSetNotification = false;
    /// Schedules a reminder for each time that the gold room still opens today, and cancels the earlier
    /// reminders. With `oncePerDay`, this happens only once a day.
    void SendGoldMode_Notification(bool oncePerDay);
    void SendLocalNotificationSendGoldMode(int64_t fireTime, const std::string& channelId);
};

inline GoldReminders& goldReminders() { return app().singleton<GoldReminders>(); }
