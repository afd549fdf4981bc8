#include "server/account/OwnedAssets.h"
#include "server/numbers/RewardsData.h"
#include "server/numbers/ServerData.h"
#include "server/records/Function.h"
#include "server/rewards/Rewards.h"

namespace {

/// States of an item of the welcome week in the answer to the client: for a later day, missed, or received.
constexpr const char *ToCome = "0", *Missed = "1", *Given = "2";
/// Status codes of the answer.
constexpr int GivenNow = 200, GivenBefore = 201, WeekIsOver = 202;

struct Week {
    int64_t firstDay = 0;          ///< first day of the week
    std::vector<int> rewardedDays; ///< days on which the player came, starting from 1

    template <class Me>
    static inline const Field<Me> fields[] = {{"first", &Me::firstDay}, {"given", &Me::rewardedDays}};
};

} // namespace

/// Gives the player today's item, unless they have already received it. Items of missed days can be bought.
Json sevenDayReward(Change& change, const Caller& caller, const Json& arguments) {
    auto& assets = change.data.rewards->welcomeWeek;
    auto path = Rewards::pathOf(caller) / "week";
    auto week = change.read<Week>(path);
    auto& midnight = change.data.rewards->midnights.welcomeWeek;
    auto& zone = Rewards::zoneIn(arguments);
    auto today = Days::today(change, midnight, zone);
    if (!week.firstDay) week.firstDay = today;
    // If the player travels west, the date may go back. The same day isn't rewarded again.
    int lastRewarded = week.rewardedDays.empty() ? 0 : week.rewardedDays.back();
    int dayCount = int(assets.size());
    int daysPassed = int(std::min<int64_t>(today - week.firstDay, dayCount));
    int day = std::max(daysPassed + 1, lastRewarded); // starts from 1
    bool isOver = day > dayCount, isNew = !isOver && day > lastRewarded;

    // "d1", "d2" and so on are the ids of the items. Each id is also the key of its item's state.
    Json days = {{"cday", "d" + std::to_string(day)}};
    for (int itemDay = 1; itemDay <= dayCount; ++itemDay) {
        int id = assets[size_t(itemDay - 1)];
        bool isGiven = std::ranges::count(week.rewardedDays, itemDay) != 0;
        bool isMissed = itemDay < day && !isGiven;
        if (isMissed && OwnedAssets::progressOf(change, caller.uid, id).status == AssetConfig::Locked)
            OwnedAssets::addPieces(change, caller.uid, id, 1); // one piece puts the item on sale
        if (itemDay == day && isNew) {
            week.rewardedDays.push_back(day);
            OwnedAssets::grant(change, caller.uid, id);
            isGiven = true;
        }
        days["d" + std::to_string(itemDay)] = std::to_string(id);
        auto* unreceivedState = isMissed ? Missed : ToCome;
        days[std::to_string(id)] = isGiven ? Given : unreceivedState;
    }
    if (isNew) change.set(path, recordJson(week));
    if (isOver) return {{"s", true}, {"c", WeekIsOver}};
    // If the player has travelled west, the last rewarded day can be tomorrow's date. Then "ends" is the end
    // of that day.
    return {{"s", true},
            {"c", isNew ? GivenNow : GivenBefore},
            {"ends", Days::endOfDay(change, midnight, zone, week.firstDay + day - 1)},
            {"data", std::move(days)}};
}
