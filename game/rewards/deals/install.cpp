#include "rewards/deals/LockedDeals.h"
#include "rewards/deals/LockedDealsManager.h"
#include "shared/Ranks.h"
#include "shared/session/SavedDeals.h"
#include "shell/home/HomeScreen.h"
#include "shell/queue/HomePopupQueue.h"

namespace {

void addIcon(HomeScreen& home) {
    auto& icon = home.addIcon("LockedDealsIcon", "icons/deals.png", "Deals");
    icon.onClick = [] {
        homePopupQueue().ShowOverlayPopup(
            {HomePopupType::LockDeal, [](Object& scene) { return &scene.make<LockedDealsManager>(); }});
    };
    auto ManageLockedDealsUI = [&icon] {
        auto* deals = lockedDeals().FetchlockedDealsData();
        // The icons of the deals and of the one-time offer take turns. 0 means that the one-time offer is
        // visible.
        icon.show(lockedDeals().isOnOffer() && savedDeals().LastShownSaleOrLockedDeal != 0);
        auto* openDeal = deals ? lockedDeals().deal(deals->currentDeal) : nullptr;
        bool canCollect = openDeal && openDeal->type == "free";
        icon.count = canCollect ? 1 : 0;
    };
    for (auto* event : {&lockedDeals().OnRecieveLockedDealsData, &savedDeals().onIconChange})
        event->connect(&icon, ManageLockedDealsUI);
    ManageLockedDealsUI();
}

} // namespace

void installDeals(App& app) {
    auto& deals = app.make<LockedDeals>();
    afterSignIn().add(AfterSignIn::LockedDeals, [&](auto&) {
        deals.forget(); // the deals of the last account
        deals.GetLockedDealsData();
    });
    steps<DataDeletion>().add(DataDeletion::LockedDeals, [&] { deals.forget(); });
    homeBuild().add(HomeBuild::LockedDeals, addIcon);
}
