#pragma once

#include "platform/Screen.h"

/// The strip for a banner advert at the bottom of the screen. While the strip is open, all other screens end
/// above it.
struct AdBanner : Screen {
    AdBanner() : Screen("AdBanner", Layer::Advert) {}
    Text label{*this, "label", "TEST_ADVERT"};
};

/// The area for a larger advert, at the top of the exit scene and the exit popup.
struct AdRectangle : Screen {
    AdRectangle() : Screen("AdRectangle", Layer::Advert) {}
    Text label{*this, "label", "TEST_ADVERT"};
};
