#include "rewards/offers/AddPopUpHandler.h"
#include "rewards/offers/FreeCoinGemsPopUp.h"
#include "shared/Ranks.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/time/Countdown.h"
#include "shell/queue/HomePopupQueue.h"

namespace {

/// Queues a popup that is shown once a day. If its offer ends while the popup is queued, the popup doesn't
/// open.
template <class Offer> void greet(HomePopupType type, const Pref<std::string>& shownOn) {
    if (shownOn == serverDay() || !Offer::isOnOffer()) return;
    auto show = [](Object& scene) { return Offer::isOnOffer() ? &scene.make<Offer>() : nullptr; };
    homePopupQueue().AddPopupinQueue({type, show}, false);
}

/// Queues the popup with free coins and gems. The remote setting `homevideo2` decides whether it is shown
/// never, always, or half of the time.
void greetWithFreeSeries(HomeScreen&) {
    float often = Prefs::HOME_VIDEO2;
    if (often != 0 && (int(often) == 1 || app().random().uniform() > 0.49))
        greet<FreeCoinGemsPopUp>(HomePopupType::RewardTimeLinePopup, Prefs::TimelinePopupRewardDate);
}

} // namespace

void installOffers(App&) {
    homeGreeting().add(HomeGreeting::GameLaunchReward, [](HomeScreen&) {
        greet<AddPopUpHandler>(HomePopupType::WelcomeBack, Prefs::GameLaunchRewardClaimDate);
    });
    homeGreeting().add(HomeGreeting::Timeline, greetWithFreeSeries);
}
