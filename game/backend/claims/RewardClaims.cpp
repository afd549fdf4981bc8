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

} // namespace

/// Reads each claim separately, so that a damaged claim doesn't affect the others.
std::vector<RewardClaims::Owed> RewardClaims::all() {
    std::string list = Prefs::OwedRewards;
    std::vector<Owed> all;
    for (size_t from = list.find('{'), next; from != list.npos; from = next) {
        next = list.find(R"(,{")", from); // within a text the quote is escaped
        if (next != list.npos) ++next;
        auto text = std::string_view(list).substr(from, next - from);
        auto one = readRecordText<Owed>(text.substr(0, text.rfind('}') + 1));
        if (one && !one->id.empty() && Json::parse(one->arguments, nullptr, false).is_object())
            all.push_back(std::move(*one));
    }
    return all;
}

void RewardClaims::keep(const std::vector<Owed>& all) { Prefs::OwedRewards = recordText(all); }

void RewardClaims::followConnection() {
    line = cloud().session.whenConnected(this, [this] { handIn(); });
}

void RewardClaims::add(const std::string& function, Json&& arguments, Take then, Reply<bool> isHeard,
                       bool isReward) {
    auto claims = all();
    arguments["earned"] = serverNow(); // the claim may be sent on a later day
    auto& one = claims.emplace_back(newId(), function, arguments.dump(), isReward);
    if (then) askers[one.id] = {std::move(then), std::move(isHeard)};
    keep(claims);
    app().preferences().flush(); // the claim must be on disk before the program can end
    handIn();
}

void RewardClaims::claim(const std::string& function, Json&& arguments,
                         std::function<void(const Json&)> then) {
    add(function, std::move(arguments), [then](const Snapshot& reply) { then(reply.value()); });
}

std::vector<Json> RewardClaims::owed(std::string_view function) const {
    std::vector<Json> those;
    for (auto& one : all())
        if (one.function == function) those.push_back(Json::parse(one.arguments));
    return those;
}

int RewardClaims::count(std::string_view function) const {
    return int(std::ranges::count(all(), function, &Owed::function));
}

/// Imports the claims that the previous version stored in preferences of their own.
void RewardClaims::takeOver() {
    std::vector<Owed> older;
    auto add = [&](const std::string& id, const char* function, const Json& arguments) {
        older.emplace_back(id.empty() ? newId() : id, function, arguments.dump());
    };
    if (Prefs::IsLuckySpinPaid) add(Prefs::LuckySpinClaim, "claimSpinsCoins", {{"wv", 1}});
    if (Prefs::OwedStep != "") add(Prefs::StepClaim, "onRewardFuncTimeLine", Json::object());
    std::istringstream uses(Prefs::Pending_PowerUp);
    for (std::string position; std::getline(uses, position, ',');)
        add("", "PowerupUsed", {{"attempt", std::atoi(position.c_str()) + 1}});
    if (older.empty()) return;
    auto claims = all();
    claims.insert(claims.begin(), older.begin(), older.end());
    keep(claims);
    Prefs::IsLuckySpinPaid = false;
    Prefs::OwedStep = "";
    Prefs::Pending_PowerUp = "";
}

void RewardClaims::handIn() {
    if (isAsking || !hub().isUserLoggedIn()) return;
    takeOver();
    auto claims = all();
    auto kept = Json::parse(Prefs::OwedRewards.get(), nullptr, false);
    if (!kept.is_array() || kept.size() != claims.size()) {
        app().log("unreadable claims were deleted");
        keep(claims);
    }
    if (claims.empty()) return;
    isAsking = true;
    auto& one = claims[0];
    auto arguments = Json::parse(one.arguments);
    arguments["claim"] = one.id;
    cloud().call(one.function, arguments,
                 {this, [this, one, user = hub().getCurrentUserId()](const Snapshot& reply) {
                      take(one, user, reply);
                  }});
}

void RewardClaims::take(const Owed& one, const std::string& user, const Snapshot& reply) {
    isAsking = false;
    if (reply.error() == Session::Offline) {
        for (auto& [id, asker] : askers) asker.isHeard(false);
        return followConnection();
    }
    // Deletes the claim only if it belongs to the current account. Otherwise, it stays stored until the
    // player signs in to its account again.
    if (user == hub().getCurrentUserId()) {
        auto claims = all();
        std::erase_if(claims, [&](auto& each) { return each.id == one.id; });
        keep(claims);
        auto asker = askers.extract(one.id);
        bool isAwaited = asker && asker.mapped().isHeard.isWanted();
        if (asker) {
            asker.mapped().isHeard(true);
            asker.mapped().then(reply);
        } else {
            onUnheard(one.function, reply);
        }
        // Returns the number of the quarter hour that contains `time`. Midnight is at the start of a quarter
        // hour in every time zone, so two times in one quarter hour are on the same day.
        auto turn = [](int64_t time) { return time / (Span::Hour / 4); };
        auto earned = readRecord<int64_t>(Json::parse(one.arguments)["earned"]).value_or(0);
        if (one.isReward && (!isAwaited || turn(earned) != turn(serverNow()))) onDayInDoubt();
        if (one.isReward && !isAwaited && outcomeOf(reply).is(FunctionReply::Done))
            showAnswer("Reward_has_come");
    }
    handIn();
}

void claimReward(const std::string& function, Json&& arguments, RewardClaims::Take then, WaitOptions options,
                 std::function<void()> follows) {
    auto& claims = *find<RewardClaims>();
    auto isHeard = ask<bool>(&claims, options, [follows](bool isSettled) {
        if (isSettled) return;
        showAnswer("Reward_follows");
        if (follows) follows();
    });
    claims.add(function, std::move(arguments), std::move(then), std::move(isHeard), true);
}
