#include "match/aim/PowerAimVideo.h"

#include "match/aim/PowerAimStock.h"
#include "shared/Constants.h"
#include "shared/services/Toasts.h"
#include "shared/session/ChosenMatch.h"

namespace {

constexpr PowerAimPlacement InLevels{
    {RewardedAd::PowerUpOnLevel, Constants::PLACEMENT::POWERUP_POPUP_OnLevel, 0.1},
    Constants::PLACEMENT_CURRENCY::LEVEL_GAMEPLAY};
constexpr PowerAimPlacement AgainstComputer{
    {RewardedAd::PowerUpOnComputer, Constants::PLACEMENT::POWERUP_POPUP_OnComputer, 0.1},
    Constants::PLACEMENT_CURRENCY::COMPUTER_GAMEPLAY};

const PowerAimPlacement& currentPlacement() {
    return chosenMatch().GameType == GameTypeEnum::CHALLENGE ? InLevels : AgainstComputer;
}

} // namespace

PowerAimVideo::PowerAimVideo() { provide(*this); }

bool PowerAimVideo::isReady() const { return currentPlacement().video.isReady(); }

void PowerAimVideo::preload() {
    if (hasRewardedVideos() && !isReady()) currentPlacement().video.preload(this);
}

void PowerAimVideo::loadAds() {
    if (IsLoad()) return; // a video is already being loaded
    if (!hasRewardedVideos()) return showToast("NO_ADS_AVAILABLE");
    isLoading = true;
    currentPlacement().video.load(this, [this](bool isLoaded) {
        isLoading = false;
        if (!isLoaded) showToast("NO_ADS_AVAILABLE");
    });
}

void PowerAimVideo::logOffer() { currentPlacement().video.log(Constants::REWARDED_AVAILABLE); }

void PowerAimVideo::ShowVideoAds() {
    if (!hasRewardedVideos()) return;
    currentPlacement().video.log(Constants::REWARDED_OPT_IN);
    playForPowerAim(currentPlacement());
}
