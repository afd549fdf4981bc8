#include "backend/claims/RewardClaims.h"

#include "backend/claims/ClaimPrefs.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/CloudFunctions.h"
#include "backend/hub/FirebaseHelper.h"
#include "match/aim/AimPrefs.h"
#include "platform/Crypto.h"
#include "platform/Json.h"
#include "platform/PreferenceStore.h"
#include "shared/services/Answers.h"
#include "shared/time/Countdown.h"
#include "time/Spans.h"

#include <algorithm>
#include <sstream>

namespace {

/// Returns a new claim id. It begins with a prefix by which the server recognizes the claims of one device.
std::string newId() {
    if (Prefs::ClaimingDevice == "") Prefs::ClaimingDevice = newSecret().substr(0, 8);
    return Prefs::ClaimingDevice.get() + newSecret().substr(0, 16);
}

/// Returns false if both times are in the same quarter hour, and so on the same day. In every time zone,
/// midnight is at the start of a quarter hour.
bool mayBeOnDifferentDays(int64_t time1, int64_t time2) {
    constexpr auto QuarterHour = Span::Hour / 4;
    return time1 / QuarterHour != time2 / QuarterHour;
}

} // namespace

/// Reads each claim separately, so that a damaged claim doesn't affect the others.
std::vector<RewardClaims::PendingClaim> RewardClaims::storedClaims() {
    std::string list = Prefs::OwedRewards;
    std::vector<PendingClaim> claims;
    for (size_t start = list.find('{'), nextStart; start != list.npos; start = nextStart) {
        nextStart = list.find(R"(,{")", start); // not within a text, where quotes are escaped
        if (nextStart != list.npos) ++nextStart;
        auto text = std::string_view(list).substr(start, nextStart - start);
        text = text.substr(0, text.rfind('}') + 1); // without the comma or bracket after the claim
        auto pending = readRecordText<PendingClaim>(text);
        bool isValid =
            pending && !pending->id.empty() && Json::parse(pending->arguments, nullptr, false).is_object();
        if (isValid) claims.push_back(std::move(*pending));
    }
    return claims;
}

void RewardClaims::store(const std::vector<PendingClaim>& claims) { Prefs::OwedRewards = recordText(claims); }

void RewardClaims::sendWhenConnected() {
    connectionListener = cloud().session.whenConnected(this, [this] { sendNext(); });
}

void RewardClaims::add(const std::string& function, Json&& arguments, Callback onReply,
                       Reply<bool> onAnswered, bool isReward) {
    auto claims = storedClaims();
    arguments["earned"] = serverNow(); // the claim may be sent on a later day
    auto& newClaim = claims.emplace_back(newId(), function, arguments.dump(), isReward);
    // `onReply` gets the server's reply, however late. `onAnswered` only gets whether the server could be
    // reached. If the app restarts before the reply, `onLateReply` is raised instead.
    if (onReply) callers[newClaim.id] = {std::move(onReply), std::move(onAnswered)};
    store(claims);
    app().preferences().flush(); // the claim must be on disk before the program can end
    sendNext();
}

void RewardClaims::claim(const std::string& function, Json&& arguments,
                         std::function<void(const Json&)> onReply) {
    add(function, std::move(arguments), [onReply](const Snapshot& reply) { onReply(reply.value()); });
}

std::vector<Json> RewardClaims::unanswered(std::string_view function) const {
    std::vector<Json> argumentList;
    for (auto& pending : storedClaims())
        if (pending.function == function) argumentList.push_back(Json::parse(pending.arguments));
    return argumentList;
}

int RewardClaims::count(std::string_view function) const {
    return int(std::ranges::count(storedClaims(), function, &PendingClaim::function));
}

