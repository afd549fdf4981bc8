#include "matchui/offer/PowerAimOffer.h"

#include "match/aim/AimPrefs.h"
#include "match/aim/PowerAimStock.h"
#include "shared/Constants.h"
#include "shared/services/Ads.h"
#include "shared/services/Analytics.h"
#include "shared/services/Backend.h"
#include "shared/services/Sound.h"
#include "shared/session/UserPrefs.h"
#include "shell/waiting/Ask.h"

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

void watched(bool earned) {
    if (!earned) return logStep(Constants::REWARDED_FAILED);
    userPrefs().CanShowInterstitial = false;
    earnPowerAim(Constants::PLACEMENT::POWERUP_Practice, Constants::PLACEMENT_CURRENCY::COMPUTER_GAMEPLAY);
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
    auto over = ask<>(this, {.seconds = 5}, [this] { end(); });
    // However late it ends, who has watched it gets the power aim.
    if (auto* ads = find<Ads>())
        ads->show(Video, {parent(), [over](bool earned) {
                              watched(earned);
                              over();
                          }});
}

void PowerAimOffer::end() {
    if (popup) popup->HideAnim();
    begin();
    destroy();
}
