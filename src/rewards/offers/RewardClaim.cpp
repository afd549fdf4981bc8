/*
 * Shows rewarded videos and has the server pay what was earned. Each payment is a Claim that
 * belongs to the app rather than to a scene, so it survives a change of scene. It sends itself on
 * creation, waits for a connection when the device was offline, and destroys itself after any
 * other answer or once the account has changed.
 */
#include "rewards/offers/RewardClaim.h"

#include "backend/hub/FirebaseHelper.h"
#include "platform/Json.h"
#include "shared/Constants.h"
#include "shared/services/Toasts.h"
#include "shell/waiting/Ask.h"
#include "shell/waiting/RewardedVideo.h"

namespace {

/// One reward on its way.
class Claim : public Object {
public:
    Claim(std::string function, Json&& arguments, std::function<void(const Snapshot&)> then)
        : function(std::move(function)), arguments(std::move(arguments)), then(std::move(then)),
          user(hub().getCurrentUserId()) {
        constexpr double Seconds = 8;
        // This wait is only what the player sees. When it ends unsettled he gets the toast, and
        // the claim itself goes on.
        patience = ask<bool>(this, {.seconds = Seconds, .overlay = true}, [](bool isSettled) {
            if (!isSettled) showToast("Reward_follows");
        });
        send();
    }

private:
    void send() {
        cloud().call(function, arguments, {this, [this](Snapshot reply) { take(reply); }});
    }
    void take(const Snapshot& reply) {
        // One that has never left this device goes with the next line, unless another account is there by
        // then.
        bool isStillHis = user == hub().getCurrentUserId(), wasNeverSent = reply.error() == Session::Offline;
        // An offline reply ends the wait with false, so the toast comes at once and the overlay
        // doesn't stay for the full 8 s.
        patience(!wasNeverSent);
        // Other errors aren't retried: the call may have reached the server, and a second one
        // could pay twice.
        if (isStillHis && wasNeverSent) {
            line = cloud().session.whenConnected(this, [this] {
                send();
                line.stop();
            });
            return;
        }
        // Another account must not get the answer to this one's claim.
        if (isStillHis) then(reply);
        destroy();
    }

    const std::string function;
    const Json arguments;
    const std::function<void(const Snapshot&)> then;
    const std::string user;
    Reply<bool> patience;
    Listening line;
};

} // namespace

void watchForReward(const RewardedVideo& video, Loading& spinner, std::function<void()> earned) {
    video.log(Constants::REWARDED_OPT_IN);
    // `video` and `earned` are captured by copy, because the callbacks may run after this function
    // has returned.
    video.fetch(spinner, [video, earned] {
        video.show(lasting<bool>([video, earned](bool isEarned) {
            video.log(isEarned ? Constants::REWARDED_COMPLETED : Constants::REWARDED_FAILED);
            if (isEarned) earned();
        }));
    });
}

void claimReward(const std::string& function, Json&& arguments, std::function<void(const Snapshot&)> then) {
    app().make<Claim>(function, std::move(arguments), std::move(then));
}
