#include "backend/hub/AccountSession.h"
#include "backend/notifications/LocalNotificationManager.h"
#include "home/HomeWorld.h"
#include "platform/PreferenceStore.h"
#include "rewards/week/SevenDayRewardManager.h"
#include "shared/session/UserPrefs.h"
#include "store/assets/AssetsManager.h"
#include "store/page/AssetStoreUI.h"
#include "time/Spans.h"

using testing::Contains;

namespace {

using Span::Hour;
constexpr int64_t FirstMidnight = 1767225600000;

/// Fixture with a new player, who gets a gift on each of the first seven days. The gifts are the items 81,
/// 85, 82, 84, 83, 79 and 80.
struct WelcomeWeekTest : HomeWorld {
    using Popup = SevenDayRewardManager;

    WelcomeWeekTest() {
        Prefs::RewardDayClaim = std::vector<bool>(7);
        visit(2);
    }
    static HomeEntry& icon() {
        auto* icons = home().tabViewScroll.page(TabNumber::Home)->node("icons");
        return dynamic_cast<HomeEntry&>(*icons->node("SevenDaysRewardButton"));
    }
    static AssetStatus status(int id) {
        return assetsManager().GetAssetStatus(id, assetsManager().GetAssetByID(id)->type);
    }
    /// Moves the clock forward in one step, as if the app had been paused.
    void sleep(double hours) {
        utc += int64_t(hours * double(Hour));
        wait(3);
    }
    /// Opens the home screen again, after the minimum time between daily popups.
    void comeHome() {
        app().scenes().load("Elsewhere");
        wait(12);
        visit(2);
    }
    /// Returns the day on which each reminder appears. Day 1 begins at `FirstMidnight`.
    static std::map<std::string, double> reminders() {
        std::map<std::string, double> days;
        for (auto& one : find<LocalNotificationManager>()->center.scheduled())
            if (one.channel.starts_with("Seven Days"))
                days[one.channel] = std::round(double(one.fireTime - FirstMidnight) / double(Hour)) / 24 + 1;
        return days;
    }
};

TEST_F(WelcomeWeekTest, EachDayHasAGiftToOpen) {
    for (int day = 1; day <= 7; ++day) {
        SCOPED_TRACE(day);
        EXPECT_GE(status(welcomeWeek().assetOf(day)), AssetStatus::Owned)
            << "the asset is owned before the gift is opened";
        EXPECT_TRUE(icon().shown() && icon().glint);
        if (!findScreen<Popup>()) press(icon(), 0.5);
        press(openScreen<Popup>().claimButton, 0.2);
        press(openScreen<Popup>().goOn, 0.2); // skips the unwrapping
        EXPECT_EQ(openScreen<Popup>().feast, Popup::Feast::Seen);
        day == 2 ? wait(3.5) : press(openScreen<Popup>().goOn, 0.5); // the gift closes by itself or at a tap
        EXPECT_FALSE(findScreen<Popup>() || icon().glint);
        sleep(24);
    }
    EXPECT_FALSE(icon().shown());
    EXPECT_TRUE(Prefs::IsAll7RewardCollected);
    EXPECT_THAT(events, Contains("WR_Claim Welcome reward claimed on day 7"));
}

TEST_F(WelcomeWeekTest, PopupAppearsUntilTheGiftIsOpened) {
    auto& popup = openScreen<Popup>();
    popup.destroy(); // as if the game had been ended
    comeHome();
    press(openScreen<Popup>().closeBtn);
    EXPECT_EQ(app().preferences().getText("rewardDayClaim"), "AgcAAAAB");
    comeHome();
    EXPECT_FALSE(findScreen<Popup>() || icon().glint);
    press(icon());
    EXPECT_FALSE(openScreen<Popup>().claimButton.canTouch());
}

TEST_F(WelcomeWeekTest, MissedGiftOpensTheStoreAtItsAsset) {
    back();
    sleep(48);
    press(icon());
    auto& missed = openScreen<Popup>().dayRewards[1];
    EXPECT_EQ(missed.gift, WelcomeWeek::Gift::Missed);
    EXPECT_FALSE(openScreen<Popup>().dayRewards[0].unlockButton.shown());
    press(missed.unlockButton, 4);
    EXPECT_EQ(userPrefs().TabNumber, TabNumber::Strikers);
    auto& store = *find<AssetStoreUI>();
    auto isInSight = [&](int id) {
        for (auto& group : store.list.rows)
            for (auto& card : group.assetCards)
                if (group.shown() && card.offer.id == id)
                    return group.top >= store.list.scroll.value &&
                           group.top + AssetShelves::RowHeight <=
                               store.list.scroll.value + store.list.sight.value;
        return false;
    };
    EXPECT_TRUE(isInSight(85));
    EXPECT_FALSE(icon().glint) << "today's gift counts as opened, too";
}

TEST_F(WelcomeWeekTest, RemindersAreScheduledForTheNextGift) {
    using Days = std::map<std::string, double>;
    const char *next = "Seven Days Reward", *missed = "Seven Days Miss Reward";
    for (auto& [hours, expected] : std::vector<std::pair<int, Days>>{{0, {{next, 2}, {missed, 3}}},
                                                                     {24, {{next, 3}, {missed, 4}}},
                                                                     {4 * 24, {{next, 7}}},
                                                                     {24, {}},
                                                                     {24, {}}}) {
        sleep(hours);
        EXPECT_EQ(reminders(), expected) << "day " << welcomeWeek().DayNumber;
    }
}

TEST_F(WelcomeWeekTest, WrongDeviceClockNeitherAddsNorRemovesGifts) {
    back();
    for (int hours : {50, -100}) {
        SCOPED_TRACE(hours);
        auto away = std::move(server);
        utc += hours * Hour;
        wait(3);
        utc -= hours * Hour;
        server = std::move(away);
        wait(12);
        EXPECT_EQ(welcomeWeek().DayNumber, 1);
        EXPECT_TRUE(icon().shown());
        EXPECT_FALSE(icon().glint);
        EXPECT_EQ(status(85), AssetStatus::Locked);
    }
}

TEST_F(WelcomeWeekTest, OfflineMidnightIsHandledAfterAReconnect) {
    game.connector().isOffline = true;
    wait(1);
    sleep(24);
    game.connector().isOffline = false;
    wait(12);
    EXPECT_EQ(welcomeWeek().DayNumber, 2);
    EXPECT_TRUE(icon().shown() && icon().glint);
    EXPECT_TRUE(openScreen<Popup>().dayRewards[0].isToday) << "an open popup doesn't change at midnight";
}

TEST_F(WelcomeWeekTest, EachAccountHasItsOwnWeek) {
    back();
    EXPECT_TRUE(logIn(Ravi).last());
    EXPECT_FALSE(icon().glint) << "the same account has already opened the gift";
    sleep(48);
    EXPECT_EQ(welcomeWeek().DayNumber, 3);
    auto asha = signedInPlayer(Asha).uid();
    accountSession().signOutUser();
    EXPECT_TRUE(reminders().empty());
    EXPECT_FALSE(icon().shown());
    wait(1);
    logIn(Asha);
    ASSERT_EQ(game.uid(), asha);
    EXPECT_EQ(welcomeWeek().DayNumber, 1);
    EXPECT_TRUE(icon().shown() && icon().glint);
}

} // namespace
