/*
 * Offers a rewarded video in exchange for the power aim. loadAds() requests two videos, the best
 * paid one and the one for this kind of match, and either makes isReady() true. ShowVideoAds()
 * prefers the best paid one and grants the aim only if the reward was earned.
 */
#include "match/aim/PowerAimVideo.h"

#include "match/aim/PowerAimStock.h"
#include "shared/Constants.h"
#include "shared/services/Ads.h"
#include "shared/services/Analytics.h"
#include "shared/session/UserPrefs.h"
#include "shell/waiting/Ask.h"

namespace {

/// Each kind of match has a video of its own; the best paid one serves all.
struct Place {
    RewardedAd ad;
    const char* placement;
    const char* game;
};
constexpr Place InLevels{RewardedAd::PowerUpOnLevel, Constants::PLACEMENT::POWERUP_POPUP_OnLevel,
                         Constants::PLACEMENT_CURRENCY::LEVEL_GAMEPLAY};
constexpr Place AgainstComputer{RewardedAd::PowerUpOnComputer, Constants::PLACEMENT::POWERUP_POPUP_OnComputer,
                                Constants::PLACEMENT_CURRENCY::COMPUTER_GAMEPLAY};
constexpr auto BestPaid = RewardedAd::HigheCpm;

// Whatever is not a campaign level takes the places of a computer match.
const Place& here() { return userPrefs().GameType == GameTypeEnum::CHALLENGE ? InLevels : AgainstComputer; }

void log(const char* step, const Place& place) {
    if (auto* analytics = find<Analytics>()) analytics->logRewardedEvent(step, place.placement);
}

} // namespace

PowerAimVideo::PowerAimVideo() { provide(*this); }

bool PowerAimVideo::isReady() const {
    auto* ads = find<Ads>();
    return ads && (ads->isLoaded(BestPaid) || ads->isLoaded(here().ad));
}

void PowerAimVideo::loadAds() {
    auto* ads = find<Ads>();
    if (!ads || IsLoad()) return;
    // Set before the requests go out and cleared by their answer, whether it brought a video or
    // not.
    isLoading = true;
    auto loaded = eitherOf(ask<bool>(this, {Constants::AD_TIMEOUT_DURATION}, [this](bool isThere) {
        isLoading = false;
        if (!isThere) log(Constants::REWARDED_FAILED, here());
    }));
    ads->load(BestPaid, loaded[0]);
    // The second request follows a tenth of a second later, so the service and the kind of match
    // are looked up afresh then.
    later("LoadAdsAfterDelay", 0.1, [loaded] {
        if (auto* ads = find<Ads>()) ads->load(here().ad, loaded[1]);
    });
}

void PowerAimVideo::offer() { log(Constants::REWARDED_AVAILABLE, here()); }

void PowerAimVideo::ShowVideoAds() {
    auto* ads = find<Ads>();
    if (!ads) return;
    log(Constants::REWARDED_OPT_IN, here());
    // The place is copied into the answer, so reward and log name the match in which the video was
    // opened, even if the preferences change meanwhile.
    ads->show(ads->isLoaded(BestPaid) ? BestPaid : here().ad,
              {this, [place = here()](bool isEarned) {
                   isEarned ? earnPowerAim(place.placement, place.game)
                            : log(Constants::REWARDED_FAILED, place);
               }});
}
