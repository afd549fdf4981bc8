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
constexpr WaitOptions Waiting{.seconds = Constants::LOGIN_TIMEOUT_DURATION};

/// Fields of the server's reply to a request for a reward, besides the status.
struct Granted {
    std::optional<int> c;    ///< amount of the reward, or number of videos
    std::string t;           ///< currency of the amount
    int step = 0;            ///< step of the reward timeline, from 1
    std::optional<double> a; ///< time of the next daily bonus

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"c", &Me::c}, {"t", &Me::t}, {"step", &Me::step}, {"a", &Me::a}};
};

Granted grantedIn(const Snapshot& reply) { return reply.as<Granted>().value_or(Granted{}); }

VideoReward bookVideo(const Snapshot& reply, int count) {
    using enum Claim;
    auto granted = grantedIn(reply);
    if (granted.c && outcomeOf(reply).is(FunctionReply::DoneBefore)) {
        Prefs::LastDateAds = serverDay() + "," + std::to_string(*granted.c);
        return {"Already claimed! Come tomorrow!", AlreadyClaimed};
    }
    if (!granted.c || granted.t.empty() || !outcomeOf(reply).is(FunctionReply::Done)) return {TryLater};
    if (granted.step > 0) count = granted.step; // the server's count replaces the game's, which may be wrong
    std::string last = Prefs::LastDateAds;
    Prefs::LastDateAds = last.substr(0, last.find(',')) + "," + std::to_string(count);
    bool isGems = granted.t != "c";
    if (auto* analytics = find<Analytics>())
        analytics->logEarnedVirtualCurrencyEvent(
            isGems ? Constants::CURRENCY_NAME::GEMS : Constants::CURRENCY_NAME::COINS, *granted.c,
            Constants::PLACEMENT_CURRENCY::REWARDED_TIMELINE, Constants::SOURCE_CURRENCY::ADS);
    return {std::to_string(*granted.c) + (isGems ? " Gems" : " Coins") + " Added Successfully !", Credited,
            isGems, count};
}

} // namespace

void rewardVideoCompleted(Reply<VideoReward> done, int count) {
    ++count;
    claimReward(
        TimelineVideo, {{"count", count}, {"key", "r" + std::to_string(count)}},
        [=](const Snapshot& reply) { done(bookVideo(reply, count)); }, Waiting);
}

void DailyBonus(Reply<Claim> done) {
    auto take = [done](const Snapshot& reply) {
        auto outcome = outcomeOf(reply);
        auto next = grantedIn(reply).a;
        bool isCredited = outcome.is(FunctionReply::Done);
        if (!next || std::abs(*next) > 1e18 || (!isCredited && !outcome.is(FunctionReply::DoneBefore)))
            return done(Claim::Failed);
        Prefs::Daily_Bonus = std::to_string(int64_t(*next));
        done(isCredited ? Claim::Credited : Claim::AlreadyClaimed);
    };
    claimReward("onDailyBonusFunc", {{"b", 0}, {"f", 0}, {"tz", ""}}, take, Waiting,
                [done] { done(Claim::Follows); });
}
