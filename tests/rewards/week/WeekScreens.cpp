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
    installThreeStrikers();
    assetsManager().GetAssetStoreData();
    for (int i = 0; i < 20; ++i) app().tick(0.1, 0);
    auto& week = welcomeWeek();
    int day = 0;
    for (auto* asset : {"81", "85", "82", "84", "83", "79", "80"}) {
        ++day;
        week.SevenDaysRewardClassData.data["d" + std::to_string(day)] = asset;
        bool isMissed = day == 2 && today > 2; // the player missed the second day
        using enum WelcomeWeek::Gift;
        auto gift = day > today ? ToCome : isMissed ? Missed : Given;
        week.SevenDaysRewardClassData.data[asset] = std::to_string(int(gift));
        // Gives the player each claimed item, as the server does.
        if (gift == Given) assetsManager().UpdateUserAssets(std::atoi(asset), 1, AssetConfig::Bought);
    }
    week.DayNumber = today;
    week.Is7DaysHomeBtnActive = true;
    if (isOpened) week.openGift(today);
    auto& popup = app().make<SevenDayRewardManager>();
    popup.dayRewards[1].unlockButton.show(today > 2);
    return popup;
}

/// Opens today's gift. If `isUnwrapped` is false, its box is still closed.
void openGift(int today, bool isUnwrapped = true) {
    auto& popup = openDay(today);
    popup.claimButton.onClick();
    if (isUnwrapped) popup.goOn.onClick();
    // Stops the animations for the screenshot.
    for (auto* step : {"Reveal", "Hide"}) popup.cancel(step);
}

const ScreenRows weekScreens{
    {"SevenDayRewardManager", [] { openDay(3); }},
    {"SevenDayRewardManager/Tomorrow", [] { openDay(-1); }},
    {"SevenDayRewardManager/Opened", [] { openDay(6, /*isOpened=*/true); }},
    {"SevenDayRewardManager/Last", [] { openDay(7); }},
    {"SevenDayRewardManager/LastOpened", [] { openDay(7, /*isOpened=*/true); }},
    {"SevenDayRewardManager/Unwrapping", [] { openGift(1, /*isUnwrapped=*/false); }},
    {"SevenDayRewardManager/Tokens", [] { openGift(1); }},
    {"SevenDayRewardManager/Frame", [] { openGift(2); }},
    {"SevenDayRewardManager/Striker", [] { openGift(6); }},
    {"SevenDayRewardManager/Board", [] { openGift(7); }},
};

} // namespace
