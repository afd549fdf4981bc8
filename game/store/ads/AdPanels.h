#pragma once

#include "platform/Screen.h"

/// The strip along the lower edge that a banner lies on. Whoever shows one opens it: all other screens end
/// above it then.
struct AdBanner : Screen {
    AdBanner() : Screen("AdBanner", Layer::Advert) {}
    Text label{*this, "label", "TEST_ADVERT"};
};

/// The card at the top of the ways out, for a larger one.
struct AdRectangle : Screen {
    AdRectangle() : Screen("AdRectangle", Layer::Advert) {}
    Text label{*this, "label", "TEST_ADVERT"};
};
