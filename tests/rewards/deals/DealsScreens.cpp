#include "FakeAds.h"
#include "app/ScreenRows.h"
#include "rewards/deals/LockedDealsManager.h"
#include "shared/session/SavedDeals.h"
#include "store/DearStore.h"

namespace {

/// Opens the popup with three deals. Only the deal with the number `current` is available.
void openDeals(int current) {
    app().make<FakeAds>();
    app().make<DearStore>();
    LockedDealsData deals{.code = 200, .isSuccess = true};
    enum { Locked, Open, Claimed };
    auto state = [&](int number) { return number < current ? Claimed : number == current ? Open : Locked; };
    deals.data = ConfigsData{
        .currentDeal = current,
        .deal1 = DealsData{.coins = 2000, .state = state(1), .type = "free"},
        .deal2 = DealsData{.coins = 3000, .gems = 10, .videosNeeded = 3, .state = state(2), .type = "wv"},
        .deal3 = DealsData{.boosterHours = 72,
                           .coins = 100000,
                           .discountPercent = 60,
                           .gems = 60,
                           .state = state(3),
                           .sku = "deal",
                           .type = "iap"}};
    savedDeals().SetSavedLockedDealsData(deals);
    app().make<LockedDealsManager>();
}

const ScreenRows dealsScreens{
    {"LockedDealsManager", [] { openDeals(1); }},
    {"LockedDealsManager/Videos", [] { openDeals(2); }},
    {"LockedDealsManager/Paid", [] { openDeals(3); }},
};

} // namespace
