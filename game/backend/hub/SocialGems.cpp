#include "backend/hub/SocialGems.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "platform/Json.h"
#include "shared/Constants.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Answers.h"

SocialGems::SocialGems() {
    provide<SocialGems>(*this);
    provide<SignInGift>(*this);
}

void SocialGems::started() {
    cloud().auth.onStateChanged.connect(this, [this] {
        FBGEMSTATUS_Ref.stop();
        for (auto& claimer : std::exchange(gemClaimers, {})) claimer(false);
    });
}

void SocialGems::listenToGemStatus() {
    FBGEMSTATUS_Ref =
        hub().own(addresses().FB_GEM_STATUS_DBURL, "F").listen(this, [this](const Snapshot& status) {
            if (status.ok()) Prefs::Recieved_FB_Gem = status.exists() ? status.text() : "0";
            for (auto& asker : std::exchange(gemStatusAskers, {})) asker();
            if (status.ok() && status.text() != "1") return;
            for (auto& claimer : std::exchange(gemClaimers, {})) {
                if (status.ok() && !claimer.isWanted()) showAnswer("Reward_has_come");
                claimer(status.ok());
            }
            FBGEMSTATUS_Ref.stop();
        });
}

void SocialGems::Add_FB_Gem_Listner(Reply<> known) {
    gemStatusAskers.push_back(known);
    listenToGemStatus();
}

void SocialGems::Claim_FB_Login_Gems(Reply<bool> granted) {
    auto take = [this, granted, isNew = Prefs::Recieved_FB_Gem != "1"](bool kept) {
        if (!kept) {
            showToast("Try_After_sometime");
            return granted(false);
        }
        if (isNew)
            if (auto* analytics = find<Analytics>())
                analytics->logEarnedVirtualCurrencyEvent(Constants::CURRENCY_NAME::GEMS, Prefs::FB_Login_Gem,
                                                         Constants::PLACEMENT_CURRENCY::FB_LOGIN,
                                                         Constants::SOURCE_CURRENCY::FREE);
        gemClaimers.push_back(granted);
        listenToGemStatus();
    };
    hub().own(addresses().FB_GEM_CLAIM_DBURL, "C").set("1", {this, take});
}

void SocialGems::UpdateNumberOfFacebookFriends(int friendsCount) {
    if (friendsCount < 1 || friendsCount == Prefs::FriendsCounForFb) return;
    (hub().own(addresses().FB_GEM_STATUS_DBURL, "S") / "b" / "f")
        .set(friendsCount, {this, [=](bool kept) {
                                if (kept) Prefs::FriendsCounForFb = friendsCount;
                            }});
}
