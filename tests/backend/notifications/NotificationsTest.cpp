#include "ReplaceService.h"
#include "backend/notifications/GoldReminders.h"
#include "backend/notifications/LocalNotificationManager.h"
#include "backend/notifications/NotificationPrefs.h"
#include "backend/notifications/NotificationToast.h"
#include "drive/MatchByHand.h"
#include "match/GameManager.h"
#include "platform/Device.h"
#include "platform/PreferenceStore.h"
#include "platform/Scenes.h"
#include "server/World.h"
#include "shared/prefs/PrefsRow.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/services/League.h"
#include "time/Spans.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using Span::Second, Span::Minute, Span::Hour;

/// A fake desktop that can show notifications, and can wake the app while it is paused.
struct FakeDesktop : Object, Notifier {
    FakeDesktop() { provide<Notifier>(*this); }
    bool notify(const std::string& title, const std::string&) override {
        requestedTitles.push_back(title);
        return canNotify;
    }
    void wakeAt(int64_t utc, std::function<void(int64_t)> onWake) override {
        alarmTime = utc;
        onAlarm = std::move(onWake);
    }
    void ringAlarm() { std::exchange(onAlarm, nullptr)(alarmTime); }

    bool canNotify = true;
    std::vector<std::string> requestedTitles;
    int64_t alarmTime = 0;
    std::function<void(int64_t)> onAlarm; ///< empty if no alarm is set
};

/// Answers requests for the player's rank in the league.
struct FakeLeagueRank : Object, LeagueRank {
    FakeLeagueRank() { replaceService<LeagueRank>(*this); }
    void GetLeagueLeaderboardRank(Reply<std::optional<LeaderboardRankResponse>> done) override {
        done(response);
    }
    std::optional<LeaderboardRankResponse> response;
};

/// Fixture with an app that schedules notifications. While the player uses the app, they appear as toasts.
struct NotificationsTest : World {
    Game& game = device(StoresData);
    std::optional<Game::In> in{game};

    static LocalNotificationManager& manager() { return *find<LocalNotificationManager>(); }
    static auto& scheduled() { return manager().center.scheduled(); }
    /// Schedules a notification. Returns its id.
    int schedule(int64_t delay, const std::string& title, const std::string& channel = "Reward") {
        return manager().SendLocalNotification(utc + delay, channel, title, "text");
    }
    /// Ends the app, and starts it again after this time.
    void restartAfter(int64_t pause) {
        in.reset();
        utc += pause;
        restart(game);
        in.emplace(game);
    }
    /// Returns the titles of the toasts that appear within this time.
    std::vector<std::string> toastsIn(double seconds) {
        std::vector<std::string> titles;
        for (; seconds > 0; seconds -= Frame) {
            frame();
            for (auto* screen : app().screens()) {
                auto* toast = dynamic_cast<NotificationToast*>(screen);
                if (!toast || toast == lastToast.get()) continue;
                titles.push_back(toast->title.text());
                lastToast = toast;
            }
        }
        return titles;
    }
    Ref<NotificationToast> lastToast;
};

TEST_F(NotificationsTest, DueNotificationsAreShownInOrderAfterARestart) {
    schedule(2 * Minute, "second");
    schedule(Minute, "first");
    schedule(2 * Minute, "third");
    int cancelled = schedule(Minute, "cancelled");
    manager().Cancel_LocalNotification_By_ChannelId(cancelled);
    restartAfter(0);
    EXPECT_GT(schedule(Hour, "later"), cancelled) << "an id is never used again";

    EXPECT_THAT(toastsIn(59), IsEmpty()) << "the first is due after 60 seconds";
    EXPECT_THAT(toastsIn(63), ElementsAre("first", "second"));
    EXPECT_THAT(toastsIn(10), ElementsAre("third")) << "there is only one toast at a time";
    restartAfter(0);
    EXPECT_THAT(toastsIn(10), IsEmpty()) << "each was shown already";
}

TEST_F(NotificationsTest, NotificationsWaitUntilAMatchResultIsClosed) {
    matchByHand().GameType = GameTypeEnum::LOCAL;
    app().scenes().load("Game_Local");
    wait(0.5);
    find<GameManager>()->endMatch(); // the result stays open until the player leaves the scene
    schedule(Second, "gold room");
    EXPECT_THAT(toastsIn(30), IsEmpty());
    app().scenes().load("ExitScene");
    EXPECT_THAT(toastsIn(2), ElementsAre("gold room"));
}

