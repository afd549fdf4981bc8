#pragma once

#include "platform/App.h"

#include <string>

/// Reminders of the gold room's hours.
struct GoldReminders {
    /// With the place of the opening time in its list behind it.
    static constexpr const char* Gold_ChannelId = "GoldMode";
    /// The home screen has been reached; no reminder is scheduled before.
    bool isStartSetNotification = false;
    /// One for each time that the room still opens today, in place of the earlier ones. With `dateCheck`,
    /// only once a day.
    void SendGoldMode_Notification(bool dateCheck);
    void SendLocalNotificationSendGoldMode(int64_t fireTime, const std::string& channelId);
};

/// Those of the running game.
inline GoldReminders& goldReminders() { return app().the<GoldReminders>(); }
