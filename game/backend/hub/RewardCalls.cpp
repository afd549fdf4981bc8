#include "backend/hub/RewardCalls.h"

#include "backend/claims/RewardClaims.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/CloudFunctions.h"
#include "backend/hub/FirebaseHelper.h"
#include "platform/Json.h"
#include "shared/Constants.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/time/Countdown.h"

namespace {

constexpr const char* TryLater = "Try After Sometime !";
constexpr const char* CoinsCurrency = "c"; // value of `RewardReply::currency`
constexpr WaitOptions ClaimTimeout{.seconds = Constants::LOGIN_TIMEOUT_DURATION};

/// Fields of the server's reply to a request for a reward, besides the status.
struct RewardReply {
    std::optional<int> amount;         ///< amount of the reward, or number of videos
    std::string currency;              ///< currency of the amount
    int step = 0;                      ///< step of the reward timeline, from 1
    std::optional<double> nextBonusAt; ///< time of the next daily bonus

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"c", &Me::amount}, {"t", &Me::currency}, {"step", &Me::step}, {"a", &Me::nextBonusAt}};
};

RewardReply rewardIn(const Snapshot& reply) { return reply.as<RewardReply>().value_or(RewardReply{}); }

/// Stores how many reward videos the player has watched today, and returns the reward for the last one.
/// `count` is the number of videos by the game's count.
VideoReward applyVideoReward(const Snapshot& reply, int count) {
    using enum ClaimResult;
    auto reward = rewardIn(reply);
    if (reward.amount && outcomeOf(reply).is(FunctionReply::AlreadyDone)) {
        // Here `amount` is the number of today's videos.
        Prefs::LastDateAds = serverDay() + "," + std::to_string(*reward.amount);
        return {"Already claimed! Come tomorrow!", AlreadyClaimed};
    }
    if (!reward.amount || reward.currency.empty() || !outcomeOf(reply).is(FunctionReply::Done))
        return {TryLater};
    if (reward.step > 0) count = reward.step; // the server's count replaces the game's, which may be wrong
    std::string dayAndCount = Prefs::LastDateAds; // "<server day>,<number of videos on that day>"
    auto day = dayAndCount.substr(0, dayAndCount.find(','));
    Prefs::LastDateAds = day + "," + std::to_string(count);
    bool isGems = reward.currency != CoinsCurrency;
    if (auto* analytics = find<Analytics>())
        analytics->logEarnedVirtualCurrencyEvent(
            isGems ? Constants::CURRENCY_NAME::GEMS : Constants::CURRENCY_NAME::COINS, *reward.amount,
            Constants::PLACEMENT_CURRENCY::REWARDED_TIMELINE, Constants::SOURCE_CURRENCY::ADS);
    return {std::to_string(*reward.amount) + (isGems ? " Gems" : " Coins") + " Added Successfully !",
            Credited, isGems, count};
}

} // namespace

void rewardVideoCompleted(Reply<VideoReward> done, int count) {
    ++count;
    claimReward(
        TimelineVideo, {{"count", count}, {"key", "r" + std::to_string(count)}},
        [=](const Snapshot& reply) { done(applyVideoReward(reply, count)); }, ClaimTimeout);
}

/// Claims the daily bonus, and stores the time of the next one.
void DailyBonus(Reply<ClaimResult> done) {
    auto onReply = [done](const Snapshot& reply) {
        auto outcome = outcomeOf(reply);
        auto nextBonusAt = rewardIn(reply).nextBonusAt;
        bool isCredited = outcome.is(FunctionReply::Done);
        bool isAnswered = isCredited || outcome.is(FunctionReply::AlreadyDone);
        constexpr double LatestTime = 1e18; // larger numbers may not fit into an `int64_t`
        if (!isAnswered || !nextBonusAt || std::abs(*nextBonusAt) > LatestTime)
            return done(ClaimResult::Failed);
        Prefs::Daily_Bonus = std::to_string(int64_t(*nextBonusAt));
        done(isCredited ? ClaimResult::Credited : ClaimResult::AlreadyClaimed);
    };
    // The server ignores these arguments.
    claimReward("onDailyBonusFunc", {{"b", 0}, {"f", 0}, {"tz", ""}}, onReply, ClaimTimeout,
                [done] { done(ClaimResult::Pending); });
}
