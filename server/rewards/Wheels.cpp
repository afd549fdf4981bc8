#include "records/AuthUser.h"
#include "server/account/Accounts.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/RewardsData.h"
#include "server/numbers/ServerData.h"
#include "server/records/Function.h"
#include "server/rewards/Rewards.h"
#include "server/rewards/Tasks.h"
#include "time/Spans.h"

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

/// Returns the path of the record with the player's bumper spins, and with their number of friends in the
/// social network.
Path bumpersOf(const Caller& caller) { return {"economy", "S", caller.uid, "b"}; }
/// Keys in that record. `BumpersUsedKey` is the number of bumper spins so far.
constexpr const char *BumpersUsedKey = "bi", *FriendsKey = "f";

/// Wheels whose spins a player can win.
constexpr const char *DailyWheel = "daily", *LuckyWheel = "lucky";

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

/// Returns whether the player has used up today's spin and all daily spins that they have won.
bool isDailyClaimed(Change& change, const Caller& caller, const Spins& spins, int64_t today) {
    return spins.lastDailyDay >= today && !wonSpins(change, caller, DailyWheel);
}
/// Returns the time of the last free lucky spin. Returns 0 if the player has won a spin, so that clients
/// offer it at once.
int64_t luckyTime(Change& change, const Caller& caller, const Spins& spins) {
    return wonSpins(change, caller, LuckyWheel) ? 0 : spins.luckyTime;
}

/// Returns the number of consecutive days with a spin before today. Today's spin doesn't change the result.
int streakOn(const Spins& spins, int64_t today) {
    if (spins.lastDailyDay >= today) return spins.streak;
    bool hadSpinYesterday = spins.lastDailyDay == today - 1;
    return hadSpinYesterday ? spins.streak + 1 : 0;
}

/// Returns the bonus for friends in the social network. Only a player who is signed in there gets it. The
/// server can't verify the number of friends, so the configured bonus is small.
int friendsBonus(Change& change, const Caller& caller) {
    if (Accounts::userOf(change, caller.uid).idAt(AuthUser::SocialNetwork).empty()) return 0;
    auto friends = change.read<int64_t>(bumpersOf(caller) / FriendsKey);
    int bonus = 0;
    for (auto& [neededFriends, amount] : change.data.configured->bData.friendBonuses)
        if (friends >= std::stoi(neededFriends)) bonus = amount;
    return bonus;
}

/// Pays the reward of a spin, and returns the answer for the client.
Json payCoins(Change& change, const Caller& caller, int64_t coins) {
    change.add(Rewards::balancesOf(caller) / Accounts::Coins, coins);
    auto reply = success();
    reply["c"] = coins;
    return reply;
}

} // namespace

/// Returns which daily rewards the player can get now.
Json isDailyBonusAvialable(Change& change, const Caller& caller, const Json& arguments) {
    auto& data = *change.data.rewards;
    auto& zone = Rewards::zoneIn(arguments);
    auto& dailyMidnight = data.midnights.dailySpin;
    auto today = Days::today(change, dailyMidnight, zone);
    auto spins = change.read<Spins>(spinsOf(caller));
    auto countToday = [&](const char* name, const std::string& midnight) {
        return change.read<Days::Count>(Rewards::pathOf(caller) / name)
            .countOn(Days::today(change, midnight, zone));
    };
    // The rewards for the videos of a day, with their sum and number.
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
        {"bumperIndex", change.read<int64_t>(bumpersOf(caller) / BumpersUsedKey)},
        {"GameLaunchRewardAmount", data.gameLaunch},
        {"RewardTimeLinePopupDetails", {{"coins", series(data.freeCoins)}, {"gems", series(data.freeGems)}}},
        {"RewardTimeLinePopupVideoWatchedCountForCoins", countToday("freeCoins", data.midnights.freeSeries)},
        {"RewardTimeLinePopupVideoWatchedCountForGems", countToday("freeGems", data.midnights.freeSeries)},
        {"isGameLaunchRewardActive", int(data.gameLaunch > 0)},
        {"isGameLaunchRewardClaimed", countToday("gameLaunch", data.midnights.gameLaunch) > 0},
        // Today's counts of watched videos. The server determines the day, because the device's clock may be
        // wrong.
        {"luckyVideos", spins.videos.countOn(Days::today(change, data.midnights.luckyVideos, zone))},
        {"timelineVideos", countToday("timeline", data.midnights.timeline)},
        {"bonusDue", change.read<int64_t>(Rewards::pathOf(caller) / "bonusDue")},
        {"dailyEnds", Days::endOfDay(change, dailyMidnight, zone, spins.lastDailyDay)},
        {"timelineEnds", Days::endOfDay(change, data.midnights.timeline, zone)},
    };
    return {{"data", std::move(state)}};
}

