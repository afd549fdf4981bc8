#include "server/account/OwnedAssets.h"
#include "server/numbers/RewardsData.h"
#include "server/numbers/ServerData.h"
#include "server/records/Function.h"
#include "server/rewards/Rewards.h"

namespace {

/// States of an item of the welcome week in the answer to the client: for a later day, missed, or received.
constexpr const char *ToCome = "0", *Missed = "1", *Given = "2";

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
    int day =
        std::max(int(std::min<int64_t>(today - week.firstDay, int64_t(assets.size()))) + 1, lastRewarded);
    bool isOver = day > int(assets.size()), isNew = !isOver && day > lastRewarded;

    Json days = {{"cday", "d" + std::to_string(day)}};
    for (int i = 1; i <= int(assets.size()); ++i) {
        int id = assets[size_t(i - 1)];
        bool isGiven = std::ranges::count(week.rewardedDays, i) != 0;
        if (i < day && !isGiven && OwnedAssets::of(change, caller.uid, id).status == AssetConfig::Locked)
            OwnedAssets::addPieces(change, caller.uid, id, 1);
        if (i == day && isNew) {
            week.rewardedDays.push_back(day);
            OwnedAssets::grant(change, caller.uid, id);
            isGiven = true;
        }
        days["d" + std::to_string(i)] = std::to_string(id);
        days[std::to_string(id)] = isGiven ? Given : i < day ? Missed : ToCome;
    }
    if (isNew) change.set(path, recordJson(week));
    if (isOver) return {{"s", true}, {"c", 202}};
    return {{"s", true},
            {"c", isNew ? 200 : 201},
            {"ends", Days::endOfDay(change, midnight, zone, week.firstDay + day - 1)},
            {"data", std::move(days)}};
}
