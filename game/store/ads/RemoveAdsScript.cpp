#include "store/ads/RemoveAdsScript.h"

#include "shared/prefs/ShopPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/session/UserPrefs.h"
#include "shell/popups/PopupManager.h"
#include "shell/waiting/Ask.h"
#include "store/ads/AdsManager.h"

namespace {

enum State { Offered = 1, OfferedWithoutVideo, ClosedEarly, Requested, Removed };
void log(State state) { logEvent("removeads", {{"state", std::to_string(state)}}); }

/// However late the video ends, and whether or not anybody still looks at the offer.
void removeAds(int hours) {
    logEvent("RemoveAdsRewarded");
    RemoveAdsScript::Video.log(Constants::REWARDED_COMPLETED);
    if (auto* ads = find<AdsManager>()) ads->RemoveAds(hours);
    logEvent("adsRemovedWatch");
    log(Removed);
    if (auto* popups = find<PopupManager>())
        popups->ShowOneBtnPopup("ads_removed", "enjoy_without_ads", "OKAY!");
}

} // namespace

RemoveAdsScript::RemoveAdsScript() : PopupAnimation("RemoveAdsScript") {
    betMsg.term("for_n_hours", {{"param1", std::to_string(Prefs::RemoveAdsHours)}});
    button.onClick = [this] { OkBtn_OnClick(); };
    close.onClick = [this] { ClosePopup(); };
}

void RemoveAdsScript::started() {
    userPrefs().isRemoveAdsPopupShown = true;
    Video.log(Constants::REWARDED_AVAILABLE);
    log(Video.isReady() ? Offered : OfferedWithoutVideo);
}

void RemoveAdsScript::OkBtn_OnClick() {
    if (isPlaying || loadingatButton.IsActive()) return;
    Video.log(Constants::REWARDED_OPT_IN);
    log(Requested);
    Video.fetch(loadingatButton, [this] { ShowRemoveAds(); });
}

void RemoveAdsScript::ShowRemoveAds() {
    if (isPlaying || leaving) return;
    isPlaying = true;
    logEvent("ShowRewardedAd", {{"from", "Remove Ads Dialog"}});
    Video.show(lasting<bool>([offer = Ref(this), hours = Prefs::RemoveAdsHours.get()](bool isEarned) {
        if (offer) offer->isPlaying = false;
        if (!isEarned) return log(ClosedEarly);
        if (offer) offer->HideAnim();
        removeAds(hours);
    }));
}
