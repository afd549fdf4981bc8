/*
 * Keeps one day's card of the welcome week up to date. CheckCardState() works everything out
 * afresh, from the week's day number and the asset's status, on creation and whenever the assets
 * change.
 */
#include "rewards/week/DayReward.h"

#include "shell/home/HomeScreen.h"
#include "store/assets/AssetsManager.h"
#include "store/page/AssetOffer.h"

DayReward::DayReward(int day) : currentDayId(day) {
    CheckCardState();
    assetsManager().onChanged.connect(this, [this] { CheckCardState(); });
}

void DayReward::CheckCardState() {
    auto& week = welcomeWeek();
    // Before the first day the number may be below 1. Today is then 0, which matches no card, and
    // the card of day 1 is tomorrow's.
    int today = std::max(0, week.DayNumber);
    isToday = currentDayId == today;
    isTomorrow = currentDayId == today + 1;
    isWrapped = isToday && week.Is7DaysRewardAvailable();
    if (isToday || isTomorrow)
        dayHeadingTxt.term(isToday ? "week_today" : "week_tomorrow");
    else
        dayHeadingTxt.term("week_day_X", {{"X", std::to_string(currentDayId)}});

    gift = week.giftOf(currentDayId);
    // While the asset isn't known the card keeps its look; the next change of the assets tries
    // again.
    if (auto* asset = assetsManager().GetAssetByID(week.assetOf(currentDayId))) {
        id = asset->id;
        assetType = asset->type;
        category = asset->category;
        rewardNameTxt = asset->AssetName;
        AssetSight sight(id, assetType);
        look = sight.look;
        portrait = sight.portrait;
        // What he has got since then is his like any other.
        if (assetsManager().GetAssetStatus(id, assetType) >= AssetStatus::Owned)
            gift = WelcomeWeek::Gift::Given;
    }
    auto* home = find<HomeScreen>();
    // Comes after the status check, so an asset that he owns by now is Given and offers no
    // unlocking.
    unlockButton.show(gift == WelcomeWeek::Gift::Missed && home && home->hasPage(TabNumber::Strikers));
}