// A notification that is due for more than 15 minutes is dropped, because its event might be over.
TEST_F(NotificationsTest, LongOverdueNotificationIsNotShown) {
    Prefs::IsLuckyNotifyMe = schedule(Hour, "overdue", "LuckySpin");
    schedule(5 * Hour, "due");
    restartAfter(5 * Hour + Minute);
    EXPECT_THAT(toastsIn(12), ElementsAre("due"));
    EXPECT_EQ(Prefs::IsLuckyNotifyMe.get(), 0) << "no reminder is scheduled any more";
}

// Each of these preferences has the id of a scheduled reminder, or 0.
TEST_F(NotificationsTest, ADeliveryClearsTheReminderOfItsChannelOnly) {
    const std::pair<std::string, const Pref<int>*> reminders[] = {{"LuckySpin", &Prefs::IsLuckyNotifyMe},
                                                                  {"DailySpin", &Prefs::IsDailyNotifyMe},
                                                                  {"Reward", &Prefs::IsRewardNotifyMe}};
    for (std::string channel : {"LuckySpin", "DailySpin", "Reward", "LeaugeOver"}) {
        SCOPED_TRACE(channel);
        for (auto& [ownChannel, id] : reminders) *id = 9;
        schedule(0, "title", channel);
        wait(6);
        for (auto& [ownChannel, id] : reminders) EXPECT_EQ(id->get(), ownChannel == channel ? 0 : 9);
    }
}

TEST_F(NotificationsTest, DesktopShowsThemWhileTheGameIsInTheBackground) {
    auto& desktop = app().make<FakeDesktop>();
    schedule(Second, "without focus");
    schedule(Hour, "paused");
    schedule(2 * Hour, "still paused");
    schedule(3 * Hour, "in use again");
    auto start = utc;
    app().focus(false);
    EXPECT_THAT(toastsIn(2), IsEmpty());

    app().pause(true); // from here on, the game runs no frames, so only an alarm can wake it
    EXPECT_EQ(desktop.alarmTime, start + Hour);
    desktop.ringAlarm();
    desktop.ringAlarm();
    EXPECT_THAT(PreferenceStore(game.folder).getText(Prefs::ScheduledNotifications.row.key),
                Not(testing::HasSubstr("paused")))
        << "shown notifications must not appear again if the paused app is killed";

    app().pause(false);
    app().focus(true);
    utc = desktop.alarmTime;
    desktop.ringAlarm();
    EXPECT_THAT(toastsIn(10), ElementsAre("in use again"));
    EXPECT_THAT(desktop.requestedTitles, ElementsAre("without focus", "paused", "still paused"));
}

TEST_F(NotificationsTest, NotificationWaitsIfTheDesktopCannotShowIt) {
    auto& desktop = app().make<FakeDesktop>();
    desktop.canNotify = false;
    schedule(Second, "waits");
    app().focus(false);
    EXPECT_THAT(toastsIn(5), IsEmpty());
    app().pause(true);
    EXPECT_FALSE(desktop.onAlarm) << "the alarm would ring again and again";
    app().pause(false);
    app().focus(true);
    EXPECT_THAT(toastsIn(1), ElementsAre("waits"));
    EXPECT_EQ(desktop.requestedTitles.size(), 1u) << "the app doesn't ask the desktop again and again";
}

TEST_F(NotificationsTest, TheTestNotificationRepeatsUntilItIsMissed) {
    manager().TestLocalNotification();
    EXPECT_EQ(toastsIn(105).size(), 3u) << "after 60, 80 and 100 seconds";
    restartAfter(Hour);
    EXPECT_THAT(toastsIn(30), IsEmpty()) << "it was due long ago, so it is dropped";
}

TEST_F(NotificationsTest, UnreadableDataCountsAsEmpty) {
    Prefs::ScheduledNotifications = "[{";
    // "lo" is the stored name of `leagueOver`. One invalid value makes the whole text unreadable.
    for (auto [text, isOn] : {std::pair{R"({"lo":1,"le":0})", 1}, {R"({"lo":1,"le":"x"})", 0}, {"", 0}}) {
        Prefs::LocalNotificationConfig = text;
        restartAfter(0);
        frame();
        EXPECT_EQ(manager().localNotif_Config().leagueOver, isOn) << text;
        EXPECT_THAT(scheduled(), IsEmpty());
    }
}

