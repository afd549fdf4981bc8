#include "app/ScreenRows.h"
#include "match/SomeStrikers.h"
#include "rewards/week/SevenDayRewardManager.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "store/assets/AssetsManager.h"

namespace {

/// Opens the popup with the gifts of the first seven days, as it looks on day `today`. If `isOpened` is true,
/// the player has already opened today's gift.
SevenDayRewardManager& openDay(int today, bool isOpened = false) {
    Prefs::ActiveAssetStore = true;
    haveSomeStrikers();
    assetsManager().GetAssetStoreData();
    for (int i = 0; i < 20; ++i) app().tick(0.1, 0);
    auto& week = welcomeWeek();
    int day = 0;
    for (auto* asset : {"81", "85", "82", "84", "83", "79", "80"}) {
        ++day;
        week.SevenDaysRewardClassData.data["d" + std::to_string(day)] = asset;
        // The player missed the second day.
        week.SevenDaysRewardClassData.data[asset] = day > today ? "0" : day == 2 && today > 2 ? "1" : "2";
        // Gives the player each claimed item, as the server does.
        if (week.SevenDaysRewardClassData.data[asset] == "2")
            assetsManager().UpdateUserAssets(std::atoi(asset), 1, AssetConfig::Bought);
    }
    week.DayNumber = today;
    week.Is7DaysHomeBtnActive = true;
    if (isOpened) week.openGift(today);
    auto& popup = app().make<SevenDayRewardManager>();
    popup.dayRewards[1].unlockButton.show(today > 2);
    return popup;
}

void unwrap(int today, bool isSeen) {
    auto& popup = openDay(today);
    popup.claimButton.onClick();
    if (isSeen) popup.goOn.onClick();
    // Stops the animations for the screenshot.
    for (auto* step : {"Reveal", "Hide"}) popup.cancel(step);
}

const ScreenRows weekScreens{
    {"SevenDayRewardManager", [] { openDay(3); }},
    {"SevenDayRewardManager/Tomorrow", [] { openDay(-1); }},
    {"SevenDayRewardManager/Opened", [] { openDay(6, true); }},
    {"SevenDayRewardManager/Last", [] { openDay(7); }},
    {"SevenDayRewardManager/LastOpened", [] { openDay(7, true); }},
    {"SevenDayRewardManager/Unwrapping", [] { unwrap(1, false); }},
    {"SevenDayRewardManager/Tokens", [] { unwrap(1, true); }},
    {"SevenDayRewardManager/Frame", [] { unwrap(2, true); }},
    {"SevenDayRewardManager/Striker", [] { unwrap(6, true); }},
    {"SevenDayRewardManager/Board", [] { unwrap(7, true); }},
};

} // namespace
