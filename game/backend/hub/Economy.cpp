#include "backend/claims/ClaimPrefs.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/CloudFunctions.h"
#include "backend/hub/FirebaseHelper.h"
#include "match/aim/AimPrefs.h"
#include "platform/Json.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Toasts.h"
#include "shared/session/LocalStorage.h"
#include "shared/time/Countdown.h"

namespace {

constexpr const char* TryLater = "Try After Sometime !";

/// What the replies here have beside their outcome.
struct Granted {
    std::optional<int> c;    ///< an amount, or a count
    std::string t;           ///< its currency
    std::optional<double> a; ///< when the next one is due

    template <class Me>
    static inline const Field<Me> fields[] = {{"c", &Me::c}, {"t", &Me::t}, {"a", &Me::a}};
};

Granted grantedIn(const Snapshot& reply) { return reply.as<Granted>().value_or(Granted{}); }

void logEarned(const char* currency, int amount, const char* placement, const char* source) {
    if (auto* analytics = find<Analytics>())
        analytics->logEarnedVirtualCurrencyEvent(currency, amount, placement, source);
}

FirebaseHelper::VideoReward bookVideo(const Snapshot& reply, int count) {
    using enum FirebaseHelper::Claim;
    auto granted = grantedIn(reply);
    if (granted.c && outcomeOf(reply).is(FunctionReply::DoneBefore)) {
        Prefs::LastDateAds = serverDay() + "," + std::to_string(*granted.c);
        return {"Already claimed! Come tomorrow!", AlreadyClaimed};
    }
    if (!granted.c || granted.t.empty() || !outcomeOf(reply).is(FunctionReply::Done)) return {TryLater};
    std::string last = Prefs::LastDateAds;
    Prefs::LastDateAds = last.substr(0, last.find(',')) + "," + std::to_string(count);
    bool isGems = granted.t != "c";
    logEarned(isGems ? Constants::CURRENCY_NAME::GEMS : Constants::CURRENCY_NAME::COINS, *granted.c,
              Constants::PLACEMENT_CURRENCY::REWARDED_TIMELINE, Constants::SOURCE_CURRENCY::ADS);
    return {std::to_string(*granted.c) + (isGems ? " Gems" : " Coins") + " Added Successfully !", Credited,
            isGems};
}

} // namespace

// --- Functions

void FirebaseHelper::rewardVideoCompleted(Reply<VideoReward> done, int count) {
    ++count;
    Json step = {{"count", count}, {"key", "r" + std::to_string(count)}};
    if (Prefs::StepClaim != "") step["claim"] = Prefs::StepClaim.get();
    cloud().call("onRewardFuncTimeLine", step,
                 {this, [=](Snapshot reply) { done(bookVideo(reply, count)); }});
    later("rewardVideoTimeout", Constants::LOGIN_TIMEOUT_DURATION, [done] { done({TryLater}); });
}

void FirebaseHelper::DailyBonus(Reply<Claim> done) {
    auto take = [done](Snapshot reply) {
        auto outcome = outcomeOf(reply);
        auto next = grantedIn(reply).a;
        bool isCredited = outcome.is(FunctionReply::Done);
        if (!next || std::abs(*next) > 1e18 || (!isCredited && !outcome.is(FunctionReply::DoneBefore)))
            return done(Claim::Failed);
        Prefs::Daily_Bonus = std::to_string(int64_t(*next));
        done(isCredited ? Claim::Credited : Claim::AlreadyClaimed);
    };
    cloud().call("onDailyBonusFunc", {{"b", 0}, {"f", 0}, {"tz", ""}}, {this, take});
}

void FirebaseHelper::ApplyPowerUp(Reply<int> done) {
    cloud().call("PowerupUsed", {{"attempt", Prefs::Last_Used_Gem_Index.get()}},
                 {this, [done](Snapshot reply) { done(outcomeOf(reply).m); }});
}

void FirebaseHelper::Call_EmojiClould(int index, const std::string& type, int go, Reply<bool> done) {
    auto gameId = std::to_string(localStorage().getLastServerId()) + "/" + localStorage().getLastGameId();
    cloud().call("Emoji_sendFun",
                 {{"t", type}, {"i", "c" + std::to_string(index)}, {"go", go}, {"gameId", gameId}},
                 {this, [done](Snapshot reply) { done(outcomeOf(reply).is(FunctionReply::Done)); }});
}

void FirebaseHelper::PurchasedCoins(const Json& request, Reply<std::string, int> done) {
    constexpr int Failed = 406;
    auto take = [this, done, product = request.value("skuId", "")](Snapshot reply) {
        auto outcome = outcomeOf(reply);
        bool isNew = outcome.is(FunctionReply::Done);
        if (!isNew && !outcome.is(FunctionReply::DoneBefore))
            return done(reply.ok() ? "Try After Sometime!" : TryLater, Failed);
        onPurchaseCredited(product);
        done(isNew ? "Purchase Successfully!" : "", outcome.m);
    };
    cloud().call("InAppPurchaseHandler", request, {this, take});
}

void FirebaseHelper::Fire_GameXP(const Json& request) { cloud().call("gameXpGiven", request, {}); }

void FirebaseHelper::onGiftsSent(const std::string& giftId, int count, Reply<bool> paid) {
    cloud().call("giftCoinsDeduction", {{"giftId", giftId}, {"no", count}},
                 {this, [paid](Snapshot reply) { paid(outcomeOf(reply).is(FunctionReply::Done)); }});
}

// --- The gems for a social sign-in: the game writes a claim, the server grants and says so

void FirebaseHelper::listenToGemStatus() {
    FBGEMSTATUS_Ref = own(addresses().FB_GEM_STATUS_DBURL, "F").listen(this, [this](const Snapshot& status) {
        if (status.ok()) Prefs::Recieved_FB_Gem = status.exists() ? status.text() : "0";
        for (auto& asker : std::exchange(gemStatusAskers, {})) asker();
        if (status.ok() && status.text() != "1") return;
        for (auto& claimer : std::exchange(gemClaimers, {})) claimer(status.ok());
        FBGEMSTATUS_Ref.stop();
    });
}

void FirebaseHelper::Add_FB_Gem_Listner(Reply<> known) {
    gemStatusAskers.push_back(known);
    listenToGemStatus();
}

void FirebaseHelper::Claim_FB_Login_Gems(Reply<bool> granted) {
    auto take = [this, granted, isNew = Prefs::Recieved_FB_Gem != "1"](bool kept) {
        if (!kept) {
            showToast("Try_After_sometime");
            return granted(false);
        }
        if (isNew)
            logEarned(Constants::CURRENCY_NAME::GEMS, Prefs::FB_Login_Gem,
                      Constants::PLACEMENT_CURRENCY::FB_LOGIN, Constants::SOURCE_CURRENCY::FREE);
        gemClaimers.push_back(granted);
        listenToGemStatus();
    };
    own(addresses().FB_GEM_CLAIM_DBURL, "C").set("1", {this, take});
}

void FirebaseHelper::UpdateNumberOfFacebookFriends(int friendsCount) {
    if (friendsCount < 1 || friendsCount == Prefs::FriendsCounForFb) return;
    (own(addresses().FB_GEM_STATUS_DBURL, "S") / "b" / "f")
        .set(friendsCount, {this, [=](bool kept) {
                                if (kept) Prefs::FriendsCounForFb = friendsCount;
                            }});
}
