#include "rewards/week/DayReward.h"

#include "shell/home/HomeScreen.h"
#include "store/assets/AssetsManager.h"
#include "store/page/AssetOffer.h"

DayReward::DayReward(int day, int today) : currentDayId(day) {
    isToday = day == today;
    isTomorrow = day == std::max(0, today) + 1; // `today` is 0 or -1 before the first day
    if (isToday || isTomorrow)
        dayHeadingTxt.term(isToday ? "week_today" : "week_tomorrow");
    else
        dayHeadingTxt.term("week_day_X", {{"X", std::to_string(day)}});
    CheckCardState();
    assetsManager().onChanged.connect(this, [this] { CheckCardState(); });
}

void DayReward::CheckCardState() {
    auto& week = welcomeWeek();
    isWrapped = isToday && week.isWrapped(currentDayId);
    gift = week.giftOf(currentDayId);
    if (auto* asset = assetsManager().GetAssetByID(week.assetOf(currentDayId))) {
        id = asset->id;
        assetType = asset->type;
        category = asset->category;
        if (assetType == AssetType::THEME)
            rewardNameTxt.term("week_theme_X", {{"X", AssetsManager::displayName(*asset)}});
        else
            rewardNameTxt = AssetsManager::displayName(*asset);
        AssetImages images(id, assetType);
        look = images.look;
        portrait = images.portrait;
        qualities.showFor(id, assetType);
        // If the player has bought the item, don't show the gift as missed.
        if (assetsManager().GetAssetStatus(id, assetType) >= AssetStatus::Owned)
            gift = WelcomeWeek::Gift::Given;
    }
    // The button opens the item store, where the player can still get a missed item.
    auto* home = find<HomeScreen>();
    unlockButton.show(gift == WelcomeWeek::Gift::Missed && home && home->hasPage(TabNumber::Strikers));
}
