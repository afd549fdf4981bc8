#include "backend/notifications/LocalNotificationManager.h"
#include "home/HomeWorld.h"
#include "rewards/week/SevenDayRewardManager.h"
#include "shared/prefs/RewardPrefs.h"
#include "store/assets/AssetsManager.h"
#include "store/page/AssetStoreUI.h"

using namespace testing;

namespace {

constexpr int64_t Hour = 3'600'000;

/// The server gives 81, 85, 82, 84, 83, 79 and 80, one a day. The world begins at midnight.
struct WelcomeWeekTest : HomeWorld {
    WelcomeWeekTest() { Prefs::RewardDayClaim = std::vector<bool>(7); }
    static HomeEntry& icon() {
        auto* icons = home().tabViewScroll.page(TabNumber::Home)->node("icons");
        return dynamic_cast<HomeEntry&>(*icons->node("SevenDaysRewardButton"));
    }
    static AssetStatus status(int id) {
        return assetsManager().GetAssetStatus(id, assetsManager().GetAssetByID(id)->type);
    }
    /// The game goes on over so many hours, in one step: it was away.
    void sleep(double hours) {
        utc += int64_t(hours * double(Hour));
        wait(3);
    }
    /// Opens the popup by its icon, and the gift in it.
    static SevenDayRewardManager* week() { return open<SevenDayRewardManager>(); }
    /// By the channels: hours until each is due, counted from the world's first midnight.
    std::map<std::string, int64_t> reminders() const {
        std::map<std::string, int64_t> due;
        for (auto& one : find<LocalNotificationManager>()->center.scheduled())
            due[one.channel] = (one.fireTime - 1767225600000 + Hour / 2) / Hour;
        return due;
    }
};

TEST_F(WelcomeWeekTest, EachDayBringsAGiftWhichGlintsUntilItIsOpened) {
    visit(2);
    for (int day = 1; day <= 7; ++day) {
        SCOPED_TRACE(day);
        EXPECT_EQ(welcomeWeek().DayNumber, day);
        EXPECT_GE(status(welcomeWeek().assetOf(day)), AssetStatus::Owned) << "before he opens anything";
        EXPECT_TRUE(icon().shown() && icon().glint);
        if (!week()) press(icon(), 0.5);
        press(shown<SevenDayRewardManager>().claimButton, 0.2);
        press(week()->goOn, 0.2); // out of its paper at once
        EXPECT_EQ(week()->feast, SevenDayRewardManager::Feast::Seen);
        press(week()->goOn, 0.5);
        EXPECT_FALSE(week() || icon().glint);
        sleep(24);
    }
    EXPECT_FALSE(icon().shown());
    EXPECT_TRUE(Prefs::IsAll7RewardCollected);
}

} // namespace
