/*
 * Shows the first pack of a sale and sells it. The same popup serves both kinds of sale: an end of
 * 0 means one without a time limit, which gets another title and no countdown.
 */
#include "store/sales/SalePopup.h"

#include "shared/Formatter.h"
#include "store/pictures/ImageDownloader.h"
#include "store/purchases/PurchaseManager.h"

// The sale must have at least one pack. The popup keeps its own copy, so a later change of the
// sale's list doesn't alter what is bought.
SalePopup::SalePopup(Sale& sale) : PopupAnimation("SalePopup"), sale(sale), pack(sale.packs().front()) {
    title.term(sale.end() ? "Limited_offer" : "one_time_offer");
    itemType = pack.itemType;
    amount = Formatter::FullNumber(pack.quantity);
    // The pairs hold references, so `picture` still names the popup's member when the answer comes
    // after the loop.
    for (auto& [picture, address] : {std::pair<Picture&, const std::string&>{mainImage, pack.imageUrl},
                                     {limitedHours, sale.catalogue().header_link}})
        if (!address.empty())
            imageDownloader().getCachedWWW(address,
                                           {this, [&picture](const std::string& file) { picture.source = file; }});
    setPrice();
    purchases().onChanged.connect(this, [this] { setPrice(); });
    sale.saleActions.connect(this, [this] {
        // `this->` is needed: plain `sale` would be the constructor's parameter, which the lambda
        // doesn't capture.
        if (!this->sale.isSaleActive()) HideAnim();
    });
    buyBtn.onClick = [this] { OnClick_BuyNow(); };
    closeBtn.onClick = [this] { ClosePopup(); };
    timerView.show(sale.end() != 0);
}

void SalePopup::frame() {
    PopupAnimation::frame();
    if (timerView.shown() && secondHand.hasMoved())
        timerView.term("Ends_in_X", {{"X", timeLeftText(std::max<int64_t>(0, sale.end() - serverNow()))}});
}

void SalePopup::setPrice() {
    priceTxt = sale.getLimitedSalePrice();
    buyBtn.interactable = !priceTxt.text().empty() && !loading.IsActive();
}

void SalePopup::OnClick_BuyNow() {
    loading.show();
    buyBtn.interactable = false;
    purchases().Buy(pack.skuId, {this, [this](Purchase how) {
                                     // Hidden before setPrice(), which would otherwise leave the
                                     // button locked. After a failed purchase the player can then
                                     // try again.
                                     loading.hide();
                                     setPrice();
                                     if (isCredited(how)) HideAnim();
                                 }});
}
