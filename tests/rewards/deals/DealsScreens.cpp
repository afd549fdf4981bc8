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
    LockedDealsData deals{.m = 200, .s = true};
    auto state = [&](int number) { return number < current ? 2 : number == current; };
    deals.data = ConfigsData{
        .c = current,
        .d1 = DealsData{.c = 2000, .s = state(1), .t = "free"},
        .d2 = DealsData{.c = 3000, .g = 10, .nv = 3, .s = state(2), .t = "wv"},
        .d3 = DealsData{.b = 72, .c = 100000, .d = 60, .g = 60, .s = state(3), .sku = "deal", .t = "iap"}};
    savedDeals().SetSavedLockedDealsData(deals);
    app().make<LockedDealsManager>();
}

const ScreenRows dealsScreens{
    {"LockedDealsManager", [] { openDeals(1); }},
    {"LockedDealsManager/Videos", [] { openDeals(2); }},
    {"LockedDealsManager/Paid", [] { openDeals(3); }},
};

} // namespace
