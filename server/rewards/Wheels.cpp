#include "records/AuthUser.h"
#include "server/account/Accounts.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/RewardsData.h"
#include "server/numbers/ServerData.h"
#include "server/records/Function.h"
#include "server/rewards/Rewards.h"
#include "server/rewards/Tasks.h"

namespace {

using Config = DailySpinWheelConfig;

struct Spins {
    int64_t dailyCount = 0, luckyCount = 0; ///< number of spins so far
    int64_t lastDailyDay = 0;               ///< day of the last daily spin
    int streak = 0;                         ///< consecutive days with a spin before `lastDailyDay`
    int earlierStreak = 0;                  ///< streak before `lastDailyDay` if the player had missed one day
    int64_t dailyTime = 0, luckyTime = 0;   ///< times of the last daily spin and of the last free lucky spin
    Days::Count videos;                     ///< lucky spins for videos since `luckyTime`

    template <class Me>
    static inline const Field<Me> fields[] = {{"daily", &Me::dailyCount},     {"lucky", &Me::luckyCount},
                                              {"day", &Me::lastDailyDay},     {"streak", &Me::streak},
                                              {"missed", &Me::earlierStreak}, {"dailyTime", &Me::dailyTime},
                                              {"luckyTime", &Me::luckyTime},  {"videos", &Me::videos}};
};

Path spinsOf(const Caller& caller) { return Rewards::pathOf(caller) / "spins"; }
Path bumpersOf(const Caller& caller) { return {"economy", "S", caller.uid, "b"}; }

int64_t wonSpins(Change& change, const Caller& caller, const char* wheel) {
    return change.read<int64_t>(Rewards::wonSpinsOf(caller, wheel));
}
/// Uses up a spin that the player has won. Returns false if there was none.
bool takeWonSpin(Change& change, const Caller& caller, const char* wheel) {
    if (!wonSpins(change, caller, wheel)) return false;
    change.add(Rewards::wonSpinsOf(caller, wheel), -1);
    return true;
}

// The state of the daily and the lucky wheel. Several answers contain these values.

bool isDailyClaimed(Change& change, const Caller& caller, const Spins& spins, int64_t today) {
    return spins.lastDailyDay >= today && !wonSpins(change, caller, "daily");
}
int64_t luckyTime(Change& change, const Caller& caller, const Spins& spins) {
    return wonSpins(change, caller, "lucky") ? 0 : spins.luckyTime;
}

/// Returns the number of consecutive days with a spin before today. Today's spin doesn't change the result.
int streakOn(const Spins& spins, int64_t today) {
    return spins.lastDailyDay >= today       ? spins.streak
           : spins.lastDailyDay == today - 1 ? spins.streak + 1
                                             : 0;
}

/// Returns the bonus for friends in the social network. Only a player who is signed in there gets it. The
/// server can't verify the number of friends, so the configured bonus is small.
int friendsBonus(Change& change, const Caller& caller) {
    if (Accounts::userOf(change, caller.uid).idAt(AuthUser::SocialNetwork).empty()) return 0;
    auto friends = change.read<int64_t>(bumpersOf(caller) / "f");
    int bonus = 0;
    for (auto& [count, amount] : change.data.configured->bData.friendBonuses)
        if (friends >= std::stoi(count)) bonus = amount;
    return bonus;
}

Json payCoins(Change& change, const Caller& caller, int64_t coins) {
    change.add(Accounts::statsOf(caller) / "m" / Accounts::Coins, coins);
    auto reply = success();
    reply["c"] = coins;
    return reply;
}

} // namespace

Json isDailyBonusAvialable(Change& change, const Caller& caller, const Json& arguments) {
    auto& data = *change.data.rewards;
    auto& zone = Rewards::zoneIn(arguments);
    auto& dailyMidnight = data.midnights.dailySpin;
    auto today = Days::today(change, dailyMidnight, zone);
    auto spins = change.read<Spins>(spinsOf(caller));
    auto countToday = [&](const char* name, const std::string& midnight) {
        return change.read<Days::Count>(Rewards::pathOf(caller) / name)
            .on(Days::today(change, midnight, zone));
    };
    auto series = [](const std::vector<int>& amounts) {
        int64_t sum = 0;
        for (int amount : amounts) sum += amount;
        return Json{{"cpv", amounts}, {"totc", sum}, {"totv", amounts.size()}};
    };
    Json state = {
        {"dailyIndex", spins.dailyCount},
        {"spinIndex", spins.luckyCount},
        {"dailyStreak", streakOn(spins, today)},
        {"dailyTimeStamp", spins.dailyTime},
        {"spinTimeStamp", luckyTime(change, caller, spins)},
        {"isDailyClaimed", isDailyClaimed(change, caller, spins, today)},
        {"bumperAvalibale", change.read<int64_t>(Rewards::bumperSpinsOf(caller))},
        {"bumperIndex", change.read<int64_t>(bumpersOf(caller) / "bi")},
        {"GameLaunchRewardAmount", data.gameLaunch},
        {"RewardTimeLinePopupDetails", {{"coins", series(data.freeCoins)}, {"gems", series(data.freeGems)}}},
        {"RewardTimeLinePopupVideoWatchedCountForCoins", countToday("freeCoins", data.midnights.freeSeries)},
        {"RewardTimeLinePopupVideoWatchedCountForGems", countToday("freeGems", data.midnights.freeSeries)},
        {"isGameLaunchRewardActive", int(data.gameLaunch > 0)},
        {"isGameLaunchRewardClaimed", countToday("gameLaunch", data.midnights.gameLaunch) > 0},
        // Today's counts of watched videos. The server determines the day, because the device's clock may be
        // wrong.
        {"luckyVideos", spins.videos.on(Days::today(change, data.midnights.luckyVideos, zone))},
        {"timelineVideos", countToday("timeline", data.midnights.timeline)},
        {"bonusDue", change.read<int64_t>(Rewards::pathOf(caller) / "bonusDue")},
        {"dailyEnds", Days::endOfDay(change, dailyMidnight, zone, spins.lastDailyDay)},
        {"timelineEnds", Days::endOfDay(change, data.midnights.timeline, zone)},
    };
    return {{"data", std::move(state)}};
}

