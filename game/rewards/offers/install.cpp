#include "rewards/offers/AddPopUpHandler.h"
#include "rewards/offers/FreeCoinGemsPopUp.h"
#include "shared/Ranks.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/time/Countdown.h"
#include "shell/queue/HomePopupQueue.h"

namespace {

/// Queues a popup that comes once a day. There must be something to get when its turn has come, too.
template <class Offer> void greet(HomePopupType type, const Pref<std::string>& shownOn) {
    if (shownOn == serverDay() || !Offer::isOnOffer()) return;
    auto show = [](Object& scene) { return Offer::isOnOffer() ? &scene.make<Offer>() : nullptr; };
    homePopupQueue().AddPopupinQueue({type, show}, false);
}

/// On some days only, as the makers have set it.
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
