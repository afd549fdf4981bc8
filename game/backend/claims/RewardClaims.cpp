#include "backend/claims/RewardClaims.h"

#include "backend/claims/ClaimPrefs.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/FirebaseHelper.h"
#include "platform/Crypto.h"
#include "platform/Json.h"
#include "platform/PreferenceStore.h"
#include "shared/services/Toasts.h"

std::string RewardClaims::newId() { return newSecret().substr(0, 16); }

std::vector<RewardClaims::Owed> RewardClaims::owed() {
    return readRecordText<std::vector<Owed>>(Prefs::OwedRewards.get()).value_or(std::vector<Owed>{});
}

void RewardClaims::followLine() {
    line = cloud().session.whenConnected(this, [this] { claim(); });
}

void RewardClaims::add(const std::string& function, const std::string& arguments, Take then,
                       Reply<bool> isHeard) {
    auto all = owed();
    auto& one = all.emplace_back(newId(), function, arguments);
    if (then) askers[one.id] = {std::move(then), std::move(isHeard)};
    Prefs::OwedRewards = recordText(all);
    app().preferences().flush(); // before the program may end
    claim();
}

void RewardClaims::claim() {
    auto all = owed();
    if (isAsking || all.empty() || !hub().isUserLoggedIn()) return;
    isAsking = true;
    auto arguments = Json::parse(all[0].arguments);
    arguments["claim"] = all[0].id;
    cloud().call(all[0].function, arguments,
                 {this, [this, one = all[0], user = hub().getCurrentUserId()](const Snapshot& reply) {
                      take(one, user, reply);
                  }});
}

void RewardClaims::take(const Owed& one, const std::string& user, const Snapshot& reply) {
    isAsking = false;
    if (reply.error() == Session::Offline) {
        for (auto& [id, asker] : askers) asker.isHeard(false);
        return followLine();
    }
    // Of another account by now: it stays his, until he comes back.
    if (user == hub().getCurrentUserId()) {
        auto all = owed();
        std::erase_if(all, [&](auto& each) { return each.id == one.id; });
        Prefs::OwedRewards = recordText(all);
        if (auto asker = askers.extract(one.id)) {
            asker.mapped().isHeard(true);
            asker.mapped().then(reply);
        } else {
            onLate(one.function, reply);
        }
    }
    claim();
}

void claimReward(const std::string& function, Json&& arguments, RewardClaims::Take then, Patience patience) {
    auto& claims = *find<RewardClaims>();
    auto isHeard = ask<bool>(&claims, patience, [](bool isSettled) {
        if (!isSettled) showToast("Reward_follows");
    });
    claims.add(function, arguments.dump(), std::move(then), std::move(isHeard));
}
