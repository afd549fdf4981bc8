#include "backend/hub/AccountSession.h"
#include "backend/notifications/LocalNotificationManager.h"
#include "home/HomeWorld.h"
#include "platform/PreferenceStore.h"
#include "rewards/week/SevenDayRewardManager.h"
#include "server/numbers/RewardsData.h"
#include "shared/session/UserPrefs.h"
#include "store/assets/AssetsManager.h"
#include "store/page/AssetStoreUI.h"
#include "time/Spans.h"

using testing::Contains;

namespace {

using Span::Day, Span::Hour;
constexpr int64_t StartOfDay1 = 1767225600000; ///< when the clock of `World` starts

/// Fixture with a new player on the home screen. They get an item as a gift on each of the first seven days.
/// A popup shows the gifts, and lets the player open today's gift.
struct WelcomeWeekTest : HomeWorld {
    using Popup = SevenDayRewardManager;

    WelcomeWeekTest() {
        Prefs::RewardDayClaim = std::vector<bool>(WelcomeWeek::Days); // no gift is opened
        openHome(2);
    }
    static HomeEntry& icon() { return homeIcon("SevenDaysRewardButton"); }
    /// True if the home screen's icon says that there is a gift to open.
    static bool isIconShining() { return icon().shown() && icon().glint; }
    int giftOf(int day) { return data->rewards->welcomeWeek[size_t(day - 1)]; }
    static AssetStatus status(int item) {
        return assetsManager().GetAssetStatus(item, assetsManager().GetAssetByID(item)->type);
    }
    /// Returns the day on which each reminder appears, by its notification channel.
    static std::map<std::string, double> daysOfReminders() {
        std::map<std::string, double> days;
        for (auto& reminder : find<LocalNotificationManager>()->center.scheduled()) {
            auto hours = std::round(double(reminder.fireTime - StartOfDay1) / double(Hour));
            if (reminder.channel.starts_with("Seven Days")) days[reminder.channel] = hours / 24 + 1;
        }
        return days;
    }
};

TEST_F(WelcomeWeekTest, EachDayHasAGiftToOpen) {
    for (int day = 1; day <= 7; ++day) {
        SCOPED_TRACE(day);
        EXPECT_GE(status(welcomeWeek().assetOf(day)), AssetStatus::Owned)
            << "the item is owned before the gift is opened";
        EXPECT_TRUE(isIconShining());
        if (!findScreen<Popup>()) press(icon(), 0.5);
        press(openScreen<Popup>().claimButton, 0.2);
        press(openScreen<Popup>().goOn, 0.2); // skips the unwrapping
        EXPECT_EQ(openScreen<Popup>().feast, Popup::Feast::Seen);

        // The popup closes after a tap. Day 2 tests that it also closes by itself.
        if (day == 2)
            wait(3.5);
        else
            press(openScreen<Popup>().goOn, 0.5);
        EXPECT_FALSE(findScreen<Popup>() || icon().glint);
        pauseApp(Day);
    }
    EXPECT_FALSE(icon().shown()) << "the week is over";
    EXPECT_TRUE(Prefs::IsAll7RewardCollected);
    EXPECT_THAT(events, Contains("WR_Claim D7_claim=Welcome reward claimed on day 7"));
}

TEST_F(WelcomeWeekTest, PopupAppearsUntilTheGiftIsOpened) {
    openScreen<Popup>().destroy(); // as if the game had been ended
    returnHome();
    press(openScreen<Popup>().closeBtn);                  // also opens the gift
    const std::string onlyFirstGiftIsOpened = "AgcAAAAB"; // Base64 of a list of seven flags; the first is set
    EXPECT_EQ(app().preferences().getText("rewardDayClaim"), onlyFirstGiftIsOpened);

    returnHome();
    EXPECT_FALSE(findScreen<Popup>() || icon().glint);
    press(icon());
    EXPECT_FALSE(openScreen<Popup>().claimButton.canTouch()) << "today's gift is already open";
}

TEST_F(WelcomeWeekTest, MissedGiftOpensTheStoreAtItsItem) {
    back();            // closes the popup of day 1
    pauseApp(2 * Day); // until day 3, so that the gift of day 2 is missed
    press(icon());
    auto& missedDay = openScreen<Popup>().dayRewards[1];
    EXPECT_EQ(missedDay.gift, WelcomeWeek::Gift::Missed);
    EXPECT_FALSE(openScreen<Popup>().dayRewards[0].unlockButton.shown()) << "the first gift wasn't missed";

    press(missedDay.unlockButton, 4);
    EXPECT_EQ(userPrefs().TabNumber, TabNumber::Strikers) << "the page with the item store";
    auto& list = find<AssetStoreUI>()->list;
    auto isVisibleInStore = [&](int item) {
        for (auto& group : list.rows)
            for (auto& card : group.assetCards)
                if (group.shown() && card.offer.id == item)
                    return group.top >= list.scroll.value &&
                           group.top + AssetShelves::RowHeight <= list.scroll.value + list.sight.value;
        return false;
    };
    EXPECT_TRUE(isVisibleInStore(giftOf(2)));
    EXPECT_FALSE(icon().glint) << "today's gift counts as opened, too";
}

// One reminder is for tomorrow's gift. A second one follows a day later, in case the player misses that gift.
TEST_F(WelcomeWeekTest, RemindersAreScheduledForTheNextGift) {
    const char *NextGift = "Seven Days Reward", *MissedGift = "Seven Days Miss Reward";
    const struct {
        int today;
        std::map<std::string, double> daysOfReminders;
    } cases[] = {
        {.today = 1, .daysOfReminders = {{NextGift, 2}, {MissedGift, 3}}},
        {.today = 2, .daysOfReminders = {{NextGift, 3}, {MissedGift, 4}}},
        {.today = 6, .daysOfReminders = {{NextGift, 7}}}, // the last gift
        {.today = 7, .daysOfReminders = {}},
        {.today = 8, .daysOfReminders = {}},
    };
    int day = 1;
    for (auto& c : cases) {
        pauseApp((c.today - day) * Day);
        day = c.today;
        EXPECT_EQ(daysOfReminders(), c.daysOfReminders) << "day " << day;
    }
}

TEST_F(WelcomeWeekTest, WrongDeviceClockNeitherAddsNorRemovesGifts) {
    back(); // closes the popup, which opens today's gift
    for (int hoursWrong : {50, -100}) {
        SCOPED_TRACE(hoursWrong);
        utc += hoursWrong * Hour;
        waitWithoutServer(3);
        utc -= hoursWrong * Hour;
        wait(12);
        EXPECT_EQ(welcomeWeek().DayNumber, 1) << "only the server's clock counts";
        EXPECT_TRUE(icon().shown());
        EXPECT_FALSE(icon().glint) << "today's gift is already open";
        EXPECT_EQ(status(giftOf(2)), AssetStatus::Locked);
    }
}

TEST_F(WelcomeWeekTest, OfflineMidnightIsHandledAfterAReconnect) {
    goOffline();
    pauseApp(Day);
    goOnline();
    EXPECT_EQ(welcomeWeek().DayNumber, 2);
    EXPECT_TRUE(isIconShining());
    EXPECT_TRUE(openScreen<Popup>().dayRewards[0].isToday) << "an open popup doesn't change at midnight";
}

TEST_F(WelcomeWeekTest, EachAccountHasItsOwnWeek) {
    back();                          // closes the popup, which opens today's gift
    EXPECT_TRUE(logIn(Ravi).last()); // adds a social network to the guest's account
    EXPECT_FALSE(icon().glint) << "the same account has already opened the gift";
    pauseApp(2 * Day);
    EXPECT_EQ(welcomeWeek().DayNumber, 3);

    // Another player, who has just begun to play on their own device, signs in on this one.
    auto newPlayer = signedInPlayer(Asha).uid();
    accountSession().signOutUser();
    EXPECT_TRUE(daysOfReminders().empty());
    EXPECT_FALSE(icon().shown());
    wait(1);
    logIn(Asha);
    ASSERT_EQ(game.uid(), newPlayer);
    EXPECT_EQ(welcomeWeek().DayNumber, 1);
    EXPECT_TRUE(isIconShining());
}

} // namespace
