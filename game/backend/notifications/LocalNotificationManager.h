#pragma once

#include "backend/notifications/NotificationCenter.h"

/// Which notifications are wanted: those whose switch is not 0.
struct LocalNotificationConfig {
    int g = 0, b = 0, db = 0;
    int lo = 0; ///< that a league is over
    int le = 0; ///< that it ends soon
    int rt = 0, ls = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {{"g", &Me::g},   {"b", &Me::b},   {"db", &Me::db},
                                              {"lo", &Me::lo}, {"le", &Me::le}, {"rt", &Me::rt},
                                              {"ls", &Me::ls}};
};

/// Reminders that bring the player back at a known time. Times are Unix milliseconds.
class LocalNotificationManager : public Object {
public:
    static constexpr const char* DailySpin_ChannelId = "DailySpin";
    static constexpr const char* LuckySpin_ChannelId = "LuckySpin";
    static constexpr const char* Reward_ChannelId = "Reward";
    static constexpr const char* SuperShot_ChannelId = "SuperShot";
    static constexpr const char* LeaugeOver_ChannelId = "LeaugeOver";
    static constexpr const char* LeaugeEnd_ChannelId = "LeaugeEnd";

    LocalNotificationManager();

    /// Schedules one, in the language of the moment; answers its id.
    int SendLocalNotification(int64_t fireTime, const std::string& channelId, const std::string& titleTerm,
                              const std::string& textTerm);
    /// Takes one back, by its id.
    void Cancel_LocalNotification_By_ChannelId(int id) { center.withdraw(id); }

    /// One at once, and a second one for the same time when the player turns out to have a rank.
    void SendLeaugeOverNotification(int64_t fireTime);
    /// Only once the player's rank is known, which chooses its words.
    void SendLeaugeEndNotification(int64_t fireTime);
    /// For developers: in a minute, and then every 20 seconds. Answers its id.
    int TestLocalNotification();

    /// Who schedules a notification looks at its switch.
    static LocalNotificationConfig localNotif_Config();
    NotificationCenter center{*this};

private:
    /// `then` runs only for an answer that can be used.
    void withRank(std::function<void(int rank)> then);
};
