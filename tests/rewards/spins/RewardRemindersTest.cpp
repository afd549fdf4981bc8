#include "rewards/spins/RewardReminders.h"
#include "backend/notifications/LocalNotificationManager.h"
#include "home/HomeWorld.h"
#include "rewards/spins/DailySpinManager.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/Toasts.h"
#include "time/Spans.h"

namespace {

using Span::Minute, Span::Hour;

struct RewardRemindersTest : World {
    /// Records the last message to the player: its text key, and the time that it announces.
    struct LastToast : Object, Toasts {
        LastToast() { replaceService<Toasts>(*this); }
        void ShowToast(const std::string& term, Text::Parameters parameters, double) override {
            text = term + " " + parameters.back().second;
        }
        std::string text;
    };

    Game& game = guest();
    Game::In in{game};
    LastToast& toast = app().make<LastToast>();

    /// Returns the scheduled notifications. Leaves out those for the gifts of the player's first seven days.
    static std::vector<Notification> scheduledReminders() {
        auto all = find<LocalNotificationManager>()->center.scheduled();
        std::erase_if(all, [](auto& reminder) { return reminder.channel.starts_with("Seven Days"); });
        return all;
    }
    /// Moves the clock to this time (UTC) of the next day. The server's day begins at midnight UTC.
    void goToNextDayAt(int64_t timeOfDay) {
        utc += 24 * Hour - utc % (24 * Hour) + timeOfDay;
        wait(1);
    }
};

// The reminder appears on the next day at 6 PM of the device's time zone, or later if the reward isn't
// available by then.
TEST_F(RewardRemindersTest, DailyRemindersComeInTheEveningAfterTheNewReward) {
    const struct {
        int64_t timeInUtc;
        int hoursFromUtc; ///< the device's time zone
        const char* toast;
        int64_t timeUntilReminder;
    } cases[] = {
        {.timeInUtc = 10 * Hour,
         .hoursFromUtc = 0,
         .toast = "notify_remider_tomorrow 6 PM",
         .timeUntilReminder = (24 - 10 + 18) * Hour},
        {.timeInUtc = 23 * Hour + 59 * Minute,
         .hoursFromUtc = 0,
         .toast = "notify_remider_tomorrow 6 PM",
         .timeUntilReminder = 18 * Hour + Minute},
        // At five hours behind UTC, the server's day begins at 7 PM. It is now 7:30 PM there.
        {.timeInUtc = 30 * Minute,
         .hoursFromUtc = -5,
         .toast = "notify_remider_tomorrow 7 PM",
         .timeUntilReminder = 23 * Hour + 30 * Minute},
    };
    for (auto& c : cases) {
        goToNextDayAt(c.timeInUtc);
        app().device().utcOffsetNow = c.hoursFromUtc * 3600;
        RewardReminders::SendLocalNotificationWatchandEarn({});
        ASSERT_EQ(scheduledReminders().size(), 1u) << "the new reminder replaces the old one";
        auto reminder = scheduledReminders()[0];
        EXPECT_EQ(toast.text, c.toast);
        EXPECT_NEAR(double(reminder.fireTime - utc), double(c.timeUntilReminder), 2000) << c.toast;
        EXPECT_EQ(reminder.id, Prefs::IsRewardNotifyMe) << "the stored id is needed to cancel the reminder";
    }
}

TEST_F(RewardRemindersTest, ClaimedRewardCancelsItsReminder) {
    goToNextDayAt(20 * Hour);
    dailySpins().claimLuckyBoxBonus(/*forVideo=*/false, {});
    wait(1);
    RewardReminders::SendLocalNotificationLuckySpin({});
    EXPECT_TRUE(toast.text.starts_with("notify_remider_today 12:00:0"))
        << "the next free spin follows after 4 hours, at midnight; " << toast.text;
    RewardReminders::SendLocalNotificationDailySpin({});
    EXPECT_EQ(scheduledReminders().size(), 2u) << "one for the lucky spin, and one for the daily spin";

    dailySpins().claimDailyWheelBonus({});
    wait(1);
    EXPECT_EQ(scheduledReminders().size(), 1u);
    EXPECT_EQ(Prefs::IsDailyNotifyMe, 0) << "the daily spin has no reminder any more";

    utc = scheduledReminders()[0].fireTime;
    wait(10); // notifications appear one after the other
    EXPECT_TRUE(dailySpins().IsLuckySpinAvailable());
    EXPECT_EQ(Prefs::IsLuckyNotifyMe, 0) << "the reminder has been shown";
}

} // namespace
