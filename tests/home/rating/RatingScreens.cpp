/*
 * Lists the rating popup untouched, with two and with five stars as screenshot rows.
 */
#include "app/ScreenRows.h"
#include "home/rating/ReviewPopup.h"

namespace {

void openWithStars(int stars) {
    auto& popup = app().scenes().root()->make<ReviewPopup>(Reply<int>());
    // Star numbers start at 1: two stars press `stars[1]`, and 0 presses none.
    if (stars > 0) popup.stars[size_t(stars - 1)].pickBtn.onClick();
    popup.cancelAll(); // keeps the popup open for the screenshot
}

const ScreenRows ratingScreens{
    {"ReviewPopup", [] { openWithStars(0); }},
    {"ReviewPopup/Low", [] { openWithStars(2); }},
    {"ReviewPopup/High", [] { openWithStars(5); }},
};

} // namespace
