#include "app/ScreenRows.h"
#include "home/rating/ReviewPopup.h"

namespace {

void open(int stars) {
    auto& popup = app().scenes().root()->make<ReviewPopup>(Reply<int>());
    if (stars > 0) popup.stars[size_t(stars - 1)].pickBtn.onClick();
    popup.cancelAll(); // it stays to be looked at
}

const ScreenRows rows{
    {"ReviewPopup", [] { open(0); }},
    {"ReviewPopup/Low", [] { open(2); }},
    {"ReviewPopup/High", [] { open(5); }},
};

} // namespace