/// Pays the reward of a spin of the daily wheel. The reward includes a bonus for consecutive days.
Json claimDailyBonusCoins(Change& change, const Caller& caller, const Json& arguments) {
    auto spins = change.read<Spins>(spinsOf(caller));
    auto today = Days::today(change, change.data.rewards->midnights.dailySpin, Rewards::zoneIn(arguments));
    // True if this claim of today's spin arrives late: another device has already claimed tomorrow's spin.
    // `streak`, the number of consecutive days with a spin before the last one, is 0 then, because today's
    // spin was missing.
    bool isTomorrowClaimed = spins.lastDailyDay == today + 1;
    bool wasEarnedBefore = change.rewardTime < spins.dailyTime;
    bool isLateClaim = isTomorrowClaimed && wasEarnedBefore && !spins.streak;
    bool isNewDay = spins.lastDailyDay < today;
    bool isFreeSpin = isNewDay || isLateClaim;
    // Any further spin of the day uses up a spin that the player has won.
    if (!isFreeSpin && !takeWonSpin(change, caller, DailyWheel)) return Rewards::alreadyClaimed();
    Tasks::count(change, caller.uid, TaskEntity::Collect, TaskEntity::DailySpin);
    auto& config = change.data.configured->bData;
    int streak = isLateClaim ? spins.earlierStreak : streakOn(spins, today);
    if (isNewDay) {
        // If the claim of yesterday's spin arrives later, the player gets their streak back.
        bool isOnlyYesterdayMissing = spins.lastDailyDay == today - 2;
        spins.earlierStreak = isOnlyYesterdayMissing ? spins.streak + 1 : 0;
    }
    spins.streak = isLateClaim ? streak + 1 : streak; // after a late claim, the last spin is tomorrow's
    // `nextReward` takes the rewards from a list, one after the other.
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

/// Pays the reward of a spin of the lucky wheel. The player gets such spins for free after some time, for
/// watched videos, and as prizes.
Json claimSpinsCoins(Change& change, const Caller& caller, const Json& arguments) {
    auto spins = change.read<Spins>(spinsOf(caller));
    auto& config = change.data.configured->bData;
    auto today = Days::today(change, change.data.rewards->midnights.luckyVideos, /*zone: UTC*/ {});
    bool isForVideo = readOrRefuse<int>(Tree::member(arguments, "wv")) > 0; // "watched video"
    // The server accepts a free spin one second early, because the client's clock may be slightly ahead.
    auto freeSpinDue = spins.luckyTime + config.freeSpinMinutes * Span::Minute - Span::Second;
    if (isForVideo) {
        if (spins.videos.countOn(today) >= config.videoSpins) return Rewards::alreadyClaimed();
        spins.videos.add(today);
    } else if (change.now >= freeSpinDue) {
        // The wait for the next free spin begins when the player took this one, even if the claim arrives
        // late.
        spins.luckyTime = std::max(freeSpinDue, change.rewardTime);
        spins.videos.count = 0; // after a free spin, the player can watch videos for spins again
    } else if (!takeWonSpin(change, caller, LuckyWheel)) {
        return Rewards::alreadyClaimed();
    }
    Tasks::count(change, caller.uid, TaskEntity::Collect, TaskEntity::LuckySpin);
    auto coins = Config::nextReward(config.luckyRewards, spins.luckyCount);
    ++spins.luckyCount;
    change.set(spinsOf(caller), recordJson(spins));
    auto reply = payCoins(change, caller, coins);
    reply["wv"] = spins.videos.countOn(today);
    reply["spinTimeStamp"] = luckyTime(change, caller, spins); // 0 if the player has won another spin
    return reply;
}

/// Pays the reward of a bumper spin, an extra spin that the player has bought or won.
Json claimBumberSpinCoins(Change& change, const Caller& caller, const Json&) {
    auto bumperSpins = Rewards::bumperSpinsOf(caller);
    if (change.read<int64_t>(bumperSpins) <= 0) return Rewards::alreadyClaimed();
    Tasks::count(change, caller.uid, TaskEntity::Collect, TaskEntity::BumperSpin);
    auto spinsLeft = change.add(bumperSpins, -1),
         spinsUsed = change.add(bumpersOf(caller) / BumpersUsedKey, 1);
    auto spinsBefore = spinsUsed - 1;
    auto& rewards = change.data.configured->bData.bumperRewards;
    auto reply = payCoins(change, caller, Config::nextReward(rewards, spinsBefore));
    reply["ba"] = spinsLeft;
    reply["bi"] = spinsUsed;
    return reply;
}
