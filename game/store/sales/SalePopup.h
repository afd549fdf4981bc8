#pragma once

#include "shared/time/Countdown.h"
#include "shell/popups/PopupAnimation.h"
#include "store/sales/Sale.h"
#include "store/shop/ShopItem.h"

/// Shows what a sale offers, until when, and what it costs. It leaves by itself when the sale is over.
class SalePopup : public PopupAnimation {
public:
    explicit SalePopup(Sale& sale);

    Text title{*this, "title"};
    List<ShopItem> offer{*this, "offer"};
    /// What the shop asks for the same, where it has it.
    Text usualPrice{*this, "usualPrice"};
    Text timerView{*this, "timerView"};
    /// The makers' own words on the sale, a picture that may not be here.
    Picture limitedHours{*this, "limitedHours"};
    Button closeBtn{*this, "closeBtn"};

private:
    void frame() override;
    void showUsualPrice();

    Sale& sale;
    SecondHand secondHand;
};
