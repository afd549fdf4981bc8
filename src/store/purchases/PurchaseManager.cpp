/*
 * Keeps one catalogue for each shop panel, read from the stored preferences at construction, and
 * takes prices from the device's store. Without a registered store the price is empty, and the
 * views lock their buy buttons on that.
 */
#include "store/purchases/PurchaseManager.h"

#include "shared/prefs/ShopPrefs.h"
#include "shared/services/Toasts.h"
#include "store/purchases/DeviceStore.h"

PurchaseManager::PurchaseManager() {
    provide(*this);
    readCatalogues();
}

void PurchaseManager::readCatalogues() {
    // The order has to follow the values of `ShopPanel`, because catalogue() uses the panel as an
    // index into `shops`.
    const Pref<std::string>* stored[] = {&Prefs::Shop, &Prefs::ShopGems, &Prefs::ShopBooster,
                                         &Prefs::ShopVoice, &Prefs::ShopSocialAddFriend};
    // A record that can't be read becomes an empty catalogue, so each panel but Assets has one.
    for (size_t i = 0; i < shops.size(); ++i)
        shops[i] = readRecordText<ResponseOb>(stored[i]->get()).value_or(ResponseOb{});
}

const ResponseOb* PurchaseManager::catalogue(ShopPanel panel) const {
    return panel == ShopPanel::Assets ? nullptr : &shops[size_t(panel)];
}

std::string PurchaseManager::getPrice(const std::string& product) const {
    auto* store = find<DeviceStore>();
    return store && !product.empty() ? store->price(product) : "";
}

void PurchaseManager::Buy(const std::string&, Reply<Purchase> done) {
    showToast("Product_not_available_for_purchase_ShopItem");
    done(Purchase::NotAvailable);
}

void PurchaseManager::getShopData(int, Reply<std::string> done) { done(""); }

void PurchaseManager::add(const std::string&) {}
