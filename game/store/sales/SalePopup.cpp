#include "store/sales/SalePopup.h"

#include "shared/Formatter.h"
#include "store/pictures/ImageDownloader.h"

SalePopup::SalePopup(Sale& sale) : PopupAnimation("SalePopup"), sale(sale) {
    // `sale.end()` is 0 if the sale has no time limit.
    title.term(sale.end() ? "Limited_offer" : "one_time_offer");
    auto& pack = sale.packs().front();
    auto& item = offer.add(pack, "Sale");
    auto panel = ShopItem::panelOf(pack);
    bool isCurrency = panel == ShopPanel::Coins || panel == ShopPanel::Gems;
    if (isCurrency) item.amount = Formatter::FullNumber(pack.quantity);
    // Despite its name, `limitedHours` shows the sale's banner.
    auto onBanner = [this](const std::string& file) { limitedHours.source = file; };
    auto& bannerUrl = sale.catalogue().header_link;
    if (!bannerUrl.empty()) imageDownloader().getCachedWWW(bannerUrl, {this, onBanner});
    timerView.show(sale.end() != 0);
    purchases().onChanged.connect(this, [this] { showUsualPrice(); });
    showUsualPrice();

    // Closes the popup after each attempt to buy a consumable pack, such as coins. For other packs, the popup
    // closes only if the purchase has succeeded.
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
    if (timerView.shown() && secondHand.updateSecond())
        timerView.term("Ends_in_X", {{"X", timeLeftText(sale.end() - serverNow())}});
}

/// Shows what the shop charges for the same pack, if that is another price.
void SalePopup::showUsualPrice() {
    std::string price;
    if (!sale.packs().empty()) {
        auto& pack = sale.packs().front();
        for (auto& shopPack : purchases().catalogue(ShopItem::panelOf(pack))->extra_params.shopDetail) {
            bool isSamePack = shopPack.itemType == pack.itemType && shopPack.quantity == pack.quantity;
            if (isSamePack) price = purchases().getPrice(shopPack.skuId);
        }
    }
    usualPrice.show(!price.empty() && price != sale.getLimitedSalePrice());
    usualPrice.term("price_in_shop", {{"X", price}});
}
