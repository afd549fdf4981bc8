#pragma once

#include "backend/profile/Balance.h"
#include "shell/popups/PopupAnimation.h"
#include "store/shop/ShopItem.h"

/// A card that slides in when the player has too few coins or gems. Offers a pack that covers the missing
/// amount, and a button that opens the whole shop.
///
/// After a purchase the card closes itself, and the player continues on the same screen.
class ShopCard : public PopupAnimation {
public:
    ShopCard(ShopPanel panel, int64_t missing, const ShopItem::Pack& pack, bool isSale);

    Text titleLocale{*this, "titleLocale"}, quantityRequired{*this, "quantityRequired"};
    Balance balance;
    /// Picture of the currency.
    Prop<std::string> icon{*this, "icon"};
    List<ShopItem> shopItem{*this, "shopItem"};
    Text viewMoreTxt{*this, "viewMoreTxt", "view_more"};
    Button viewMoreBtn{*this, "viewMoreBtn"}, closeBtn{*this, "closeBtn"};

private:
    void frame() override;
    void paused(bool isAway) override;
    void OnClick_ViewMore();

    const ShopPanel shopType;
    double boughtAt = 0, leavingSince = 0;
};
