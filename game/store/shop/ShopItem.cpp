/*
 * Fills a shop row from its pack and carries a tap on its button through to the result. The
 * constructor sets the texts, picture and countdown, and the price is written again whenever the
 * purchase manager reports a change. `isBusy` stays set from `buy` until the delayed step in
 * `finishPurchase`, which clears it and fires `onIdle`, so that the shop can rebuild its rows.
 * Only a credited purchase also fires `onBought`.
 */
#include "store/shop/ShopItem.h"

#include "shared/Constants.h"
#include "shared/Formatter.h"
#include "shared/services/Analytics.h"
#include "shared/services/Clips.h"
#include "shared/time/Countdown.h"
#include "store/pictures/ImageDownloader.h"
#include "store/sales/SaleManager.h"

namespace {

/// A picture for packs in the shop whose quantity is at least `minQuantity`. If several pictures match, the
/// last one is used.
struct PackPicture {
    ShopPanel panel;
    int64_t minQuantity;
    const char* picture;
};
// Within each panel the quantities must rise, because the last match wins. For 700 gems, the
// entries from 0, 100 and 500 match, so the picture is `shop/gems-3.jpg`.
constexpr PackPicture packPictures[] = {
    {ShopPanel::Coins, 0, "shop/coins-1.jpg"},       {ShopPanel::Coins, 50000, "shop/coins-2.jpg"},
    {ShopPanel::Coins, 200000, "shop/coins-3.jpg"},  {ShopPanel::Coins, 600000, "shop/coins-4.jpg"},
    {ShopPanel::Coins, 1500000, "shop/coins-5.jpg"}, {ShopPanel::Gems, 0, "shop/gems-1.jpg"},
    {ShopPanel::Gems, 100, "shop/gems-2.jpg"},       {ShopPanel::Gems, 500, "shop/gems-3.jpg"},
    {ShopPanel::Gems, 2000, "shop/gems-4.jpg"},      {ShopPanel::Boosters, 0, "shop/boosters-1.jpg"},
    {ShopPanel::Boosters, 2, "shop/boosters-3.jpg"}, {ShopPanel::Boosters, 5, "shop/boosters-7.jpg"},
};

const char* pictureOf(const ShopItem::Pack& pack) {
    // Stays empty for voice packs and friend slots, which have no entry in the table.
    const char* picture = "";
    for (auto& entry : packPictures)
        if (entry.panel == ShopItem::panelOf(pack) && entry.minQuantity <= pack.quantity)
            picture = entry.picture;
    return picture;
}

} // namespace

// A type that isn't listed here counts as coins, so a new kind of goods needs its own case.
// Otherwise `isCurrency` would treat it as money.
ShopPanel ShopItem::panelOf(const Pack& pack) {
    return pack.itemType == "gems"      ? ShopPanel::Gems
           : pack.itemType == "booster" ? ShopPanel::Boosters
           : pack.itemType == "voice"   ? ShopPanel::Voice
           : pack.itemType == "buddy" || pack.itemType == "recent" || pack.itemType == "buddy+recent"
               ? ShopPanel::FriendSlots
               : ShopPanel::Coins;
}

ShopItem::ShopItem(const Pack& pack, const char* placement, bool isSale) : pack(pack), placement(placement) {
    this->isSale = isSale;
    // QML lets the bought coins or gems fly to this balance.
    fills = panelOf(pack) == ShopPanel::Gems ? "gems" : "coins";
    timeLeft.show(isSale);
    if (isCurrency())
        amount = Formatter::AbbreviateNumber(pack.quantity);
    else
        // The quantity of other packs is a number of days.
        amount.term(daysTerm(pack.quantity), {{"X", std::to_string(pack.quantity)}});
    shopImage.source = pictureOf(pack);
    auto onPicture = [this](const std::string& file) {
        if (!file.empty()) shopImage.source = file;
    };
    auto& pictureUrl = isSale ? pack.limitedShopImgUrl : pack.imageUrl;
    // The picture chosen above stays if there is no URL or if the callback gets an empty file
    // name.
    if (!pictureUrl.empty()) imageDownloader().getCachedWWW(pictureUrl, {this, onPicture});
    purchases().onChanged.connect(this, [this] { showPrice(); });
    showPrice();
    shopItemButton.onClick = [this] { buy(); };
}

bool ShopItem::isSamePack(const Pack& other, bool inSale) const {
    return isSale == inSale && pack.skuId == other.skuId && pack.itemType == other.itemType &&
           pack.quantity == other.quantity;
}

void ShopItem::showPrice() {
    price = purchases().getPrice(pack.skuId);
    price.show(!price.text().empty());
}

void ShopItem::frame() {
    // The base class's `frame` switches off further calls, because only a sale has a countdown.
    if (!isSale) return Row::frame();
    if (secondHand.updateSecond())
        timeLeft.term("Ends_in_X", {{"X", timeLeftText(limitedSale().end() - serverNow())}});
}

void ShopItem::buy() {
    isBusy = true;
    // Shows a spinner, at most for this time.
    loadingIcon.DisableOnTime(Constants::AD_TIMEOUT_DURATION);
    auto separator = pack.itemType.find('+'); // "buddy+recent" has two kinds of goods, each with its quantity
    // Without a plus sign, `separator` is `npos` and `substr` returns the whole type. For
    // "buddy+recent" it is 5, which gives "buddy" with `quantity` and "recent" with `quantity1`.
    TextMap<int64_t> expectedAmounts{{pack.itemType.substr(0, separator), pack.quantity}};
    if (separator != std::string::npos) expectedAmounts[pack.itemType.substr(separator + 1)] = pack.quantity1;
    purchases().Buy(pack.skuId, expectedAmounts,
                    {this, [this](PurchaseResult result) { finishPurchase(result); }});
}

void ShopItem::finishPurchase(PurchaseResult result) {
    constexpr double AnimationSeconds = 1.2;
    loadingIcon.hide();
    double busySeconds = isCredited(result) ? AnimationSeconds : 0;
    later("rest", busySeconds, [this] {
        // This must be cleared before `onIdle`, because `ShopUI::fill` runs from that event and
        // returns early while an item is busy. The call may also remove this item, so nothing may
        // follow it here.
        isBusy = false;
        onIdle();
    });
    if (!isCredited(result)) return;
    if (isCurrency()) {
        playClip(panelOf(pack) == ShopPanel::Gems ? Clip::GemCollect : Clip::CoinCollect);
        bought += 1; // QML then animates the coins or gems
        // Packs from the sale are not logged here, and the app may run without analytics.
        if (auto* analytics = find<Analytics>(); analytics && !isSale)
            analytics->logEarnedVirtualCurrencyEvent(pack.itemType, pack.quantity, placement,
                                                     Constants::SOURCE_CURRENCY::IAP);
    }
    onBought();
}
