#include "backend/hub/SocialGems.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "platform/Json.h"
#include "shared/Constants.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Answers.h"

namespace {
constexpr const char* Granted = "1"; // status of the gems after the server has granted them
} // namespace

SocialGems::SocialGems() {
    provide<SocialGems>(*this);
    provide<SignInGift>(*this);
}

void SocialGems::started() {
    cloud().auth.onStateChanged.connect(this, [this] {
        FBGEMSTATUS_Ref.stop();
        for (auto& callback : std::exchange(claimCallbacks, {})) callback(false);
    });
}

/// Waits until the server has granted the gems for signing in with the social network. Then reports it to all
/// callers of `Claim_FB_Login_Gems`.
void SocialGems::listenToGemStatus() {
    auto statusNode = hub().ownRecord(addresses().FB_GEM_STATUS_DBURL, /*node=*/"F");
    FBGEMSTATUS_Ref = statusNode.listen(this, [this](const Snapshot& status) {
        if (status.ok()) Prefs::Recieved_FB_Gem = status.exists() ? status.text() : "0";
        // Callers of `Add_FB_Gem_Listner` wait only for the status, not for the gems.
        for (auto& callback : std::exchange(gemStatusCallbacks, {})) callback();
        bool isWaiting = status.ok() && status.text() != Granted;
        if (isWaiting) return;
        for (auto& callback : std::exchange(claimCallbacks, {})) {
            // The screen that claimed the gems may be closed by now.
            if (status.ok() && !callback.isWanted()) queueToast("Reward_has_come");
            callback(status.ok());
        }
        FBGEMSTATUS_Ref.stop();
    });
}

void SocialGems::Add_FB_Gem_Listner(Reply<> done) {
    gemStatusCallbacks.push_back(done);
    listenToGemStatus();
}

/// Requests the gems for signing in with the social network. The server grants them when "1" is written.
void SocialGems::Claim_FB_Login_Gems(Reply<bool> done) {
    auto onRequested = [this, done, isFirstClaim = Prefs::Recieved_FB_Gem != Granted](bool isStored) {
        if (!isStored) {
            showToast("Try_After_sometime");
            return done(false);
        }
        if (isFirstClaim)
            if (auto* analytics = find<Analytics>())
                analytics->logEarnedVirtualCurrencyEvent(Constants::CURRENCY_NAME::GEMS, Prefs::FB_Login_Gem,
                                                         Constants::PLACEMENT_CURRENCY::FB_LOGIN,
                                                         Constants::SOURCE_CURRENCY::FREE);
        claimCallbacks.push_back(done);
        listenToGemStatus();
    };
    auto claimNode = hub().ownRecord(addresses().FB_GEM_CLAIM_DBURL, /*node=*/"C");
    claimNode.set("1", {this, onRequested});
}

void SocialGems::UpdateNumberOfFacebookFriends(int friendsCount) {
    if (friendsCount < 1 || friendsCount == Prefs::FriendsCounForFb) return;
    auto friendCountNode = hub().ownRecord(addresses().FB_GEM_STATUS_DBURL, "S") / "b" / "f";
    friendCountNode.set(friendsCount, {this, [=](bool isStored) {
                                           if (isStored) Prefs::FriendsCounForFb = friendsCount;
                                       }});
}
