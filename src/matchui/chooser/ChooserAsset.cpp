/*
 * Runs one card of the carousel, from the locked item over the videos to its use. OnSelected()
 * derives the look from the stored state and the panel's choice, so it runs again after a video. A
 * press on the ad button shows a video that is ready, or fetches one first.
 */
#include "matchui/chooser/ChooserAsset.h"

#include "matchui/chooser/ChooserDificultyPanel.h"
#include "shared/Constants.h"
#include "shared/services/Clips.h"
#include "shared/services/Toasts.h"
#include "shell/waiting/Ask.h"
#include "shell/waiting/RewardedVideo.h"

namespace {

constexpr RewardedVideo Video{RewardedAd::OfflineAssets, Constants::PLACEMENT::OFFLINE_ASSETS};

/// One video brings it nearer: stored at once, since the chooser may be gone by then.
void ClaimReward(const CarromAssets& item) {
    // With adCountToUse at 2 the first video turns Locked into OneMoreVideo and the second one
    // unlocks; at 1 the first one unlocks.
    bool more = item.LoadAssetsState() == CarromAssets::Locked && item.adCountToUse > 1;
    item.SaveState(more ? CarromAssets::OneMoreVideo : CarromAssets::Unlocked);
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
    // Relies on the order of the states: those that still need a video come before Unlocked, and
    // InUse must not.
    AdsBtn.show(state < CarromAssets::Unlocked);
    addCounterText = std::to_string(state == CarromAssets::Locked ? item.adCountToUse : 1);
    // What is beside the middle can't be touched there.
    for (auto* button : {&useBtn, &AdsBtn}) button->interactable = isInView();
}

// --- Videos

/// Whichever comes first is shown.
void AssetItem::OnClickAd() {
    if (adLoadingObj) return;
    if (Video.isReady()) return ShowRewardedAd();
    adLoadingObj = true;
    Video.load(this, [this](bool isThere) {
        adLoadingObj = false;
        if (!isInView()) return;
        isThere ? ShowRewardedAd() : showToast("NO_ADS_AVAILABLE");
    });
}

void AssetItem::ShowRewardedAd() {
    // The item is captured apart from the card: the reward is still stored when the card has gone,
    // and only the redraw is dropped.
    Video.show(lasting<bool>([card = Ref(this), &item = item](bool earned) {
        Video.log(earned ? Constants::REWARDED_COMPLETED : Constants::REWARDED_FAILED);
        if (earned) ClaimReward(item);
        if (card) card->OnSelected();
    }));
}