Json claimDailyBonusCoins(Change& change, const Caller& caller, const Json& arguments) {
    auto spins = change.read<Spins>(spinsOf(caller));
    auto today = Days::today(change, change.data.rewards->midnights.dailySpin, Rewards::zoneIn(arguments));
    // True if this claim of today's spin arrives late: another device has already claimed tomorrow's spin.
    // `streak` is 0 then, because today's spin was missing.
    bool isLateClaim =
        change.rewardTime < spins.dailyTime && spins.lastDailyDay == today + 1 && !spins.streak;
    if (spins.lastDailyDay >= today && !isLateClaim && !takeWonSpin(change, caller, "daily"))
        return Rewards::alreadyClaimed();
    Tasks::count(change, caller.uid, TaskEntity::Collect, TaskEntity::DailySpin);
    auto& config = change.data.configured->bData;
    int streak = isLateClaim ? spins.earlierStreak : streakOn(spins, today);
    if (spins.lastDailyDay < today)
        spins.earlierStreak = spins.lastDailyDay == today - 2 ? spins.streak + 1 : 0;
    spins.streak = streak + isLateClaim;
    auto coins = int64_t(Config::nextReward(config.dailyRewards, spins.dailyCount)) +
                 Config::nextReward(config.streakBonuses, streak) + friendsBonus(change, caller);
    ++spins.dailyCount;
    spins.lastDailyDay = std::max(spins.lastDailyDay, today);
    spins.dailyTime = std::max(spins.dailyTime, change.rewardTime);
    change.set(spinsOf(caller), recordJson(spins));
    auto reply = payCoins(change, caller, coins);
    reply["isDailyClaimed"] = isDailyClaimed(change, caller, spins, today);
    return reply;
}

Json claimSpinsCoins(Change& change, const Caller& caller, const Json& arguments) {
    auto spins = change.read<Spins>(spinsOf(caller));
    auto& config = change.data.configured->bData;
    auto today = Days::today(change, change.data.rewards->midnights.luckyVideos, {});
    if (readOrRefuse<int>(Tree::member(arguments, "wv")) > 0) {
        if (spins.videos.on(today) >= config.videoSpins) return Rewards::alreadyClaimed();
        spins.videos.add(today);
    } else if (auto due = spins.luckyTime + config.freeSpinMinutes * int64_t(60000) - 1000;
               change.now >= due) {
        // The server accepts the spin one second early, because the client's clock may be slightly ahead.
        spins.luckyTime = std::max(due, change.rewardTime);
        spins.videos.count = 0;
    } else if (!takeWonSpin(change, caller, "lucky")) {
        return Rewards::alreadyClaimed();
    }
    Tasks::count(change, caller.uid, TaskEntity::Collect, TaskEntity::LuckySpin);
    auto coins = Config::nextReward(config.luckyRewards, spins.luckyCount++);
    change.set(spinsOf(caller), recordJson(spins));
    auto reply = payCoins(change, caller, coins);
    reply["wv"] = spins.videos.on(today);
    reply["spinTimeStamp"] = luckyTime(change, caller, spins);
    return reply;
}

Json claimBumberSpinCoins(Change& change, const Caller& caller, const Json&) {
    auto bumperSpins = Rewards::bumperSpinsOf(caller);
    if (change.read<int64_t>(bumperSpins) <= 0) return Rewards::alreadyClaimed();
    Tasks::count(change, caller.uid, TaskEntity::Collect, TaskEntity::BumperSpin);
    auto left = change.add(bumperSpins, -1), index = change.add(bumpersOf(caller) / "bi", 1);
    auto reply =
        payCoins(change, caller, Config::nextReward(change.data.configured->bData.bumperRewards, index - 1));
    reply["ba"] = left;
    reply["bi"] = index;
    return reply;
}
