#pragma once

#include "shared/time/Countdown.h"
#include "shell/home/HomeScreen.h"

/// What the home screen has of the sales: an icon for each that is on.
class SaleHomeUI : public Object {
public:
    explicit SaleHomeUI(HomeScreen& home);

    HomeEntry &limitedSaleIcon, &oneTimeSaleIcon, &directAssetSaleBtn;

private:
    void frame() override;
    void takeTurns();
    /// Shows what is on, and asks for what may have begun: the player has come, or has reached a level, or
    /// the sale before has ended.
    void refresh();

    SecondHand secondHand;
};

/// Opens them from the icons, and for whoever else leads there.
void showSalePopup();
void showOneTimeSalePopup();
void showDirectAssetSalePopup();
