#include "rewards/offers/AddPopUpHandler.h"
#include "rewards/offers/FreeCoinGemsPopUp.h"
#include "rewards/spins/DailySpinManager.h"
#include "shared/Ranks.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/time/Countdown.h"
#include "shell/home/HomeScreen.h"
#include "shell/queue/HomePopupQueue.h"

namespace {

/// What videos pay for today waits behind one icon, which glints until he has looked: coins for coming back,
/// and after them a series of videos.
struct VideoOffers : Object {
    explicit VideoOffers(HomeScreen& home)
        : icon(home.addIcon("videoOffers", "icons/coin.png", "Watch_Main_Menu")) {
        icon.sign = "video";
        icon.onClick = [this] { open(); };
        dailySpins().onChanged.connect(this, [this] { refresh(); });
        refresh();
    }

private:
    static bool hasSeries() { return Prefs::HOME_VIDEO2 != 0 && FreeCoinGemsPopUp::isOnOffer(); }

    void refresh() {
        bool isBack = AddPopUpHandler::isOnOffer();
        icon.show(isBack || hasSeries());
        auto& seenOn = isBack ? Prefs::GameLaunchRewardClaimDate : Prefs::TimelinePopupRewardDate;
        icon.glint = seenOn != serverDay();
    }
    void open() {
        if (AddPopUpHandler::isOnOffer())
            show<AddPopUpHandler>(HomePopupType::WelcomeBack);
        else if (hasSeries())
            show<FreeCoinGemsPopUp>(HomePopupType::RewardTimeLinePopup);
        refresh();
    }
    template <class Offer> static void show(HomePopupType type) {
        homePopupQueue().ShowOverlayPopup({type, [](Object& scene) { return &scene.make<Offer>(); }});
    }

    HomeEntry& icon;
};

} // namespace

void installOffers(App&) {
    homeBuild().add(HomeBuild::VideoOffers, [](HomeScreen& home) { home.visit().make<VideoOffers>(home); });
}
