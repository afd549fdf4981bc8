#pragma once

#include "backend/profile/Balance.h"
#include "shell/popups/PopupAnimation.h"
#include "store/shop/ShopItem.h"

/// Slides up from below when the player is short of coins or gems: the pack that covers the rest, and the way
/// to the whole shop. Bought, it leaves by itself, and the player goes on where he was.
class ShopCard : public PopupAnimation {
public:
    ShopCard(ShopPanel panel, int64_t missing, const ShopItem::Pack& pack, bool isSale);

    Text titleLocale{*this, "titleLocale"}, quantityRequired{*this, "quantityRequired"};
    Balance balance;
    /// A picture of the currency.
    Prop<std::string> icon{*this, "icon"};
    List<ShopItem> shopItem{*this, "shopItem"};
    Text viewMoreTxt{*this, "viewMoreTxt", "view_more"};
    Button viewMoreBtn{*this, "viewMoreBtn"}, closeBtn{*this, "closeBtn"};

private:
    void frame() override;
    void paused(bool isAway) override;
    void OnClick_ViewMore();

    const ShopPanel shopType;
    double boughtAt = 0, leftAt = 0;
};
