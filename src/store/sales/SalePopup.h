#pragma once

#include "shared/time/Countdown.h"
#include "shell/popups/PopupAnimation.h"
#include "shell/waiting/Loading.h"
#include "store/sales/Sale.h"

/// Shows what a sale offers, until when, and what it costs. It goes by itself when the sale does.
class SalePopup : public PopupAnimation {
public:
    explicit SalePopup(Sale& sale);

    Text title{*this, "title"};
    /// The makers' pictures, once they are here: of the pack, and over it.
    Picture mainImage{*this, "mainImage"}, limitedHours{*this, "limitedHours"};
    /// What is in the pack: its kind, as the shop service names it, and how much.
    Prop<std::string> itemType{*this, "itemType"};
    Text amount{*this, "amount"}, content{*this, "content"};
    Text timerView{*this, "timerView"};
    Button buyBtn{*this, "buyBtn"}, closeBtn{*this, "closeBtn"};
    Text priceTxt{*this, "priceTxt"};
    Loading loading{*this, "loading"};

private:
    void frame() override;
    void setPrice();
    void OnClick_BuyNow();

    Sale& sale;
    const ResponseOb::ShopDetails pack;
    SecondHand secondHand;
};
