#include "StandIn.h"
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

using Span::Minute, Span::Hour;

struct Desktop : Object, Notifier {
    Desktop() { provide<Notifier>(*this); }
    bool notify(const std::string& title, const std::string&) override {
        tried.push_back(title);
        return works;
    }
    void wakeAt(int64_t utc, std::function<void(int64_t)> ring) override {
        alarm = utc;
        onAlarm = std::move(ring);
    }
    void ring() { std::exchange(onAlarm, nullptr)(alarm); }

    bool works = true;
    std::vector<std::string> tried;
    int64_t alarm = 0;
    std::function<void(int64_t)> onAlarm;
};

struct Ranking : Object, LeagueRank {
    Ranking() { standIn<LeagueRank>(*this); }
    void GetLeagueLeaderboardRank(Reply<std::optional<LeaderboardRankResponse>> done) override {
        done(answer);
    }
    std::optional<LeaderboardRankResponse> answer;
};

struct NotificationsTest : World {
    Game& game = device(true);
    std::optional<Game::In> in{game};

    static LocalNotificationManager& manager() { return *find<LocalNotificationManager>(); }
    static auto& scheduled() { return manager().center.scheduled(); }
    int remind(int64_t delay, const std::string& title, const std::string& channel = "Reward") {
        return manager().SendLocalNotification(utc + delay, channel, title, "text");
    }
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
            for (auto* screen : app().screens())
                if (auto* toast = dynamic_cast<NotificationToast*>(screen); toast && toast != seen.get()) {
                    titles.push_back(toast->title.text());
                    seen = toast;
                }
        }
        return titles;
    }
    Ref<NotificationToast> seen;
};

TEST_F(NotificationsTest, DueNotificationsAreShownInOrderAfterARestart) {
    remind(2 * Minute, "second");
    remind(Minute, "first");
    remind(2 * Minute, "third");
    int cancelled = remind(Minute, "cancelled");
    manager().Cancel_LocalNotification_By_ChannelId(cancelled);
    restartAfter(0);
    EXPECT_GT(remind(Hour, "later"), cancelled);
    EXPECT_THAT(toastsIn(59), IsEmpty());
    EXPECT_THAT(toastsIn(63), ElementsAre("first", "second"));
    EXPECT_THAT(toastsIn(10), ElementsAre("third"));
    restartAfter(0);
    EXPECT_THAT(toastsIn(10), IsEmpty());
}

TEST_F(NotificationsTest, NotificationsWaitUntilAMatchResultIsClosed) {
    matchByHand().GameType = GameTypeEnum::LOCAL;
    app().scenes().load("Game_Local");
    wait(0.5);
    find<GameManager>()->endMatch();
    remind(1000, "gold room");
    EXPECT_THAT(toastsIn(30), IsEmpty());
    app().scenes().load("ExitScene");
    EXPECT_THAT(toastsIn(2), ElementsAre("gold room"));
}

TEST_F(NotificationsTest, LongOverdueNotificationIsNotShown) {
    Prefs::IsLuckyNotifyMe = remind(Hour, "stale", "LuckySpin");
    remind(5 * Hour, "fresh");
    restartAfter(5 * Hour + Minute);
    EXPECT_THAT(toastsIn(12), ElementsAre("fresh"));
    EXPECT_EQ(Prefs::IsLuckyNotifyMe.get(), 0);
}

TEST_F(NotificationsTest, ADeliveryClearsTheReminderOfItsChannelOnly) {
    const std::pair<const char*, std::array<int, 3>> cases[] = {
        {"LuckySpin", {0, 9, 9}}, {"DailySpin", {9, 0, 9}}, {"Reward", {9, 9, 0}}, {"LeaugeOver", {9, 9, 9}}};
    for (auto& [channel, left] : cases) {
        for (auto* reminder : {&Prefs::IsLuckyNotifyMe, &Prefs::IsDailyNotifyMe, &Prefs::IsRewardNotifyMe})
            *reminder = 9;
        remind(0, "title", channel);
        wait(6);
        EXPECT_EQ(
            (std::array<int, 3>{Prefs::IsLuckyNotifyMe, Prefs::IsDailyNotifyMe, Prefs::IsRewardNotifyMe}),
            left)
            << channel;
    }
}

TEST_F(NotificationsTest, DesktopShowsThemWhileTheGameIsInTheBackground) {
    auto& desktop = app().make<Desktop>();
    remind(1000, "behind");
    remind(Hour, "away");
    remind(2 * Hour, "still away");
    remind(3 * Hour, "back");
    auto start = utc;
    app().focus(false);
    EXPECT_THAT(toastsIn(2), IsEmpty());

    app().pause(true); // from here on, the game runs no frames
    EXPECT_EQ(desktop.alarm, start + Hour);
    desktop.ring();
    desktop.ring();
    EXPECT_THAT(PreferenceStore(game.folder).getText(Prefs::ScheduledNotifications.row.key),
                Not(testing::HasSubstr("away")));

    app().pause(false);
    app().focus(true);
    utc = desktop.alarm;
    desktop.ring();
    EXPECT_THAT(toastsIn(10), ElementsAre("back"));
    EXPECT_THAT(desktop.tried, ElementsAre("behind", "away", "still away"));
}

