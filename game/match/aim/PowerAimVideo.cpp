#include "match/aim/PowerAimVideo.h"

#include "match/aim/PowerAimStock.h"
#include "shared/Constants.h"
#include "shared/services/Toasts.h"
#include "shared/session/ChosenMatch.h"

namespace {

constexpr PowerAimPlace InLevels{
    {RewardedAd::PowerUpOnLevel, Constants::PLACEMENT::POWERUP_POPUP_OnLevel, 0.1},
    Constants::PLACEMENT_CURRENCY::LEVEL_GAMEPLAY};
constexpr PowerAimPlace AgainstComputer{
    {RewardedAd::PowerUpOnComputer, Constants::PLACEMENT::POWERUP_POPUP_OnComputer, 0.1},
    Constants::PLACEMENT_CURRENCY::COMPUTER_GAMEPLAY};

const PowerAimPlace& here() {
    return chosenMatch().GameType == GameTypeEnum::CHALLENGE ? InLevels : AgainstComputer;
}

} // namespace

PowerAimVideo::PowerAimVideo() { provide(*this); }

bool PowerAimVideo::isReady() const { return here().video.isReady(); }

void PowerAimVideo::preload() {
    if (hasRewardedVideos() && !isReady()) here().video.preload(this);
}

void PowerAimVideo::loadAds() {
    if (IsLoad()) return;
    if (!hasRewardedVideos()) return showToast("NO_ADS_AVAILABLE");
    isLoading = true;
    here().video.load(this, [this](bool isThere) {
        isLoading = false;
        if (!isThere) showToast("NO_ADS_AVAILABLE");
    });
}

void PowerAimVideo::offer() { here().video.log(Constants::REWARDED_AVAILABLE); }

void PowerAimVideo::ShowVideoAds() {
    if (!hasRewardedVideos()) return;
    here().video.log(Constants::REWARDED_OPT_IN);
    playForPowerAim(here());
}