TEST_F(NotificationsTest, LeagueTextsDependOnTheRank) {
    using Keys = std::vector<std::string>; // of the texts: title, text, title, text, ...
    const Keys leagueIsOver = {"checkLeagueRank", "checkLeagueRank"}; // all players get this notification
    const struct {
        const char* player;
        std::optional<LeaderboardRankResponse> response;
        Keys furtherTexts;
    } cases[] = {
        {.player = "no response", .response = {}, .furtherTexts = {}},
        {.player = "failed request", .response = {{.status = false, .rank = 1}}, .furtherTexts = {}},
        {.player = "without a rank",
         .response = {{.status = true, .rank = -1}},
         .furtherTexts = {"onlyFewHours", "secureLeagueBadge"}},
        {.player = "first",
         .response = {{.status = true, .rank = 1}},
         .furtherTexts = {"congratsYouWon", "leagueRank_1_msg", "whoWin", "leagueWinnerAnticipation"}},
        {.player = "seventh",
         .response = {{.status = true, .rank = 7}},
         .furtherTexts = {"resultsOut", "checkLeagueRank", "fewHoursLeft", "leaguePlayInvite"}},
    };
    auto& league = app().make<FakeLeagueRank>();
    auto& language = app().singleton<Texts>();
    language.setLanguage("de");
    for (auto& c : cases) {
        SCOPED_TRACE(c.player);
        league.response = c.response;
        manager().SendLeaugeOverNotification(utc + Hour);
        manager().SendLeaugeEndNotification(utc + 2 * Hour);
        wait(0.2);

        std::vector<std::string> expected = leagueIsOver, texts;
        expected.insert(expected.end(), c.furtherTexts.begin(), c.furtherTexts.end());
        for (auto& key : expected) key = language.translate(key).value();
        std::map<std::string, int> lastIds; // by channel
        for (auto notification : std::vector(scheduled())) {
            texts.insert(texts.end(), {notification.title, notification.text});
            lastIds[notification.channel] = notification.id;
            manager().Cancel_LocalNotification_By_ChannelId(notification.id);
        }
        EXPECT_EQ(texts, expected);
        EXPECT_EQ(Prefs::IsLeaugeOverNotifyMe1.get(), lastIds["LeaugeOver"]);
        EXPECT_EQ(Prefs::IsLeaugeEndNotifyMe1.get(), lastIds["LeaugeEnd"]);
    }
}

TEST_F(NotificationsTest, TheGoldRoomsOpeningsAreScheduledOnceADay) {
    /// Id and channel of a reminder, and its time in hours after the first midnight.
    using Reminder = std::tuple<int, std::string, double>;
    const auto midnight = utc;
    auto remindersAfter = [&](int64_t pause, bool oncePerDay = true) {
        restartAfter(pause);
        app().device().utcOffsetNow = 19800; // must have no effect, because the room's hours are in UTC
        goldReminders().isStartSetNotification = true;
        goldReminders().SendGoldMode_Notification(oncePerDay);
        std::vector<Reminder> reminders;
        for (auto& one : scheduled())
            reminders.emplace_back(one.id, one.channel, double(one.fireTime - midnight) / double(Hour));
        return reminders;
    };
    goldReminders().SendGoldMode_Notification(true);
    EXPECT_THAT(scheduled(), IsEmpty()) << "the home screen wasn't open yet";

    Prefs::GoldModePrefs = R"({"goldModeActive":false,"goldStartNew":"15:30:00"})";
    EXPECT_THAT(remindersAfter(0), IsEmpty());

    // At 2:00, the first opening is over. The third one is invalid.
    Prefs::GoldModePrefs = R"({"goldModeActive":true,"goldStartNew":"01:00:00,15:30:00,soon,20:00:00"})";
    const Reminder first{1, "GoldMode1", 15.5}, second{2, "GoldMode3", 20};
    EXPECT_THAT(remindersAfter(2 * Hour), ElementsAre(first, second));
    EXPECT_EQ(scheduled()[0].title, "The gold room is open!");
    EXPECT_EQ(Prefs::IsGoldModeNotifyMe.get(), "01-01-2026");
    EXPECT_EQ(Prefs::GoldModeChannelList.get(), "1,2,") << "the ids, to cancel the reminders later";
    EXPECT_THAT(remindersAfter(Hour), ElementsAre(first, second)) << "they aren't scheduled again";

    Prefs::GoldModeChannelList = ",x,1,2,";
    EXPECT_THAT(remindersAfter(0, /*oncePerDay=*/false),
                ElementsAre(Reminder{3, "GoldMode1", 15.5}, Reminder{4, "GoldMode3", 20}))
        << "they replace the earlier reminders";
    EXPECT_THAT(remindersAfter(24 * Hour),
                ElementsAre(Reminder{5, "GoldMode1", 24 + 15.5}, Reminder{6, "GoldMode3", 24 + 20}));
}

} // namespace
