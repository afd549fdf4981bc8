#include "rewards/spins/RewardReminders.h"

#include "backend/notifications/LocalNotificationManager.h"
#include "rewards/spins/DailySpinManager.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/Toasts.h"
#include "time/Dates.h"

using namespace std::chrono;

namespace {

struct Reminder {
    const Pref<int>& pref;
    const char *channel, *title, *text;
};

constexpr bool WithSeconds = true;

/// Formats a time: with seconds as "06:15:30 PM", or without them as "6:15 PM", and "6 PM" on the hour.
std::string clockText(int64_t instant, bool showsSeconds) {
    auto local = Dates::GetDateTimeFromUnixTimeStampInMilliseconds(instant);
    hh_mm_ss time(floor<std::chrono::seconds>(local - floor<days>(local)));
    int hour = int(make12(time.hours()).count()), minute = int(time.minutes().count());
    const char* amPm = is_pm(time.hours()) ? "PM" : "AM";
    char text[32];
    if (showsSeconds)
        std::snprintf(text, sizeof text, "%02d:%02d:%02d %s", hour, minute, int(time.seconds().count()),
                      amPm);
    else if (minute)
        std::snprintf(text, sizeof text, "%d:%02d %s", hour, minute, amPm);
    else
        std::snprintf(text, sizeof text, "%d %s", hour, amPm);
    return text;
}

/// Returns when to remind the player: tomorrow at 18:00, or later if the reward isn't available by then.
/// `availableAt` is in server time, the result in device time.
int64_t tomorrowEvening(int64_t availableAt) {
    auto now = Dates::getLocalTime();
    auto evening = floor<days>(now) + days(1) + 18h;
    return app().utc() + std::max(duration_cast<std::chrono::milliseconds>(evening - now).count(),
                                  availableAt - serverNow());
}

/// Replaces the last reminder of this kind, and tells the player when the new one will appear.
void schedule(const Reminder& reminder, int64_t fireTime, const char* message, const std::string& time,
              const Reply<>& done) {
    auto* notifications = find<LocalNotificationManager>();
    if (!notifications) return;
    constexpr double ReadingTime = 4;
    RewardReminders::cancel(reminder.pref);
    // The preference stores the notification's id, so that the reminder can be cancelled.
    reminder.pref =
        notifications->SendLocalNotification(fireTime, reminder.channel, reminder.title, reminder.text);
    done();
    if (auto* toasts = find<Toasts>()) toasts->ShowToast(message, {{"X_Time", time}}, ReadingTime);
}

/// Schedules a reminder for the moment when the reward becomes available.
void scheduleIn(int64_t timeLeft, const Reminder& reminder, const Reply<>& done) {
    auto fireTime = app().utc() + timeLeft;
    schedule(reminder, fireTime,
             std::chrono::milliseconds(timeLeft) >= 24h ? "notify_remider_tomorrow" : "notify_remider_today",
             clockText(fireTime, WithSeconds), done);
}

/// Schedules a reminder for tomorrow. `availableAt` is the member with the time from which the reward is
/// available.
void scheduleForTomorrow(const Reminder& reminder, int64_t DailyBonusPojo::*availableAt,
                         const Reply<>& done) {
    auto& status = dailySpins().dailyBonusStatus;
    auto fireTime = tomorrowEvening(status ? (*status).*availableAt : 0);
    schedule(reminder, fireTime, "notify_remider_tomorrow", clockText(fireTime, !WithSeconds), done);
}

} // namespace

void RewardReminders::SendLocalNotificationLuckySpin(Reply<> done) {
    scheduleIn(dailySpins().RemainingTime_ForLuckySpin(),
               {Prefs::IsLuckyNotifyMe, LocalNotificationManager::LuckySpin_ChannelId, "lucky_spin",
                "Now_Lucky_spin_is_available"},
               done);
}

void RewardReminders::SendLocalNotificationDailySpin(Reply<> done) {
    scheduleForTomorrow({Prefs::IsDailyNotifyMe, LocalNotificationManager::DailySpin_ChannelId, "DAILY_SPIN",
                         "Now_Daily_spin_is_available"},
                        &DailyBonusPojo::dailyEnds, done);
}

void RewardReminders::SendLocalNotificationWatchandEarn(Reply<> done) {
    scheduleForTomorrow({Prefs::IsRewardNotifyMe, LocalNotificationManager::Reward_ChannelId, "Watch_n_Earn",
                         "Now_WATCH_EARN_Reward_is_available"},
                        &DailyBonusPojo::timelineEnds, done);
}

void RewardReminders::SendLocalNotificationSuperShot(int64_t timeLeft, Reply<> done) {
    scheduleIn(timeLeft,
               {Prefs::IsSuperShotNotifyMe, LocalNotificationManager::SuperShot_ChannelId, "super_shot",
                "Now_SuperShot_Is_Available"},
               done);
}

void RewardReminders::cancel(const Pref<int>& reminder) {
    if (auto* notifications = find<LocalNotificationManager>(); notifications && reminder > 0)
        notifications->Cancel_LocalNotification_By_ChannelId(reminder);
    reminder = 0;
}
