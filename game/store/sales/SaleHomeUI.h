#pragma once

#include "shared/time/Countdown.h"
#include "shell/home/HomeScreen.h"

/// The icons on the home screen for all running sales.
class SaleHomeUI : public Object {
public:
    explicit SaleHomeUI(HomeScreen& home);

    HomeEntry &limitedSaleIcon, &oneTimeSaleIcon, &directAssetSaleBtn;

private:
    void frame() override;
    void alternateIcons();
    /// Updates the icons, and requests new sales. A new sale may start after a sign-in, at a new level, or
    /// when the last sale has ended.
    void refresh();

    SecondHand secondHand;
};

/// These functions open the popups of the three kinds of sales.
void showSalePopup();
void showOneTimeSalePopup();
void showDirectAssetSalePopup();
