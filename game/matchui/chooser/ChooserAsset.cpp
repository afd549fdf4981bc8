#include "matchui/chooser/ChooserAsset.h"

#include "matchui/chooser/ChooserDificultyPanel.h"
#include "shared/Constants.h"
#include "shared/services/Clips.h"
#include "shell/waiting/RewardedVideo.h"

namespace {

constexpr RewardedVideo Video{RewardedAd::OfflineAssets, Constants::PLACEMENT::OFFLINE_ASSETS, 0.05};

/// Unlocks an item after the player has watched a video, or counts the video if another one is needed.
void ClaimReward(const CarromAssets& item) {
    bool needsAnotherVideo = item.LoadAssetsState() == CarromAssets::Locked && item.adCountToUse > 1;
    item.SaveState(needsAnotherVideo ? CarromAssets::OneMoreVideo : CarromAssets::Unlocked);
}

} // namespace

AssetItem::AssetItem(const CarromAssets& item, ChooserDificultyPanel& panel) : item(item), panel(panel) {
    picture = item.image;
    useBtn.onClick = [this] {
        playClip(Clip::StrikerShine);
        this->panel.SetInUse(this->item.Type, this->item.Id);
    };
    // The player watches a video to unlock the item. `adLoadingObj` is a spinner.
    AdsBtn.onClick = [this] { Video.fetch(adLoadingObj, [this] { ShowRewardedAd(); }); };
    OnSelected();
}

void AssetItem::OnSelected() {
    auto storedState = item.LoadAssetsState();
    state = panel.AmSelected(item.Type, item.Id) ? CarromAssets::InUse : storedState;
    useBtn.show(state == CarromAssets::Unlocked);
    bool needsVideo = state < CarromAssets::Unlocked; // `Locked` or `OneMoreVideo`
    AdsBtn.show(needsVideo);
    addCounterText = std::to_string(state == CarromAssets::Locked ? item.adCountToUse : 1);
    // The buttons work only on the selected card.
    bool isInView = panel.AmInView(*this);
    for (auto* button : {&useBtn, &AdsBtn}) button->interactable = isInView;
    // If a video is still being loaded, hiding the spinner cancels it.
    if (!isInView) adLoadingObj.showLoading(false);
}

void AssetItem::ShowRewardedAd() {
    playForReward(
        Video, [&item = item] { ClaimReward(item); },
        [card = Ref(this)](bool isEarned) {
            Video.log(isEarned ? Constants::REWARDED_COMPLETED : Constants::REWARDED_FAILED);
            if (card) card->OnSelected();
        });
}
