#pragma once

#include "shell/popups/PopupAnimation.h"
#include "store/shop/ShopItem.h"

/// Sells higher limits for the number of friends and recent players.
class SocialPurchase : public PopupAnimation {
public:
    SocialPurchase();

    static bool hasOffers();
    static void LoadShop();

    struct Offer : ShopItem {
        explicit Offer(const Pack& pack);
        Text buddies{*this, "buddies"}, recents{*this, "recents"};
    };

    Text title{*this, "title", "Friends_more_places"};
    List<Offer> shopContainer{*this, "shopContainer"};
    Button closeBtn{*this, "closeBtn"};
};
