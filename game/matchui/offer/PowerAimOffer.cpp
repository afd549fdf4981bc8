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
constexpr PowerAimPlace BeforeLevel{
    {.own = Video, .placement = Constants::PLACEMENT::POWERUP_POPUP, .isOwnOnly = true},
    Constants::PLACEMENT_CURRENCY::LEVEL_GAMEPLAY};
constexpr PowerAimPlace BeforePractice{
    {.own = Video, .placement = Constants::PLACEMENT::POWERUP_Practice, .isOwnOnly = true},
    Constants::PLACEMENT_CURRENCY::COMPUTER_GAMEPLAY};

/// The popup that offers a power aim before a level. It ignores the back key.
struct LevelOffer : TimerPopup {
    bool back() override { return true; }
};

const PowerAimPlace& placeOf(bool isLevel) { return isLevel ? BeforeLevel : BeforePractice; }

/// True if the player should get an offer before this match, because they have few power aims left.
bool isWorthwhile(const ChosenMatch& match, bool isLevel) {
    bool fits = isLevel ? campaignStats().level > 0 : match.IsAgainstComputer();
    return fits && Prefs::IsPowerUp_Active && Prefs::PowerUPOn && isInternetThere() &&
           soloStats().total_PowerAim < Prefs::PowerUp_Striker_Collect;
}

} // namespace

void PowerAimOffer::propose(const ChosenMatch& match, Reply<> begin) {
    auto* ads = find<Ads>();
    bool isLevel = match.GameType == GameTypeEnum::CHALLENGE;
    if (!hasRewardedVideos() || !isWorthwhile(match, isLevel)) return begin();
    if (!ads->isLoaded(Video)) {
        ads->load(Video); // for the next offer
        return begin();
    }
    placeOf(isLevel).video.log(Constants::REWARDED_AVAILABLE);
    ::app().make<PowerAimOffer>(isLevel, std::move(begin));
}

PowerAimOffer::PowerAimOffer(bool isLevel, Reply<> begin)
    : isLevel(isLevel), begin(std::move(begin)),
      popup(isLevel ? static_cast<TimerPopup*>(&::app().make<LevelOffer>()) : &::app().make<TimerPopup>()) {
    popup->onAccept = [this] { accept(); };
    popup->onCancel = [this] { end(); };
}

void PowerAimOffer::accept() {
    auto& place = placeOf(isLevel);
    place.video.log(Constants::REWARDED_OPT_IN);
    // If the video doesn't open within 5 seconds, the match begins. An open video pauses this timeout.
    auto over = ask<>(this, {.seconds = 5}, [this] { end(); });
    auto* ads = find<Ads>();
    if (!ads) return;
    bool isGone = isLevel && !ads->isLoaded(Video);
    playForPowerAim(place, [over](bool isEarned) {
        if (isEarned) adBreaks().CanShowInterstitial = false;
        over();
    });
    if (isGone) ads->load(Video); // for the next level
}

void PowerAimOffer::end() {
    if (popup) popup->HideAnim();
    begin();
    destroy();
}
