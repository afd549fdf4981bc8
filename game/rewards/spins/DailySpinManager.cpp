#include "rewards/spins/DailySpinManager.h"

#include "backend/claims/RewardClaims.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/CloudFunctions.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/PurchaseCredits.h"
#include "platform/Json.h"
#include "platform/Numbers.h"
#include "rewards/spins/RewardReminders.h"
#include "rewards/spins/SpinPrefs.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "time/Spans.h"
#include "time/TimeZones.h"

namespace {

/// Keys that the server's reply must have. A reply without one of them is ignored.
constexpr const char* RequiredKeys[] = {"dailyIndex",
                                        "spinIndex",
                                        "dailyStreak",
                                        "isDailyClaimed",
                                        "bumperAvalibale",
                                        "bumperIndex",
                                        "GameLaunchRewardAmount",
                                        "RewardTimeLinePopupDetails",
                                        "RewardTimeLinePopupVideoWatchedCountForCoins",
                                        "RewardTimeLinePopupVideoWatchedCountForGems",
                                        "isGameLaunchRewardActive",
                                        "isGameLaunchRewardClaimed"};

/// Returns the player's state from the server's reply, or null if one of the `RequiredKeys` keys is missing.
const Json* stateIn(const Snapshot& reply) {
    if (!reply.ok() || !reply.value().is_object() || reply.value().empty()) return nullptr;
    auto& state = std::prev(reply.value().end()).value(); // the last member has the state, whatever its key
    if (!state.is_object()) return nullptr;
    for (auto* key : RequiredKeys)
        if (!state.contains(key)) return nullptr;
    return &state;
}

/// Arguments of `DailySpinManager::LuckySpin` for a spin that the player got for watching a video.
Json videoSpinArguments() { return {{"wv", 1}}; }

Json timeZoneArguments() { return {{"tz", TimeZones::getTimeZone()}}; }

} // namespace

DailySpinManager::DailySpinManager() { provide(*this); }

void DailySpinManager::started() {
    // `getBumperShop` is the shop's pack of spins for the bumper wheel.
    purchaseCredits().onPurchaseCredited.connect(this, [this](const std::string& product) {
        if (product == getBumperShop().skuid) Update_BumperSpinCount();
    });
    find<RewardClaims>()->onDailyRewardsOutdated.connect(this, [this] { refetchState(); });
    freshState.keepOnDevice(dailySpinStats, Prefs::WheelState, onChanged);
}

void DailySpinManager::isDailyBonusAvailable(Reply<bool> done) {
    auto onReply = [=, this, user = hub().getCurrentUserId()](const Snapshot& reply) {
        done(user == hub().getCurrentUserId() && applyReply(reply));
    };
    cloud().call("RewardDailyBonusFunctions-isDailyBonusAvialable", timeZoneArguments(), {this, onReply});
}

bool DailySpinManager::applyReply(const Snapshot& reply) {
    auto* state = stateIn(reply);
    auto spins = state ? readRecord<DailySpinStats>(*state) : Reading<DailySpinStats>();
    auto status = state ? readRecord<DailyBonusPojo>(*state) : Reading<DailyBonusPojo>();
    if (!spins || !status) return false;
    if (dailySpinStats) spins->fbFriends = dailySpinStats->fbFriends; // the reply doesn't contain it
    Prefs::VideoWatch = spins->luckyVideos;
    // The day, and the number of videos watched on it in the rewards' timeline.
    Prefs::LastDateAds = serverDay() + "," + std::to_string(status->timelineVideos);
    // The time of the next daily bonus. 0 before the first bonus.
    if (status->bonusDue) Prefs::Daily_Bonus = std::to_string(status->bonusDue);
    // Requests the state again at the earlier of these two times.
    freshState.setExpiry(std::min(status->dailyEnds, status->timelineEnds));
    dailySpinStats = *spins;
    dailyBonusStatus = *status;
    onChanged();
    return true;
}

void DailySpinManager::forget() {
    dailySpinStats.reset();
    dailyBonusStatus.reset();
    freshState.setExpiry(0);
    onChanged();
}

// --- The wheels

void DailySpinManager::claimSpin(const char* function, Json&& arguments,
                                 std::function<void(const Json&)> updateStats, Reply<int, int> done) {
    constexpr double ReplyTimeout = 10;
    auto applyResult = [=, this](const Json& reply) {
        if (dailySpinStats) updateStats(reply);
        onChanged();
    };
    auto hasTimedOut = std::make_shared<bool>(false);
    auto onReply = [=, this](const Snapshot& reply) {
        auto outcome = outcomeOf(reply);
        bool isPaid = outcome.is(FunctionReply::Done), wasClaimed = outcome.is(FunctionReply::AlreadyDone);
        // After a timeout, the state was only estimated. If the spin was already claimed, it was outdated.
        if (*hasTimedOut || wasClaimed)
            refetchState();
        else if (isPaid)
            applyResult(reply.value());
        int code = isPaid ? Credited : wasClaimed ? AlreadyClaimed : Failed;
        int coins = isPaid ? reply.value().value("c", 0) : 0;
        done(code, coins); // ignored after a timeout, because `onTimeout` has already called `done`
    };
    auto onTimeout = [=, user = hub().getCurrentUserId()] {
        *hasTimedOut = true;
        if (user == hub().getCurrentUserId()) applyResult(Json::object()); // estimates the new state
        done(Follows, 0);                                                  // the coins are credited later
    };
    claimReward(function, std::move(arguments), onReply, {.seconds = ReplyTimeout}, onTimeout);
}

