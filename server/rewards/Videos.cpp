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

/// Status code in the answers ("m") if the reward was paid.
constexpr int RewardPaid = 200;

/// Adds 1 to today's count of a reward. Returns the old count, or nothing if the player has already received
/// the reward `limit` times today.
std::optional<int> countClaim(Change& change, const Caller& caller, const char* name, int64_t today,
                              size_t limit) {
    auto path = Rewards::pathOf(caller) / name;
    auto count = change.read<Days::Count>(path);
    int claimedBefore = count.countOn(today);
    if (size_t(claimedBefore) >= limit) return {};
    count.add(today);
    change.set(path, recordJson(count));
    return claimedBefore;
}

/// Pays the player coins for a video that they have chosen to watch.
void payCoinsForVideo(Change& change, const Caller& caller, int64_t amount) {
    change.add(Rewards::balancesOf(caller) / Accounts::Coins, amount);
    Tasks::count(change, caller.uid, TaskEntity::Collect, TaskEntity::CoinsForVideos);
}

void payForVideo(Change& change, const Caller& caller, bool inGems, int64_t amount) {
    if (inGems)
        change.add(Rewards::balancesOf(caller) / Accounts::Gems, amount);
    else
        payCoinsForVideo(change, caller, amount);
}

} // namespace

/// Pays free coins or gems for a video. Each further video of the day has its own reward.
Json onRewardTimeLinePopup(Change& change, const Caller& caller, const Json& arguments) {
    constexpr int Gems = 1;
    auto& data = *change.data.rewards;
    bool inGems = readOrRefuse<int>(Tree::member(arguments, "type")) == Gems;
    auto& amounts = inGems ? data.freeGems : data.freeCoins;
    auto today = Days::today(change, data.midnights.freeSeries, Rewards::zoneIn(arguments));
    auto claimedBefore = countClaim(change, caller, inGems ? "freeGems" : "freeCoins", today, amounts.size());
    if (!claimedBefore) return Rewards::alreadyClaimed({{"count", amounts.size()}});
    int amount = amounts[size_t(*claimedBefore)];
    payForVideo(change, caller, inGems, amount);
    return {{"s", true}, {"m", RewardPaid}, {"count", *claimedBefore + 1}, {"rewardAmont", amount}};
}

/// Pays the reward for a video at the start of the game, once a day. There is none if its amount is 0.
Json onRewardGameLaunch(Change& change, const Caller& caller, const Json& arguments) {
    auto& data = *change.data.rewards;
    auto today = Days::today(change, data.midnights.gameLaunch, Rewards::zoneIn(arguments));
    size_t mostClaims = data.gameLaunch > 0 ? 1 : 0;
    if (!countClaim(change, caller, "gameLaunch", today, mostClaims)) return Rewards::alreadyClaimed();
    payCoinsForVideo(change, caller, data.gameLaunch);
    return success();
}

/// Pays the reward for the next video of the day. The client may have shown an outdated reward, so the answer
/// contains the reward that was paid.
Json onRewardFuncTimeLine(Change& change, const Caller& caller, const Json&) {
    auto& steps = change.data.configured->timeline;
    auto today = Days::today(change, change.data.rewards->midnights.timeline, /*zone: UTC*/ {});
    auto claimedBefore = countClaim(change, caller, "timeline", today, steps.size());
    if (!claimedBefore) return Rewards::alreadyClaimed({{"c", steps.size()}});
    auto& step = steps[size_t(*claimedBefore)];
    payForVideo(change, caller, step.isInGems, step.amount);
    return {{"s", true},
            {"m", RewardPaid},
            {"c", step.amount},
            {"t", step.isInGems ? "g" : "c"},
            {"step", *claimedBefore + 1}};
}

/// Pays the daily bonus, for which no video is needed. The answer contains the time of the next one.
Json onDailyBonusFunc(Change& change, const Caller& caller, const Json&) {
    auto path = Rewards::pathOf(caller) / "bonusDue";
    auto due = change.read<int64_t>(path);
    if (change.now < due) return Rewards::alreadyClaimed({{"a", due}});
    // The request may arrive late. So the time until the next bonus begins when the player took this one, not
    // when the server handles the request.
    auto takenAt = std::max(due, change.rewardTime);
    // The next bonus is due after only 20 hours, so a player who comes at the same time every day is never a
    // minute too early.
    auto next = takenAt + 20 * Span::Hour;
    change.set(path, next);
    change.add(Rewards::balancesOf(caller) / Accounts::Coins, change.data.configured->daily_bonus);
    return {{"s", true}, {"m", RewardPaid}, {"a", next}};
}
