#include "rewards/offers/RewardClaim.h"

#include "backend/hub/FirebaseHelper.h"
#include "platform/Crypto.h"
#include "platform/Json.h"
#include "platform/PreferenceStore.h"
#include "rewards/offers/OfferPrefs.h"
#include "rewards/spins/DailySpinManager.h"
#include "shared/Constants.h"
#include "shared/services/Toasts.h"
#include "shell/waiting/Ask.h"
#include "shell/waiting/RewardedVideo.h"

namespace {

std::vector<RewardClaims::Owed> owedNow() {
    return readRecordText<std::vector<RewardClaims::Owed>>(Prefs::OwedRewards.get())
        .value_or(std::vector<RewardClaims::Owed>{});
}

} // namespace

/// One reward on its way.
class RewardClaim : public Object {
public:
    RewardClaim(RewardClaims& all, RewardClaims::Owed owed, std::function<void(const Snapshot&)> then)
        : all(all), owed(std::move(owed)), then(std::move(then)), user(hub().getCurrentUserId()) {
        send();
    }
    void askForPatience() {
        constexpr double Seconds = 8;
        patience = ask<bool>(this, {.seconds = Seconds, .overlay = true}, [](bool isSettled) {
            if (!isSettled) showToast("Reward_follows");
        });
    }

private:
    void send() {
        auto arguments = Json::parse(owed.arguments);
        arguments["claim"] = owed.id;
        cloud().call(owed.function, arguments, {this, [this](Snapshot reply) { take(reply); }});
    }
    void take(const Snapshot& reply) {
        bool isStillHis = user == hub().getCurrentUserId(), wasNeverSent = reply.error() == Session::Offline;
        patience(!wasNeverSent);
        if (isStillHis && wasNeverSent) {
            line = cloud().session.whenConnected(this, [this] {
                send();
                line.stop();
            });
            return;
        }
        // Of another account by now: it stays his, until he comes back.
        std::erase(all.underWay, owed.id);
        if (isStillHis) {
            all.settle(owed.id);
            then(reply);
        }
        destroy();
    }

    RewardClaims& all;
    const RewardClaims::Owed owed;
    const std::function<void(const Snapshot&)> then;
    const std::string user;
    Reply<bool> patience;
    Listening line;
};

void RewardClaims::started() {
    line = cloud().session.whenConnected(this, [this] { resume(); });
    // It tells of an account that has signed in.
    dailySpins().onChanged.connect(this, [this] { resume(); });
}

void RewardClaims::add(Owed owed, std::function<void(const Snapshot&)> then) {
    auto all = owedNow();
    all.push_back(owed);
    Prefs::OwedRewards = recordText(all);
    app().preferences().flush(); // before the program may end
    underWay.push_back(owed.id);
    app().make<RewardClaim>(*this, std::move(owed), std::move(then)).askForPatience();
}

void RewardClaims::resume() {
    if (!hub().isUserLoggedIn()) return;
    for (auto& owed : owedNow()) {
        if (std::ranges::count(underWay, owed.id)) continue;
        underWay.push_back(owed.id);
        app().make<RewardClaim>(*this, owed, [this, function = owed.function](const Snapshot& reply) {
            onLate(function, reply);
            dailySpins().isDailyBonusAvailable({});
        });
    }
}

void RewardClaims::settle(const std::string& id) {
    auto all = owedNow();
    std::erase_if(all, [&](auto& owed) { return owed.id == id; });
    Prefs::OwedRewards = recordText(all);
}

void watchForReward(const RewardedVideo& video, Loading& spinner, std::function<void()> earned) {
    video.log(Constants::REWARDED_OPT_IN);
    video.fetch(spinner, [video, earned] {
        video.show(lasting<bool>([video, earned](bool isEarned) {
            video.log(isEarned ? Constants::REWARDED_COMPLETED : Constants::REWARDED_FAILED);
            if (isEarned) earned();
        }));
    });
}

void claimReward(const std::string& function, Json&& arguments, std::function<void(const Snapshot&)> then) {
    find<RewardClaims>()->add({newSecret().substr(0, 16), function, arguments.dump()}, std::move(then));
}
