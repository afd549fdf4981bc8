#include "server/account/Accounts.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/RewardsData.h"
#include "server/numbers/ServerData.h"
#include "server/records/Function.h"
#include "server/rewards/Rewards.h"
#include "server/rewards/Tasks.h"
#include "time/Spans.h"

// The daily rewards for watching videos, and the daily bonus. The server can't verify that a video was
// watched, so the number of rewards a day is limited.

namespace {

/// Adds 1 to today's count of a reward. Returns the old count, or nothing if the player has already received
/// the reward `limit` times today.
std::optional<int> countClaim(Change& change, const Caller& caller, const char* name, int64_t today,
                              size_t limit) {
    auto path = Rewards::pathOf(caller) / name;
    auto count = change.read<Days::Count>(path);
    int claimedBefore = count.on(today);
    if (size_t(claimedBefore) >= limit) return {};
    count.add(today);
    change.set(path, recordJson(count));
    return claimedBefore;
}

void pay(Change& change, const Caller& caller, bool inGems, int64_t amount) {
    change.add(Accounts::statsOf(caller) / "m" / (inGems ? Accounts::Gems : Accounts::Coins), amount);
}

/// Pays the player the reward for a video that they have chosen to watch.
void payForVideo(Change& change, const Caller& caller, bool inGems, int64_t amount) {
    pay(change, caller, inGems, amount);
    if (!inGems) Tasks::count(change, caller.uid, TaskEntity::Collect, TaskEntity::CoinsForVideos);
}

} // namespace

Json onRewardTimeLinePopup(Change& change, const Caller& caller, const Json& arguments) {
    auto& data = *change.data.rewards;
    bool inGems = readOrRefuse<int>(Tree::member(arguments, "type")) == 1;
    auto& amounts = inGems ? data.freeGems : data.freeCoins;
    auto today = Days::today(change, data.midnights.freeSeries, Rewards::zoneIn(arguments));
    auto claimedBefore = countClaim(change, caller, inGems ? "freeGems" : "freeCoins", today, amounts.size());
    if (!claimedBefore) return Rewards::alreadyClaimed({{"count", amounts.size()}});
    int amount = amounts[size_t(*claimedBefore)];
    payForVideo(change, caller, inGems, amount);
    return {{"s", true}, {"m", 200}, {"count", *claimedBefore + 1}, {"rewardAmont", amount}};
}

Json onRewardGameLaunch(Change& change, const Caller& caller, const Json& arguments) {
    auto& data = *change.data.rewards;
    auto today = Days::today(change, data.midnights.gameLaunch, Rewards::zoneIn(arguments));
    if (!countClaim(change, caller, "gameLaunch", today, data.gameLaunch > 0))
        return Rewards::alreadyClaimed();
    payForVideo(change, caller, false, data.gameLaunch);
    return success();
}

/// Pays the reward for the next video of the day. The client may have shown an outdated reward, so the answer
/// contains the reward that was paid.
Json onRewardFuncTimeLine(Change& change, const Caller& caller, const Json&) {
    auto& steps = change.data.configured->timeline;
    auto today = Days::today(change, change.data.rewards->midnights.timeline, {});
    auto claimedBefore = countClaim(change, caller, "timeline", today, steps.size());
    if (!claimedBefore) return Rewards::alreadyClaimed({{"c", steps.size()}});
    auto& step = steps[size_t(*claimedBefore)];
    payForVideo(change, caller, step.inGems, step.amount);
    return {{"s", true},
            {"m", 200},
            {"c", step.amount},
            {"t", step.inGems ? "g" : "c"},
            {"step", *claimedBefore + 1}};
}

Json onDailyBonusFunc(Change& change, const Caller& caller, const Json&) {
    auto path = Rewards::pathOf(caller) / "bonusDue";
    auto due = change.read<int64_t>(path);
    if (change.now < due) return Rewards::alreadyClaimed({{"a", due}});
    // The next bonus is due after only 20 hours, so a player who comes at the same time every day is never a
    // minute too early.
    auto next = std::max(due, change.rewardTime) + 20 * Span::Hour;
    change.set(path, next);
    pay(change, caller, false, change.data.configured->daily_bonus);
    return {{"s", true}, {"m", 200}, {"a", next}};
}
