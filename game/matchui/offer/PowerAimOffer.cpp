#include "matchui/offer/PowerAimOffer.h"

#include "match/aim/AimPrefs.h"
#include "match/aim/PowerAimStock.h"
#include "records/ChallengeStats_Node.h"
#include "records/SoloStats_Node.h"
#include "shared/Constants.h"
#include "shared/services/Ads.h"
#include "shared/services/Backend.h"
#include "shared/services/Sound.h"
#include "shared/session/AdBreaks.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/PlayerStats.h"
#include "shell/waiting/Ask.h"

namespace {

constexpr auto Video = RewardedAd::PowerUpInterstitial;
constexpr PowerAimPlacement BeforeLevel{
    {.ownAd = Video, .placement = Constants::PLACEMENT::POWERUP_POPUP, .usesOnlyOwnAd = true},
    Constants::PLACEMENT_CURRENCY::LEVEL_GAMEPLAY};
constexpr PowerAimPlacement BeforePractice{
    {.ownAd = Video, .placement = Constants::PLACEMENT::POWERUP_Practice, .usesOnlyOwnAd = true},
    Constants::PLACEMENT_CURRENCY::COMPUTER_GAMEPLAY};

/// The popup that offers a power aim before a level. It ignores the back key.
struct LevelOffer : TimerPopup {
    bool back() override { return true; }
};

const PowerAimPlacement& placementOf(bool isLevel) { return isLevel ? BeforeLevel : BeforePractice; }

/// True if the player should get an offer before this match, because they have few power aims left.
bool shouldOffer(const ChosenMatch& match, bool isLevel) {
    bool isSuitableMatch = isLevel ? campaignStats().level > 0 : match.IsAgainstComputer();
    return isSuitableMatch && Prefs::IsPowerUp_Active && Prefs::PowerUPOn && hasInternet() &&
           soloStats().total_PowerAim < Prefs::PowerUp_Striker_Collect;
}

} // namespace

/// A power aim shows where the striker and the token will go. The player can get one by watching a video.
void PowerAimOffer::propose(const ChosenMatch& match, Reply<> startMatch) {
    auto* ads = find<Ads>();
    bool isLevel = match.GameType == GameTypeEnum::CHALLENGE;
    if (!hasRewardedVideos() || !shouldOffer(match, isLevel)) return startMatch();
    if (!ads->isLoaded(Video)) {
        ads->load(Video); // for the next offer
        return startMatch();
    }
    placementOf(isLevel).video.log(Constants::REWARDED_AVAILABLE);
    ::app().make<PowerAimOffer>(isLevel, std::move(startMatch));
}

PowerAimOffer::PowerAimOffer(bool isLevel, Reply<> startMatch)
    : isLevel(isLevel), startMatch(std::move(startMatch)),
      popup(isLevel ? static_cast<TimerPopup*>(&::app().make<LevelOffer>()) : &::app().make<TimerPopup>()) {
    popup->onAccept = [this] { accept(); };
    popup->onCancel = [this] { finish(); };
}

/// Shows the video for which the player gets a power aim, and then starts the match.
void PowerAimOffer::accept() {
    auto& placement = placementOf(isLevel);
    placement.video.log(Constants::REWARDED_OPT_IN);
    // If the video doesn't open within 5 seconds, the match begins. An open video pauses this timeout.
    auto onVideoEnd = ask<>(this, {.seconds = 5}, [this] { finish(); });
    auto* ads = find<Ads>();
    if (!ads) return;
    bool mustReload = isLevel && !ads->isLoaded(Video); // the video can have expired since the offer
    playForPowerAim(placement, [onVideoEnd](bool isEarned) {
        if (isEarned) adBreaks().CanShowInterstitial = false; // no second advert before this match
        onVideoEnd();
    });
    if (mustReload) ads->load(Video); // for the next level
}

void PowerAimOffer::finish() {
    if (popup) popup->HideAnim();
    startMatch();
    destroy();
}
