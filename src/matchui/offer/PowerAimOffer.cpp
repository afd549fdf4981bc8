#include "matchui/offer/PowerAimOffer.h"

#include "match/aim/AimPrefs.h"
#include "match/aim/PowerAimStock.h"
#include "shared/Constants.h"
#include "shared/services/Ads.h"
#include "shared/services/Analytics.h"
#include "shared/services/Backend.h"
#include "shared/services/Sound.h"
#include "shared/session/UserPrefs.h"

namespace {

constexpr auto Video = RewardedAd::PowerUpInterstitial;

void logStep(const char* step) {
    if (auto* analytics = find<Analytics>())
        analytics->logRewardedEvent(step, Constants::PLACEMENT::POWERUP_Practice);
}

/// Only against the computer, and only to players who have few.
bool isWorthwhile() {
    auto& chosen = userPrefs();
    return chosen.IsAgainstComputer() && Prefs::IsPowerUp_Active && isInternetThere() &&
           chosen.PlayerStats().soloStats.total_PowerAim < Prefs::PowerUp_Striker_Collect;
}

} // namespace

void PowerAimOffer::propose(Reply<> begin) {
    auto* ads = find<Ads>();
    if (!ads || !isWorthwhile()) return begin();
    if (!ads->isLoaded(Video)) {
        ads->load(Video); // for the next time
        return begin();
    }
    logStep(Constants::REWARDED_AVAILABLE);
    ::app().make<PowerAimOffer>(std::move(begin));
}

PowerAimOffer::PowerAimOffer(Reply<> begin) : begin(std::move(begin)), popup(&::app().make<TimerPopup>()) {
    popup->onAccept = [this] { accept(); };
    popup->onCancel = [this] { end(); };
}

void PowerAimOffer::accept() {
    logStep(Constants::REWARDED_OPT_IN);
    // Game time stands still under the video: this is for one that never opens.
    later("LoadGamePlay", 5, [this] { goOn(); });
    if (auto* ads = find<Ads>()) ads->show(Video, {this, [this](bool earned) { watched(earned); }});
}

void PowerAimOffer::watched(bool earned) {
    if (earned) {
        userPrefs().CanShowInterstitial = false;
        earnPowerAim(Constants::PLACEMENT::POWERUP_Practice,
                     Constants::PLACEMENT_CURRENCY::COMPUTER_GAMEPLAY);
    } else {
        logStep(Constants::REWARDED_FAILED);
    }
    end();
}

void PowerAimOffer::goOn() {
    if (popup) popup->HideAnim();
    begin();
}

void PowerAimOffer::end() {
    goOn();
    destroy();
}
