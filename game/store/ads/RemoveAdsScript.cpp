/*
 * Runs the popup that trades a rewarded video for an ad-free period. The button fetches a video,
 * `ShowRemoveAds` plays it, and an earned reward reaches `AdsManager::RemoveAds` before the offer
 * closes and a second popup confirms it. The outcome is handled without relying on the offer,
 * which may be gone by then.
 */
#include "store/ads/RemoveAdsScript.h"

#include "shared/prefs/ShopPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/session/AdBreaks.h"
#include "shell/popups/PopupManager.h"
#include "store/ads/AdsManager.h"

namespace {

// These are logged as numbers, from 1 for `Offered` to 5 for `Removed`, so reordering them changes
// the meaning of logged values.
enum State { Offered = 1, OfferedWithoutVideo, ClosedEarly, Requested, Removed };
void log(State state) { logEvent("removeads", {{"state", std::to_string(state)}}); }

/// Tells the player that the ad-free period has begun.
void announceAdFree() {
    logEvent("RemoveAdsRewarded");
    RemoveAdsScript::Video.log(Constants::REWARDED_COMPLETED);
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
    adBreaks().isRemoveAdsPopupShown = true;
    Video.log(Constants::REWARDED_AVAILABLE);
    log(Video.isReady() ? Offered : OfferedWithoutVideo);
}

void RemoveAdsScript::OkBtn_OnClick() {
    // Ignores taps while a video is being fetched or played.
    if (isPlaying || loadingatButton.IsActive()) return;
    Video.log(Constants::REWARDED_OPT_IN);
    log(Requested);
    logEvent("ShowRewardedAd", {{"from", "Remove Ads Dialog"}});
    Video.fetch(loadingatButton, [this] { ShowRemoveAds(); });
}

void RemoveAdsScript::ShowRemoveAds() {
    // Checked again because the popup's state can change between the tap and the end of the fetch.
    if (isPlaying || leaving) return;
    isPlaying = true;
    // Captures the hours and not the popup, so the period can start even if the popup no longer
    // exists.
    auto remove = [hours = Prefs::RemoveAdsHours.get()] {
        if (auto* ads = find<AdsManager>()) ads->RemoveAds(hours);
    };
    // If the reward is earned, `remove` runs first. The second function runs in any case.
    playForReward(Video, /*onEarned=*/remove, [offer = Ref(this)](bool isEarned) {
        // The popup may have been closed during the video.
        if (offer) offer->isPlaying = false;
        if (!isEarned) return log(ClosedEarly);
        if (offer) offer->HideAnim();
        announceAdFree();
    });
}
