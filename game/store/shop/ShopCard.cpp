#include "store/shop/ShopCard.h"

#include "shared/Formatter.h"
#include "store/sales/SaleManager.h"
#include "store/shop/ShopPopup.h"

using Currency = ShopRedirection::Currency;

ShopCard::ShopCard(ShopPanel panel, int64_t missing, const ShopItem::Pack& pack, bool isSale)
    : PopupAnimation("ShopCard"),
      balance(*this, "balance", panel == ShopPanel::Gems ? Currency::Gems : Currency::Coins),
      shopType(panel) {
    bool inGems = panel == ShopPanel::Gems;
    icon = inGems ? "icons/gem.png" : "icons/coin.png";
    titleLocale.term(inGems ? "oops_you_dont_have_enough_gems" : "oops_you_dont_have_enough_coins");
    quantityRequired.term(inGems ? "Need_X_more_gems" : "Need_X_more_coins",
                          {{"X", Formatter::AbbreviateNumber(missing)}});
    quantityRequired.show(missing > 0);
    viewMoreBtn.onClick = [this] { OnClick_ViewMore(); };
    closeBtn.onClick = [this] { HideAnim(); };

    auto& item = shopItem.add(pack, "SHOP_REDIRECTION", isSale);
    item.onBought.connect(this, [this, &item] {
        titleLocale.term("Purchase_Successfully");
        quantityRequired.hide();
        item.shopItemButton.interactable = false;
        boughtAt = app().screenTime();
    });
    if (isSale)
        limitedSale().saleActions.connect(this, [this, &item] {
            // During a purchase, the card stays open to show the result.
            if (!limitedSale().isSaleActive() && !item.isBusy) HideAnim();
        });
}

/// Closes the card a moment after a purchase. A closed card is destroyed only when it has slid out.
void ShopCard::frame() {
    constexpr double SlideTime = 0.45;
    constexpr double CelebrationSeconds = 1.6; // duration of the coins' animation
    if (boughtAt && app().screenTime() >= boughtAt + CelebrationSeconds) HideAnim();
    // Remembers when the card began to slide out.
    if (!leaving) leavingSince = app().screenTime();
    bool hasSlidOut = app().screenTime() >= leavingSince + SlideTime;
    if (hasSlidOut) PopupAnimation::frame(); // destroys the card
}

/// Closes the card when the player leaves the app. During a purchase the card stays open, because the app
/// store's own page pauses the app, too.
void ShopCard::paused(bool isAway) {
    if (isAway && !shopItem[0].isBusy) ClosePopup();
}

void ShopCard::OnClick_ViewMore() {
    HideAnim();
    parent()->make<ShopPopup>(shopType);
}
