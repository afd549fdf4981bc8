#include "rewards/spins/DailySpinManager.h"

#include "backend/claims/RewardClaims.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/CloudFunctions.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/PurchaseCredits.h"
#include "platform/Json.h"
#include "platform/Numbers.h"
#include "rewards/spins/RewardReminders.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "time/TimeZones.h"

namespace {

/// Keys that the server's reply must have. A reply without one of them is ignored.
constexpr const char* Needed[] = {"dailyIndex",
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

/// Returns the player's state from the server's reply, or null if one of the `Needed` keys is missing.
const Json* stateIn(const Snapshot& reply) {
    if (!reply.ok() || !reply.value().is_object() || reply.value().empty()) return nullptr;
    auto& state = std::prev(reply.value().end()).value();
    if (!state.is_object()) return nullptr;
    for (auto* key : Needed)
        if (!state.contains(key)) return nullptr;
    return &state;
}

constexpr const char* LuckySpin = "claimSpinsCoins";

Json ownZone() { return {{"tz", TimeZones::getTimeZone()}}; }

} // namespace

DailySpinManager::DailySpinManager() { provide(*this); }

void DailySpinManager::started() {
    purchaseCredits().onPurchaseCredited.connect(this, [this](const std::string& product) {
        if (product == getBumperShop().skuid) Update_BumperSpinCount();
    });
    find<RewardClaims>()->onDayInDoubt.connect(this, [this] { isDailyBonusAvailable({}); });
}

void DailySpinManager::isDailyBonusAvailable(Reply<bool> fetched) {
    cloud().call("RewardDailyBonusFunctions-isDailyBonusAvialable", ownZone(),
                 {this, [=, this, user = hub().getCurrentUserId()](Snapshot reply) {
                      take(std::move(reply), user, fetched);
                  }});
}

void DailySpinManager::take(Snapshot reply, const std::string& user, Reply<bool> fetched) {
    auto* state = stateIn(reply);
    auto spins = state ? readRecord<DailySpinStats>(*state) : Reading<DailySpinStats>();
    auto status = state ? readRecord<DailyBonusPojo>(*state) : Reading<DailyBonusPojo>();
    bool isGood = spins && status && user == hub().getCurrentUserId();
    if (isGood) {
        if (dailySpinStats) spins->fbFriends = dailySpinStats->fbFriends;
        Prefs::VideoWatch = spins->luckyVideos;
        Prefs::LastDateAds = serverDay() + "," + std::to_string(status->timelineVideos);
        if (status->bonusDue) Prefs::Daily_Bonus = std::to_string(status->bonusDue);
        freshDay.answered(std::min(status->dailyEnds, status->timelineEnds));
        dailySpinStats = *spins;
        dailyBonusStatus = *status;
        onChanged();
    } else if (!reply.ok() && user == hub().getCurrentUserId()) {
        freshDay.unanswered();
    }
    fetched(isGood);
}

void DailySpinManager::forget() {
    dailySpinStats.reset();
    dailyBonusStatus.reset();
    freshDay.answered(0);
    onChanged();
}

// --- The wheels

void DailySpinManager::claim(const char* function, Json&& arguments, std::function<void(const Json&)> book,
                             Reply<int, int> done) {
    constexpr double Patience = 10;
    auto note = [=, this](const Json& reply) {
        if (dailySpinStats) book(reply);
        onChanged();
    };
    auto isNoted = std::make_shared<bool>(false);
    auto take = [=, this](const Snapshot& reply) {
        auto outcome = outcomeOf(reply);
        bool isPaid = outcome.is(FunctionReply::Done), isTaken = outcome.is(FunctionReply::DoneBefore);
        // Requests the current values if the reply came too late, or if the spin was already claimed.
        if (*isNoted || isTaken)
            isDailyBonusAvailable({});
        else if (isPaid)
            note(reply.value());
        done(isPaid ? Credited : isTaken ? AlreadyClaimed : Failed, isPaid ? reply.value().value("c", 0) : 0);
    };
    auto follow = [=, user = hub().getCurrentUserId()] {
        *isNoted = true;
        if (user == hub().getCurrentUserId()) note(Json::object());
        done(Follows, 0);
    };
    claimReward(function, std::move(arguments), take, {.seconds = Patience}, follow);
}

void DailySpinManager::claimDailyWheelBonus(Reply<int, int> done) {
    auto book = [this](auto& reply) {
        dailySpinStats->isDailySpinAlreadyClaimed = reply.value("isDailyClaimed", true);
        ++dailySpinStats->dailySpinIndex;
        RewardReminders::cancel(Prefs::IsDailyNotifyMe);
    };
    claim("claimDailyBonusCoins", ownZone(), book, std::move(done));
}

void DailySpinManager::claimLuckyBoxBonus(bool forVideo, Reply<int, int> done) {
    auto book = [this, forVideo](auto& reply) {
        ++dailySpinStats->luckySpinIndex;
        Prefs::VideoWatch = dailySpinStats->luckyVideos =
            reply.value("wv", forVideo ? dailySpinStats->luckyVideos : 0);
        if (forVideo) return;
        dailySpinStats->luckySpinTimestamp = reply.value("spinTimeStamp", serverNow());
        RewardReminders::cancel(Prefs::IsLuckyNotifyMe);
    };
    claim(LuckySpin, forVideo ? Json{{"wv", 1}} : Json::object(), book, std::move(done));
}

void DailySpinManager::earnLuckySpin() { find<RewardClaims>()->add(LuckySpin, {{"wv", 1}}, {}, {}, true); }

void DailySpinManager::claimBumperBoxBonus(Reply<int, int> done) {
    auto book = [this](auto& reply) {
        auto& stats = *dailySpinStats;
        stats.bumperAvalibale = reply.value("ba", stats.bumperAvalibale - 1);
        stats.bumperIndex = reply.value("bi", stats.bumperIndex + 1);
    };
    claim("claimBumberSpinCoins", ownZone(), book, std::move(done));
}

std::optional<DailySpinWheelConfig> DailySpinManager::getDailySpinWheelConfig() {
    return readRecordText<DailySpinWheelConfig>(Prefs::DailyBonusInfo.get());
}

bool DailySpinManager::Check_SpinConfigFault(int wheel) {
    if (wheel < DailySpinWheelConfig::Daily || wheel > DailySpinWheelConfig::Bumper) return false;
    auto config = getDailySpinWheelConfig();
    return !config || config->rewards(wheel).empty() || config->segments(wheel).empty() ||
           (wheel == DailySpinWheelConfig::Daily && config->streakBonuses.empty());
}

int64_t DailySpinManager::RemainingTime_ForLuckySpin() const {
    auto config = getDailySpinWheelConfig();
    if (!dailySpinStats || !config) return 0;
    return dailySpinStats->luckySpinTimestamp + config->freeSpinMinutes * int64_t(60000) - serverNow();
}

int DailySpinManager::luckyVideosLeft() const {
    auto config = getDailySpinWheelConfig();
    if (!config) return 0;
    return std::max(0, config->videoSpins - Prefs::VideoWatch - find<RewardClaims>()->count(LuckySpin));
}

BumperShop DailySpinManager::getBumperShop() {
    return readRecordText<BumperShop>(Prefs::BumperShop.get()).value_or(BumperShop{});
}

void DailySpinManager::Update_BumperSpinCount() {
    auto user = hub().getCurrentUserId();
    if (user.empty()) return;
    (cloud().database(addresses().FB_GEM_STATUS_DBURL) / "S" / user / "b" / "ba")
        .get({this, [this](Snapshot count) {
                  auto spins = count.as<int>();
                  if (!dailySpinStats || !spins) return;
                  dailySpinStats->bumperAvalibale = *spins;
                  onChanged();
              }});
}

// --- The daily bonus

int64_t DailySpinManager::RemainingTime_ForDailyBonus() {
    return numberOf<int64_t>(Prefs::Daily_Bonus.get()).value_or(0) - serverNow();
}

// --- The timeline

int DailySpinManager::CheckDailyAdsUtc() const {
    std::string kept = Prefs::LastDateAds;
    auto comma = kept.find(',');
    return kept.substr(0, comma) == serverDay() ? std::atoi(kept.c_str() + comma + 1) : 0;
}
