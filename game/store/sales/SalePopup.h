#pragma once

#include "shared/time/Countdown.h"
#include "shell/popups/PopupAnimation.h"
#include "store/sales/Sale.h"
#include "store/shop/ShopItem.h"

/// Popup for a sale. Shows the pack, its price, and the time left. It closes itself when the sale ends.
class SalePopup : public PopupAnimation {
public:
    explicit SalePopup(Sale& sale);

    Text title{*this, "title"};
    List<ShopItem> offer{*this, "offer"};
    /// The shop's usual price for the same pack. Hidden if the shop doesn't sell it.
    Text usualPrice{*this, "usualPrice"};
    Text timerView{*this, "timerView"};
    /// A banner for the sale, which is downloaded. It may be missing.
    Picture limitedHours{*this, "limitedHours"};
    Button closeBtn{*this, "closeBtn"};

private:
    void frame() override;
    void showUsualPrice();

    Sale& sale;
    SecondHand secondHand;
};
