#include "rewards/spins/RewardReminders.h"
#include "backend/notifications/LocalNotificationManager.h"
#include "home/HomeWorld.h"
#include "rewards/spins/DailySpinManager.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/Toasts.h"
#include "time/Spans.h"

namespace {

using Span::Minute, Span::Hour;

struct Reminders : World {
    struct Notes : Object, Toasts {
        Notes() { standIn<Toasts>(*this); }
        void ShowToast(const std::string& term, Text::Parameters parameters, double) override {
            last = term + " " + parameters.back().second;
        }
        std::string last;
    };

    Game& game = guest();
    Game::In in{game};
    Notes& notes = app().make<Notes>();

    /// Returns the scheduled notifications. Leaves out those for the gifts of the player's first seven days.
    static std::vector<Notification> scheduled() {
        auto all = find<LocalNotificationManager>()->center.scheduled();
        std::erase_if(all, [](auto& one) { return one.channel.starts_with("Seven Days"); });
        return all;
    }
    /// Moves the clock to the next day, `ofDay` milliseconds after the server's midnight.
    void setClock(int64_t ofDay) {
        utc += 24 * Hour - utc % (24 * Hour) + ofDay;
        wait(1);
    }
};

TEST_F(Reminders, DailyRemindersComeInTheEveningAfterTheNewReward) {
    const struct {
        int64_t ofDay;
        int zone; ///< the device's time zone: hours from UTC
        const char* said;
        int64_t after;
    } cases[] = {
        {10 * Hour, 0, "notify_remider_tomorrow 6 PM", 32 * Hour},
        {23 * Hour + 59 * Minute, 0, "notify_remider_tomorrow 6 PM", 18 * Hour + Minute},
        // At five hours behind UTC, the server's day begins at 7 PM.
        {30 * Minute, -5, "notify_remider_tomorrow 7 PM", 23 * Hour + 30 * Minute},
    };
    for (auto& c : cases) {
        setClock(c.ofDay);
        app().device().utcOffsetNow = c.zone * 3600;
        RewardReminders::SendLocalNotificationWatchandEarn({});
        ASSERT_EQ(scheduled().size(), 1u) << "the new reminder replaces the old one";
        EXPECT_EQ(notes.last, c.said);
        EXPECT_NEAR(double(scheduled()[0].fireTime - utc), double(c.after), 2000) << c.said;
        EXPECT_EQ(scheduled()[0].id, Prefs::IsRewardNotifyMe);
    }
}

TEST_F(Reminders, ClaimedRewardCancelsItsReminder) {
    setClock(20 * Hour);
    dailySpins().claimLuckyBoxBonus(false, {});
    wait(1);
    RewardReminders::SendLocalNotificationLuckySpin({});
    EXPECT_TRUE(notes.last.starts_with("notify_remider_today 12:00:0")) << notes.last;
    RewardReminders::SendLocalNotificationDailySpin({});
    EXPECT_EQ(scheduled().size(), 2u);
    dailySpins().claimDailyWheelBonus({});
    wait(1);
    EXPECT_EQ(scheduled().size(), 1u);
    EXPECT_EQ(Prefs::IsDailyNotifyMe, 0);

    utc = scheduled()[0].fireTime;
    wait(10); // notifications appear one after the other
    EXPECT_TRUE(dailySpins().IsLuckySpinAvailable());
    EXPECT_EQ(Prefs::IsLuckyNotifyMe, 0) << "the reminder has been shown";
}

} // namespace
