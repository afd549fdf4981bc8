#include "store/purchases/PurchaseManager.h"

#include "backend/cloud/Cloud.h"
#include "backend/config/RemoteConfigManager.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/CloudFunctions.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/PurchaseCredits.h"
#include "platform/Device.h"
#include "platform/Json.h"
#include "platform/Texts.h"
#include "records/Relay.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/Answers.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerIdentity.h"
#include "shell/waiting/Ask.h"
#include "store/purchases/DeviceStore.h"

#include <algorithm>
#include <sstream>

namespace {

constexpr double ShopSeconds = 10, CreditSeconds = 10;
constexpr const char* NothingPaid = "Unable_to_complete_purchase_try_again_later";

/// For each shop panel: the preference that stores the panel's catalogue, and the catalogue's id on the
/// server.
const struct Place {
    ShopPanel panel;
    const Pref<std::string>& stored;
    const Pref<int>& configId;
} places[] = {{ShopPanel::Coins, Prefs::Shop, Prefs::ShopConfigId},
              {ShopPanel::Gems, Prefs::ShopGems, Prefs::ShopConfigIdGems},
              {ShopPanel::Boosters, Prefs::ShopBooster, Prefs::ShopConfigIdBooster},
              {ShopPanel::Places, Prefs::ShopSocialAddFriend, Prefs::ShopConfigIdSocialAddFriend},
              {ShopPanel::Voice, Prefs::ShopVoice, Prefs::ShopConfigIdVoice}};

/// The server's answer: the catalogues of several shop panels, by id. Each catalogue is parsed separately, so
/// that an invalid one doesn't affect the others.
struct Shops {
    int responseCode = -1;
    TextMap<Json> multiResponse_extra_params;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"responseCode", &Me::responseCode}, {"multiResponse_extra_params", &Me::multiResponse_extra_params}};
};

void askShop(const std::string& url, Relay::Config wanted, Reply<HttpResponse> done) {
    Relay::Request request{
        .callName = "getShopDetail", .appName = "Carrom", .extra_params = std::move(wanted)};
    cloud().send(
        {.url = url, .method = "POST", .headers = {{"Content-Type", "json"}}, .body = recordText(request)},
        std::move(done));
}

struct BumperProduct {
    std::string skuid;

    template <class Me> static inline const Field<Me> fields[] = {{"skuid", &Me::skuid}};
};

/// Shows the result of a purchase. `isRefused` is true if the server has refused to credit a paid purchase.
void showOutcome(Purchase how, bool isRefused = false) {
    showAnswer(isCredited(how)                 ? "Purchase_Successfully"
               : how == Purchase::NotAvailable ? "Product_not_available_for_purchase_ShopItem"
               : how == Purchase::NotPaid      ? NothingPaid
               : isRefused                     ? "Try_After_sometime"
                                               : "purchase_is_kept");
}

} // namespace

PurchaseManager::PurchaseManager() {
    provide(*this);
    readCatalogues();
}

void PurchaseManager::started() {
    if (auto* store = find<DeviceStore>())
        store->onPaid.connect(this, [this](auto& receipt) { credit(receipt); });
    line = cloud().session.whenConnected(this, [this] { areCataloguesNew ? askStore() : fetchCatalogues(); });
    cloud().auth.onStateChanged.connect(this, [this] { askStore(); });
    // A new remote configuration may name other products. Their prices are requested from the app store.
    if (auto* config = find<RemoteConfigManager>()) config->onCopied.connect(this, [this] { askStore(); });
}

// --- Catalogues and prices

void PurchaseManager::readCatalogues() {
    for (size_t i = 0; i < shops.size(); ++i)
        shops[i] = readRecordText<ResponseOb>(places[i].stored.get()).value_or(ResponseOb{});
}

void PurchaseManager::fetchCatalogues() {
    std::string ids;
    for (auto& place : places) ids += (ids.empty() ? "" : ",") + std::to_string(place.configId);
    auto take = [this](HttpResponse response) {
        auto answer = readRecordText<Shops>(response.body);
        if (answer && answer->responseCode == 200) {
            areCataloguesNew = true;
            for (auto& place : places)
                if (auto* shop = answer->multiResponse_extra_params.find(std::to_string(place.configId));
                    shop && readRecord<ResponseOb>(*shop) && shop->contains("extra_params") &&
                    shop->at("extra_params").contains("shopDetail"))
                    place.stored = jsonText({{"extra_params", shop->at("extra_params")}});
            readCatalogues();
            onChanged();
        }
        askStore(); // if the request failed, the stored catalogues are used
    };
    askShop(addresses().shopURL2, {.configIds = ids},
            ask<HttpResponse>(this, {.seconds = ShopSeconds}, take));
}

void PurchaseManager::getShopData(int configId, Reply<std::string> done) {
    askShop(addresses().shopURL, {.configId = configId},
            ask<HttpResponse>(this, {.seconds = ShopSeconds},
                              [done](HttpResponse response) { done(response.body); }));
}

const ResponseOb* PurchaseManager::catalogue(ShopPanel panel) const {
    auto* place = std::ranges::find(places, panel, &Place::panel);
    return place == std::end(places) ? nullptr : &shops[size_t(place - places)];
}

