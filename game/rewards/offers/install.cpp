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
template <class Offer> void queueDailyPopup(HomePopupType type, const Pref<std::string>& shownOn) {
    if (shownOn == serverDay() || !Offer::isOnOffer()) return;
    auto makePopup = [](Object& scene) { return Offer::isOnOffer() ? &scene.make<Offer>() : nullptr; };
    constexpr bool ShowIfQueueEmpty = false;
    homePopupQueue().AddPopupinQueue({type, makePopup}, ShowIfQueueEmpty);
}

/// Queues the popup with free coins and gems. The remote setting `homevideo2` decides whether it is shown
/// never, always, or half of the time.
void queueFreeRewards(HomeScreen&) {
    float frequency = Prefs::HOME_VIDEO2;
    if (frequency == 0) return;
    bool isAlwaysShown = int(frequency) == 1;
    if (isAlwaysShown || app().random().uniform() > 0.49)
        queueDailyPopup<FreeCoinGemsPopUp>(HomePopupType::RewardTimeLinePopup,
                                           Prefs::TimelinePopupRewardDate);
}

} // namespace

void installOffers(App&) {
    startPopups().add(StartPopup::GameLaunchReward, [](HomeScreen&) {
        queueDailyPopup<AddPopUpHandler>(HomePopupType::WelcomeBack, Prefs::GameLaunchRewardClaimDate);
    });
    startPopups().add(StartPopup::Timeline, queueFreeRewards);
}
