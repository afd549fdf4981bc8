/*
 * Shows one pack of the shop with its picture and price, and carries its purchase through. A
 * built-in picture chosen by quantity is there at once, and a downloaded one may replace it. buy()
 * leaves the answer with the purchase manager instead of the row, so a credited purchase is
 * counted and the sale informed even when the row is gone; end() does only what the row itself has
 * to show.
 */
#include "store/shop/ShopItem.h"

#include "shared/Constants.h"
#include "shared/Formatter.h"
#include "shared/services/Analytics.h"
#include "shared/services/Clips.h"
#include "store/pictures/ImageDownloader.h"
#include "store/sales/SaleManager.h"

namespace {

/// The pictures of a panel's packs. One stands for all packs from its quantity up to the next one's.
struct Treasure {
    ShopPanel panel;
    int64_t from;
    const char* picture;
};
// Within a panel the quantities must rise, because pictureOf() takes the last row that fits.
constexpr Treasure treasures[] = {
    {ShopPanel::Coins, 0, "shop/coins-1.jpg"},       {ShopPanel::Coins, 50000, "shop/coins-2.jpg"},
    {ShopPanel::Coins, 200000, "shop/coins-3.jpg"},  {ShopPanel::Coins, 600000, "shop/coins-4.jpg"},
    {ShopPanel::Coins, 1500000, "shop/coins-5.jpg"}, {ShopPanel::Gems, 0, "shop/gems-1.jpg"},
    {ShopPanel::Gems, 100, "shop/gems-2.jpg"},       {ShopPanel::Gems, 500, "shop/gems-3.jpg"},
    {ShopPanel::Gems, 2000, "shop/gems-4.jpg"},
};

// For 250000 coins the rows from 0, 50000 and 200000 fit, and the last of them gives coins-3.
// Panels without rows, such as boosters, get an empty name.
const char* pictureOf(const ShopItem::Pack& pack) {
    const char* found = "";
    for (auto& each : treasures)
        if (each.panel == ShopItem::panelOf(pack) && each.from <= pack.quantity) found = each.picture;
    return found;
}

void count(const ShopItem::Pack& pack, const char* place) {
    // Only coins and gems are counted as currency. The comparison relies on both standing before
    // the other panels in `ShopPanel`.
    auto* analytics = ShopItem::panelOf(pack) <= ShopPanel::Gems ? find<Analytics>() : nullptr;
    if (analytics)
        analytics->logEarnedVirtualCurrencyEvent(pack.itemType, pack.quantity, place,
                                                 Constants::SOURCE_CURRENCY::IAP);
}

} // namespace

// Any kind that isn't named here, an empty one included, counts as coins.
ShopPanel ShopItem::panelOf(const Pack& pack) {
    return pack.itemType == "gems"      ? ShopPanel::Gems
           : pack.itemType == "booster" ? ShopPanel::Boosters
           : pack.itemType == "voice"   ? ShopPanel::Voice
                                        : ShopPanel::Coins;
}

ShopItem::ShopItem(const Pack& pack, const char* place, bool isSale) : pack(pack), place(place) {
    this->isSale = isSale;
    amount = Formatter::AbbreviateNumber(pack.quantity);
    shopImage.source = pictureOf(pack);
    if (auto& address = isSale ? pack.limitedShopImgUrl : pack.imageUrl; !address.empty())
        imageDownloader().getCachedWWW(address, {this, [this](const std::string& file) {
                                                     // An empty answer leaves the built-in picture in
                                                     // place.
                                                     if (!file.empty()) shopImage.source = file;
                                                 }});
    purchases().onChanged.connect(this, [this] { showPrice(); });
    showPrice();
    shopItemButton.onClick = [this] { buy(); };
}

// Lets ShopUI::fill() keep a row that is still right. The price isn't compared, since the row
// renews it by itself.
bool ShopItem::shows(const Pack& other, bool inSale) const {
    return isSale == inSale && pack.skuId == other.skuId && pack.itemType == other.itemType &&
           pack.quantity == other.quantity;
}

void ShopItem::showPrice() {
    price = purchases().getPrice(pack.skuId);
    price.show(!price.text().empty());
}

void ShopItem::buy() {
    // The sign has a time limit of its own, in case no answer comes.
    loadingIcon.DisableOnTime(Constants::AD_TIMEOUT_DURATION);
    // The sale has to hear of it also when the shop has been left meanwhile.
    purchases().Buy(pack.skuId, {&purchases(), [row = Ref(this), pack = pack, place = place,
                                                isSale = isSale.get()](Purchase how) {
                                     if (how == Purchase::Credited) count(pack, place);
                                     if (row) row->end(how);
                                     // Comes last, and uses the copied flag: the sale's listeners
                                     // refill the shop, which can remove this row.
                                     if (how == Purchase::Credited && isSale) limitedSale().onSalePurchased();
                                 }});
}

void ShopItem::end(Purchase how) {
    loadingIcon.hide();
    // Any other outcome only takes the loading sign away, and the row can be used again.
    if (how != Purchase::Credited) return;
    if (panelOf(pack) <= ShopPanel::Gems) {
        playClip(panelOf(pack) == ShopPanel::Gems ? Clip::GemCollect : Clip::CoinCollect);
        bought += 1;
    }
    onBought();
}