void PurchaseManager::askStore() {
    auto products = sales;
    for (auto& shop : shops)
        for (auto& card : shop.extra_params.shopDetail) products.insert(card.skuId);
    for (auto* bumper : {&Prefs::BumperShop, &Prefs::BumperShot})
        products.insert(readRecordText<BumperProduct>(bumper->get()).value_or(BumperProduct{}).skuid);
    std::string bundled = Prefs::ShopBundledSkus;
    std::ranges::replace(bundled, ',', ' ');
    std::istringstream names(bundled);
    for (std::string product; names >> product;) products.insert(product);
    products.erase("");

    auto take = [this](bool isThere) {
        isReady = isReady || isThere;
        onChanged();
    };
    if (auto* store = find<DeviceStore>()) store->look({products.begin(), products.end()}, {this, take});
}

void PurchaseManager::add(const std::string& product) {
    if (sales.insert(product).second) askStore();
}

std::string PurchaseManager::getPrice(const std::string& product) const {
    auto* store = find<DeviceStore>();
    auto price = store && !product.empty() ? store->price(product) : "";
    for (size_t gap; (gap = price.find(' ')) != price.npos;) price.replace(gap, 1, "\u00a0");
    return price;
}

// --- A purchase

void PurchaseManager::Buy(const std::string& product, const TextMap<int64_t>& shown, Reply<Purchase> done) {
    // While a purchase of the product is running, the player must not pay again. Without an account, the
    // server couldn't credit the payment.
    if (getPrice(product).empty() || buyers.contains(product) || hub().getCurrentUserId().empty()) {
        showOutcome(Purchase::NotAvailable);
        return done(Purchase::NotAvailable);
    }
    buyers[product] = {this, [=, this](Purchase how) {
                           buyers.erase(product);
                           showOutcome(how, isRefused(product));
                           done(how);
                       }};
    for (auto& [order, purchase] : paid)
        if (purchase.receipt.product == product) { // already paid, so only the credit is missing
            credit(purchase.receipt);
            return waitForCredit(product);
        }
    if (auto* answers = find<Answers>()) answers->TakeBack(NothingPaid); // hides the last attempt's message
    auto receive = [=, this](const Snapshot& reply) {
        if (outcomeOf(reply).is(FunctionReply::Done)) return openStore(product);
        answer(product, Purchase::NotAvailable);
        if (!reply.exists()) return; // there is no connection
        onOutdated(product);
        fetchCatalogues();
    };
    cloud().call("isSoldAsShown", {{"skuId", product}, {"goods", recordJson(shown)}},
                 ask<Snapshot>(this, {.seconds = ShopSeconds, .overlay = true}, receive));
}

void PurchaseManager::openStore(const std::string& product) {
    auto take = [=, this](bool isPaid) {
        isPaid ? waitForCredit(product) : answer(product, Purchase::NotPaid);
    };
    find<DeviceStore>()->buy(product, {this, take});
}

void PurchaseManager::credit(const StoreReceipt& receipt) {
    auto& purchase = paid[receipt.orderId];
    purchase.receipt = receipt;
    if (purchase.isAsked || hub().getCurrentUserId().empty()) return;
    purchase.isAsked = true;

    auto request = recordJson(receipt);
    request.update({{"type", receipt.product.find("gems") == receipt.product.npos ? "c" : "u"},
                    {"lang", app().the<Texts>().name()},
                    {"country", PlayerIdentity::PlayerCountry()},
                    {"versionCode", app().device().versionCode},
                    {"lastMatchBetAMout", localStorage().getLastGameCoinsValue()}});
    auto take = [=, this](const std::string&, int code) {
        auto how = Purchase(code);
        if (isCredited(how)) {
            paid.erase(receipt.orderId);
            find<DeviceStore>()->confirm(receipt);
            Prefs::PurchaseState = 1;
            // Tells the player that a purchase was credited late. `CreditedBefore` isn't shown, because the
            // goods may have gone to another account.
            if (how == Purchase::Credited && !buyers.contains(receipt.product)) showOutcome(how);
        } else
            paid[receipt.orderId].isAsked = false;
        answer(receipt.product, how);
    };
    purchaseCredits().PurchasedCoins(request, {this, take});
}

void PurchaseManager::waitForCredit(const std::string& product) {
    auto buyer = buyers.find(product);
    if (buyer == buyers.end() || !buyer->second.isWanted()) return; // the server has already answered
    auto end = buyer->second;
    buyer->second = ask<Purchase>(this, {.seconds = CreditSeconds, .overlay = true}, end,
                                  [end] { end(Purchase::NotCredited); });
}

bool PurchaseManager::isRefused(const std::string& product) const {
    return !cloud().session.isOffline() && std::ranges::none_of(paid, [&](auto& entry) {
        return entry.second.receipt.product == product && entry.second.isAsked;
    });
}

void PurchaseManager::answer(const std::string& product, Purchase how) {
    if (auto buyer = buyers.find(product); buyer != buyers.end()) buyer->second(how);
}