/// Imports the claims that the previous version stored in preferences of their own.
void RewardClaims::importOldClaims() {
    std::vector<PendingClaim> oldClaims;
    auto addOldClaim = [&](const std::string& id, const char* function, const Json& arguments) {
        oldClaims.emplace_back(id.empty() ? newId() : id, function, arguments.dump());
    };
    // "wv" marks a spin that the player got for watching a video.
    if (Prefs::IsLuckySpinPaid) addOldClaim(Prefs::LuckySpinClaim, "claimSpinsCoins", {{"wv", 1}});
    // `OwedStep` is set if the player has watched a video of the reward timeline, but hasn't been paid.
    if (Prefs::OwedStep != "") addOldClaim(Prefs::StepClaim, "onRewardFuncTimeLine", Json::object());
    // Each use of a power aim is stored as its position in the price list, or -1 if it was free. The server
    // counts from 1, and 0 means free.
    std::istringstream powerUpUses(Prefs::Pending_PowerUp);
    for (std::string position; std::getline(powerUpUses, position, ',');)
        addOldClaim("", "PowerupUsed", {{"attempt", std::atoi(position.c_str()) + 1}});
    if (oldClaims.empty()) return;
    auto claims = storedClaims();
    claims.insert(claims.begin(), oldClaims.begin(), oldClaims.end());
    store(claims);
    Prefs::IsLuckySpinPaid = false;
    Prefs::OwedStep = "";
    Prefs::Pending_PowerUp = "";
}

void RewardClaims::sendNext() {
    if (isSending || !hub().isUserLoggedIn()) return;
    importOldClaims();
    auto claims = storedClaims();
    auto stored = Json::parse(Prefs::OwedRewards.get(), nullptr, false);
    bool hasUnreadableClaims = !stored.is_array() || stored.size() != claims.size();
    if (hasUnreadableClaims) {
        app().log("unreadable claims were deleted");
        store(claims);
    }
    if (claims.empty()) return;
    isSending = true;
    auto& oldest = claims[0];
    auto arguments = Json::parse(oldest.arguments);
    auto userId = hub().getCurrentUserId();
    arguments["claim"] = oldest.id;
    arguments["uid"] = userId; // the server refuses the claim if the player has just changed the account
    auto onReply = [this, oldest, userId](const Snapshot& reply) { handleReply(oldest, userId, reply); };
    cloud().call(oldest.function, arguments, {this, onReply});
}

/// Passes the server's reply to the caller that made the claim, deletes the claim, and sends the next one.
void RewardClaims::handleReply(const PendingClaim& sentClaim, const std::string& userId,
                               const Snapshot& reply) {
    isSending = false;
    // Without an answer, the claims stay stored, and are sent again after the next connection. If the server
    // has already processed a claim, it recognizes the id.
    bool isAnswered = reply.error() != Session::Offline && reply.error() != Session::Forgotten;
    if (!isAnswered) {
        for (auto& [id, caller] : callers) caller.onAnswered(false);
        return sendWhenConnected();
    }
    // Deletes the claim only if it belongs to the current account. Otherwise, it stays stored until the
    // player signs in to its account again.
    if (userId == hub().getCurrentUserId()) {
        auto claims = storedClaims();
        std::erase_if(claims, [&](auto& each) { return each.id == sentClaim.id; });
        store(claims);
        auto caller = callers.extract(sentClaim.id);
        // False after a timeout or a lost connection. The caller has then stopped waiting, but `onReply`
        // still gets the late reply.
        bool isAwaited = caller && caller.mapped().onAnswered.isWanted();
        if (isAwaited) caller.mapped().onAnswered(true);
        if (caller)
            caller.mapped().onReply(reply);
        else
            onLateReply(sentClaim.function, reply);
        if (sentClaim.isReward) handleReward(sentClaim, reply, isAwaited);
    }
    sendNext();
}

/// Reports if the game's copy of the daily rewards may be outdated. If the reward has arrived late, shows a
/// toast.
void RewardClaims::handleReward(const PendingClaim& sentClaim, const Snapshot& reply, bool isAwaited) {
    auto earnedAt = readRecord<int64_t>(Json::parse(sentClaim.arguments)["earned"]).value_or(0);
    // The game's copy of the daily rewards may be wrong if no caller was waiting, or if a new day has begun.
    if (!isAwaited || mayBeOnDifferentDays(earnedAt, serverNow())) onDailyRewardsOutdated();
    if (!isAwaited && outcomeOf(reply).is(FunctionReply::Done)) queueToast("Reward_has_come");
}

void claimReward(const std::string& function, Json&& arguments, RewardClaims::Callback onReply,
                 WaitOptions options, std::function<void()> onDelayed) {
    auto& claims = *find<RewardClaims>();
    // `ask` passes false if the answer takes longer than `options` allow.
    auto onAnswered = ask<bool>(&claims, options, [onDelayed](bool isAnswered) {
        if (isAnswered) return;
        queueToast("Reward_follows");
        if (onDelayed) onDelayed();
    });
    claims.add(function, std::move(arguments), std::move(onReply), std::move(onAnswered), /*isReward=*/true);
}
