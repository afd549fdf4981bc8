#include "matchui/chooser/ChooserAsset.h"

#include "matchui/chooser/ChooserDificultyPanel.h"
#include "shared/Constants.h"
#include "shared/services/Ads.h"
#include "shared/services/Analytics.h"
#include "shared/services/Clips.h"
#include "shared/services/Toasts.h"
#include "shell/waiting/Ask.h"

namespace {

constexpr RewardedAd Videos[] = {RewardedAd::HigheCpm, RewardedAd::OfflineAssets};

void logStep(const char* step) {
    if (auto* analytics = find<Analytics>()) analytics->logRewardedEvent(step, "offlineAssets");
}

} // namespace

AssetItem::AssetItem(const CarromAssets& item, ChooserDificultyPanel& panel) : item(item), panel(panel) {
    useBtn.onClick = [this] {
        playClip(Clip::StrikerShine);
        this->panel.SetInUse(this->item.Type, this->item.Id);
    };
    AdsBtn.onClick = [this] { OnClickAd(); };
    OnSelected();
}

bool AssetItem::isInView() const { return panel.AmInView(*this); }

void AssetItem::OnSelected() {
    auto stored = item.LoadAssetsState();
    state = panel.AmSelected(item.Type, item.Id) ? CarromAssets::InUse : stored;
    useBtn.show(state == CarromAssets::Unlocked);
    AdsBtn.show(state < CarromAssets::Unlocked);
    addCounterText = std::to_string(state == CarromAssets::Locked ? item.adCountToUse : 1);
    // What is beside the middle can't be touched there.
    for (auto* button : {&useBtn, &AdsBtn}) button->interactable = isInView();
}

// --- Videos

void AssetItem::OnClickAd() {
    if (adLoadingObj) return;
    auto* ads = find<Ads>();
    if (!ads) return fail();
    for (auto video : Videos)
        if (ads->isLoaded(video)) return ShowRewardedAd();
    LoadAds();
}

/// Whichever comes first is shown.
void AssetItem::LoadAds() {
    adLoadingObj = true;
    auto loaded = eitherOf(ask<bool>(this, {Constants::AD_TIMEOUT_DURATION}, [this](bool isThere) {
        adLoadingObj = false;
        if (!isThere) return fail();
        if (isInView()) ShowRewardedAd();
    }));
    for (size_t i : {0, 1}) find<Ads>()->load(Videos[i], loaded[i]);
}

void AssetItem::ShowRewardedAd() {
    auto* ads = find<Ads>();
    auto video = ads->isLoaded(Videos[0]) ? Videos[0] : Videos[1];
    ads->show(video, {this, [this](bool earned) {
                          logStep(earned ? Constants::REWARDED_COMPLETED : Constants::REWARDED_FAILED);
                          if (earned) ClaimReward();
                      }});
}

void AssetItem::fail() {
    logStep(Constants::REWARDED_FAILED);
    auto* toasts = find<Toasts>();
    if (toasts && isInView()) toasts->ShowToast("NO_ADS_AVAILABLE");
}

void AssetItem::ClaimReward() {
    bool more = state == CarromAssets::Locked && item.adCountToUse > 1;
    item.SaveState(more ? CarromAssets::OneMoreVideo : CarromAssets::Unlocked);
    OnSelected();
}
