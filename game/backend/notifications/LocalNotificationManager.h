#pragma once

#include "backend/notifications/NotificationCenter.h"

/// Settings for the kinds of notifications. A kind is scheduled only if its value isn't 0.
struct LocalNotificationConfig {
    int g = 0, b = 0, db = 0;
    int leagueOver = 0;   ///< a league has ended
    int leagueEnding = 0; ///< a league ends soon
    int rt = 0, ls = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"g", &Me::g},   {"b", &Me::b},  {"db", &Me::db}, {"lo", &Me::leagueOver}, {"le", &Me::leagueEnding},
        {"rt", &Me::rt}, {"ls", &Me::ls}};
};

/// Schedules notifications that remind the player of an event, such as the end of a league. Times are Unix
/// milliseconds.
class LocalNotificationManager : public Object {
public:
    static constexpr const char* DailySpin_ChannelId = "DailySpin";
    static constexpr const char* LuckySpin_ChannelId = "LuckySpin";
    static constexpr const char* Reward_ChannelId = "Reward";
    static constexpr const char* SuperShot_ChannelId = "SuperShot";
    static constexpr const char* LeaugeOver_ChannelId = "LeaugeOver";
    static constexpr const char* LeaugeEnd_ChannelId = "LeaugeEnd";

    LocalNotificationManager();

    /// Schedules a notification in the current language. Returns its id.
    int SendLocalNotification(int64_t fireTime, const std::string& channelId, const std::string& titleTerm,
                              const std::string& textTerm);
    /// Cancels a scheduled notification by its id.
    void Cancel_LocalNotification_By_ChannelId(int id) { center.cancelNotification(id); }

    /// Schedules the notification that a league has ended. Players with a rank get a second notification
    /// about their result.
    void SendLeaugeOverNotification(int64_t fireTime);
    /// Schedules the notification that a league ends soon. Waits for the player's rank, because the text
    /// depends on it.
    void SendLeaugeEndNotification(int64_t fireTime);
    /// Schedules a test notification for developers: in a minute, and then every 20 seconds. Returns its id.
    int TestLocalNotification();

    /// Returns which kinds of notifications are switched on. Callers must check this before they schedule a
    /// notification.
    static LocalNotificationConfig localNotif_Config();
    NotificationCenter center{*this};

private:
    /// Requests the player's rank in the league. `onRank` runs only if a valid answer arrives.
    void withRank(std::function<void(int rank)> onRank);
};
