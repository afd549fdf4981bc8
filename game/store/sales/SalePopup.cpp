#include "store/sales/SalePopup.h"

#include "shared/Formatter.h"
#include "store/pictures/ImageDownloader.h"

SalePopup::SalePopup(Sale& sale) : PopupAnimation("SalePopup"), sale(sale) {
    title.term(sale.end() ? "Limited_offer" : "one_time_offer");
    auto& pack = sale.packs().front();
    auto& item = offer.add(pack, "Sale");
    if (ShopItem::panelOf(pack) <= ShopPanel::Gems) item.amount = Formatter::FullNumber(pack.quantity);
    if (auto& banner = sale.catalogue().header_link; !banner.empty())
        imageDownloader().getCachedWWW(
            banner, {this, [this](const std::string& file) { limitedHours.source = file; }});
    timerView.show(sale.end() != 0);
    purchases().onChanged.connect(this, [this] { showUsualPrice(); });
    showUsualPrice();

    // Closes the popup after each attempt to buy a consumable pack. For other packs, the popup closes only if
    // the purchase has succeeded.
    item.onIdle.connect(this, [this, isConsumable = pack.isConsumable] {
        if (isConsumable || !this->sale.isSaleActive()) HideAnim();
    });
    sale.saleActions.connect(this, [this, &item] {
        if (!this->sale.isSaleActive() && !item.isBusy) HideAnim();
    });
    closeBtn.onClick = [this] { ClosePopup(); };
}

void SalePopup::frame() {
    PopupAnimation::frame();
    if (timerView.shown() && secondHand.isNewSecond())
        timerView.term("Ends_in_X", {{"X", timeLeftText(sale.end() - serverNow())}});
}

void SalePopup::showUsualPrice() {
    std::string price;
    if (!sale.packs().empty())
        for (auto& pack = sale.packs().front();
             auto& shopPack : purchases().catalogue(ShopItem::panelOf(pack))->extra_params.shopDetail)
            if (shopPack.itemType == pack.itemType && shopPack.quantity == pack.quantity)
                price = purchases().getPrice(shopPack.skuId);
    usualPrice.show(!price.empty() && price != sale.getLimitedSalePrice());
    usualPrice.term("price_in_shop", {{"X", price}});
}