void DailySpinManager::claimDailyWheelBonus(Reply<int, int> done) {
    auto updateStats = [this](auto& reply) {
        dailySpinStats->isDailySpinAlreadyClaimed = reply.value("isDailyClaimed", true);
        // If the server is slow, `reply` is empty, and the known state may be from an earlier day.
        bool isFromEarlierDay = dailySpinStats->dailyEnds <= serverNow();
        if (isFromEarlierDay) dailySpinStats->dailyEnds = serverNow() + Span::Day; // an estimate
        ++dailySpinStats->dailySpinIndex;
        RewardReminders::cancel(Prefs::IsDailyNotifyMe);
    };
    claimSpin("claimDailyBonusCoins", timeZoneArguments(), updateStats, std::move(done));
}

void DailySpinManager::claimLuckyBoxBonus(bool forVideo, Reply<int, int> done) {
    auto updateStats = [this, forVideo](auto& reply) {
        ++dailySpinStats->luckySpinIndex;
        // The server counts the videos that the player has watched for spins ("wv").
        int estimatedVideos = forVideo ? dailySpinStats->luckyVideos : 0; // a free spin resets the count
        dailySpinStats->luckyVideos = reply.value("wv", estimatedVideos);
        Prefs::VideoWatch = dailySpinStats->luckyVideos;
        if (forVideo) return;
        dailySpinStats->luckySpinTimestamp = reply.value("spinTimeStamp", serverNow());
        RewardReminders::cancel(Prefs::IsLuckyNotifyMe);
    };
    claimSpin(LuckySpin, forVideo ? videoSpinArguments() : Json::object(), updateStats, std::move(done));
}

void DailySpinManager::claimWithoutWheel() {
    constexpr bool IsReward = true; // if the prize arrives late, a message is shown then
    find<RewardClaims>()->add(LuckySpin, videoSpinArguments(), {}, {}, IsReward);
}

void DailySpinManager::claimBumperBoxBonus(Reply<int, int> done) {
    auto updateStats = [this](auto& reply) {
        auto& stats = *dailySpinStats;
        // The reply has the numbers of spins that are left ("ba") and used ("bi").
        stats.bumperAvalibale = reply.value("ba", stats.bumperAvalibale - 1);
        stats.bumperIndex = reply.value("bi", stats.bumperIndex + 1);
    };
    claimSpin("claimBumberSpinCoins", timeZoneArguments(), updateStats, std::move(done));
}

std::optional<DailySpinWheelConfig> DailySpinManager::getDailySpinWheelConfig() {
    return readRecordText<DailySpinWheelConfig>(Prefs::DailyBonusInfo.get());
}

bool DailySpinManager::Check_SpinConfigFault(int wheel) {
    bool isKnownWheel = wheel >= DailySpinWheelConfig::Daily && wheel <= DailySpinWheelConfig::Bumper;
    if (!isKnownWheel) return false; // the wheels' screen replaces an unknown wheel by a known one
    auto config = getDailySpinWheelConfig();
    if (!config || config->rewards(wheel).empty() || config->segments(wheel).empty()) return true;
    return wheel == DailySpinWheelConfig::Daily && config->streakBonuses.empty();
}

bool DailySpinManager::isDailySpinUsed() const {
    return dailySpinStats && dailySpinStats->isDailySpinAlreadyClaimed &&
           serverNow() < dailySpinStats->dailyEnds;
}

int64_t DailySpinManager::RemainingTime_ForLuckySpin() const {
    auto config = getDailySpinWheelConfig();
    if (!dailySpinStats || !config) return 0;
    return dailySpinStats->luckySpinTimestamp + config->freeSpinMinutes * Span::Minute - serverNow();
}

int DailySpinManager::luckyVideosLeft() const {
    auto config = getDailySpinWheelConfig();
    if (!config) return 0;
    // These videos were watched, but the server hasn't counted them yet.
    int unansweredClaims = find<RewardClaims>()->count(LuckySpin);
    return std::max(0, config->videoSpins - Prefs::VideoWatch - unansweredClaims);
}

BumperShop DailySpinManager::getBumperShop() {
    return readRecordText<BumperShop>(Prefs::BumperShop.get()).value_or(BumperShop{});
}

// --- The daily bonus

int64_t DailySpinManager::RemainingTime_ForDailyBonus() {
    return numberOf<int64_t>(Prefs::Daily_Bonus.get()).value_or(0) - serverNow();
}

// --- The timeline

int DailySpinManager::CheckDailyAdsUtc() const {
    std::string saved = Prefs::LastDateAds; // the day, a comma and the number of videos
    auto comma = saved.find(',');
    bool isToday = saved.substr(0, comma) == serverDay();
    return isToday ? std::atoi(saved.c_str() + comma + 1) : 0;
}