TEST_F(NotificationsTest, NotificationWaitsIfTheDesktopCannotShowIt) {
    auto& desktop = app().make<Desktop>();
    desktop.works = false;
    remind(1000, "waits");
    app().focus(false);
    EXPECT_THAT(toastsIn(5), IsEmpty());
    app().pause(true);
    EXPECT_FALSE(desktop.onAlarm) << "the alarm would ring again and again";
    app().pause(false);
    app().focus(true);
    EXPECT_THAT(toastsIn(1), ElementsAre("waits"));
    EXPECT_EQ(desktop.tried.size(), 1u);
}

TEST_F(NotificationsTest, TheTestNotificationRepeatsUntilItIsMissed) {
    manager().TestLocalNotification();
    EXPECT_EQ(toastsIn(105).size(), 3u);
    restartAfter(Hour);
    EXPECT_THAT(toastsIn(30), IsEmpty());
}

TEST_F(NotificationsTest, UnreadableDataCountsAsEmpty) {
    Prefs::ScheduledNotifications = "[{";
    for (auto [text, isOn] : {std::pair{R"({"lo":1,"le":0})", 1}, {R"({"lo":1,"le":"x"})", 0}, {"", 0}}) {
        Prefs::LocalNotificationConfig = text;
        restartAfter(0);
        frame();
        EXPECT_EQ(manager().localNotif_Config().leagueOver, isOn) << text;
        EXPECT_THAT(scheduled(), IsEmpty());
    }
}

TEST_F(NotificationsTest, LeagueTextsDependOnTheRank) {
    const struct {
        std::optional<LeaderboardRankResponse> answer;
        std::vector<std::string> terms; ///< titles and texts, without the one that is always scheduled
    } cases[] = {
        {{}, {}},
        {{{false, 1}}, {}},
        {{{true, -1}}, {"onlyFewHours", "secureLeagueBadge"}},
        {{{true, 1}}, {"congratsYouWon", "leagueRank_1_msg", "whoWin", "leagueWinnerAnticipation"}},
        {{{true, 7}}, {"resultsOut", "checkLeagueRank", "fewHoursLeft", "leaguePlayInvite"}},
    };
    auto& league = app().make<Ranking>();
    auto& texts = app().singleton<Texts>();
    texts.setLanguage("de");
    for (auto [answer, expected] : cases) {
        league.answer = answer;
        manager().SendLeaugeOverNotification(utc + Hour);
        manager().SendLeaugeEndNotification(utc + 2 * Hour);
        wait(0.2);
        expected.insert(expected.begin(), 2, "checkLeagueRank");
        for (auto& term : expected) term = texts.translate(term).value();

        std::vector<std::string> words;
        std::map<std::string, int> lastOf;
        for (auto notification : std::vector(scheduled())) {
            words.insert(words.end(), {notification.title, notification.text});
            lastOf[notification.channel] = notification.id;
            manager().Cancel_LocalNotification_By_ChannelId(notification.id);
        }
        EXPECT_EQ(words, expected);
        EXPECT_EQ(Prefs::IsLeaugeOverNotifyMe1.get(), lastOf["LeaugeOver"]);
        EXPECT_EQ(Prefs::IsLeaugeEndNotifyMe1.get(), lastOf["LeaugeEnd"]);
    }
}

TEST_F(NotificationsTest, TheGoldRoomsOpeningsAreScheduledOnceADay) {
    const auto midnight = utc;
    auto openAfter = [&](int64_t pause, bool dateCheck = true) {
        restartAfter(pause);
        app().device().utcOffsetNow = 19800;
        goldReminders().isStartSetNotification = true;
        goldReminders().SendGoldMode_Notification(dateCheck);
        std::vector<std::string> all;
        for (auto& one : scheduled())
            all.push_back(std::to_string(one.id) + " " + one.channel + " " +
                          std::to_string((one.fireTime - midnight) / Minute));
        return all;
    };
    goldReminders().SendGoldMode_Notification(true);
    EXPECT_THAT(scheduled(), IsEmpty()) << "before the home screen";

    Prefs::GoldModePrefs = R"({"goldModeActive":false,"goldStartNew":"15:30:00"})";
    EXPECT_THAT(openAfter(0), IsEmpty());

    Prefs::GoldModePrefs = R"({"goldModeActive":true,"goldStartNew":"01:00:00,15:30:00,soon,20:00:00"})";
    EXPECT_THAT(openAfter(2 * Hour), ElementsAre("1 GoldMode1 930", "2 GoldMode3 1200"));
    EXPECT_EQ(scheduled()[0].title, "The gold room is open!");
    EXPECT_EQ(Prefs::IsGoldModeNotifyMe.get(), "01-01-2026");
    EXPECT_EQ(Prefs::GoldModeChannelList.get(), "1,2,");
    EXPECT_THAT(openAfter(Hour), ElementsAre("1 GoldMode1 930", "2 GoldMode3 1200"));

    Prefs::GoldModeChannelList = ",x,1,2,";
    EXPECT_THAT(openAfter(0, false), ElementsAre("3 GoldMode1 930", "4 GoldMode3 1200"));
    EXPECT_THAT(openAfter(24 * Hour), ElementsAre("5 GoldMode1 2370", "6 GoldMode3 2640"));
}

} // namespace
