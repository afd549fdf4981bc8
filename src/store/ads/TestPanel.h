#pragma once

#include "platform/Screen.h"

/// Stands for an advert that takes up a part of the screen: the strip along its lower edge, or a card at its
/// top. Nothing happens to a finger on it.
struct AdBanner : Screen {
    AdBanner() : Screen("AdBanner", Layer::Advert) {}
    Text label{*this, "label", "TEST_ADVERT"};
};
struct AdRectangle : Screen {
    AdRectangle() : Screen("AdRectangle", Layer::Advert) {}
    Text label{*this, "label", "TEST_ADVERT"};
};
