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

constexpr double ShopTimeoutSeconds = 10, CreditTimeoutSeconds = 10;
constexpr const char* NotPaidTerm = "Unable_to_complete_purchase_try_again_later";

/// For each shop panel: the preference that stores the panel's catalogue, and the catalogue's id on the
/// server.
const struct StoredCatalogue {
    ShopPanel panel;
    const Pref<std::string>& stored;
    const Pref<int>& configId;
} storedCatalogues[] = {
    {ShopPanel::Coins, Prefs::Shop, Prefs::ShopConfigId},
    {ShopPanel::Gems, Prefs::ShopGems, Prefs::ShopConfigIdGems},
    {ShopPanel::Boosters, Prefs::ShopBooster, Prefs::ShopConfigIdBooster},
    {ShopPanel::FriendSlots, Prefs::ShopSocialAddFriend, Prefs::ShopConfigIdSocialAddFriend},
    {ShopPanel::Voice, Prefs::ShopVoice, Prefs::ShopConfigIdVoice}};

/// The server's answer: the catalogues of several shop panels, by id. Each catalogue is parsed separately, so
/// that an invalid one doesn't affect the others.
struct ShopReply {
    int responseCode = -1;
    TextMap<Json> multiResponse_extra_params;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"responseCode", &Me::responseCode}, {"multiResponse_extra_params", &Me::multiResponse_extra_params}};
};

void requestCatalogue(const std::string& url, Relay::Config config, Reply<HttpResponse> done) {
    Relay::Request request{
        .callName = "getShopDetail", .appName = "Carrom", .extra_params = std::move(config)};
    cloud().send(
        {.url = url, .method = "POST", .headers = {{"Content-Type", "json"}}, .body = recordText(request)},
        std::move(done));
}

struct BumperProduct {
    std::string skuid;

    template <class Me> static inline const Field<Me> fields[] = {{"skuid", &Me::skuid}};
};

/// Shows the result of a purchase. `isRefused` is true if the server has refused to credit a paid purchase.
void showResult(PurchaseResult result, bool isRefused = false) {
    queueToast(isCredited(result)                       ? "Purchase_Successfully"
               : result == PurchaseResult::NotAvailable ? "Product_not_available_for_purchase_ShopItem"
               : result == PurchaseResult::NotPaid      ? NotPaidTerm
               : isRefused                              ? "Try_After_sometime"
                                                        : "purchase_is_kept");
}

} // namespace

PurchaseManager::PurchaseManager() {
    provide(*this);
    readCatalogues();
}

void PurchaseManager::started() {
    if (auto* store = find<DeviceStore>())
        store->onPaid.connect(this, [this](auto& receipt) { requestCredit(receipt); });
    connection = cloud().session.whenConnected(this, [this] {
        if (areCataloguesNew)
            lookUpProducts();
        else
            fetchCatalogues();
    });
    // After a look-up, the app store also reports payments that aren't credited yet. Only a signed-in player
    // can get the credit.
    cloud().auth.onStateChanged.connect(this, [this] { lookUpProducts(); });
    // A new remote configuration may name other products. Their prices are requested from the app store.
    if (auto* config = find<RemoteConfigManager>())
        config->onCopied.connect(this, [this] { lookUpProducts(); });
}

// --- Catalogues and prices

void PurchaseManager::readCatalogues() {
    for (size_t i = 0; i < catalogues.size(); ++i)
        catalogues[i] = readRecordText<ResponseOb>(storedCatalogues[i].stored.get()).value_or(ResponseOb{});
}

void PurchaseManager::fetchCatalogues() {
    std::string ids; // each panel of the shop has a catalogue with its own id
    for (auto& entry : storedCatalogues) ids += (ids.empty() ? "" : ",") + std::to_string(entry.configId);
    auto onResponse = [this](HttpResponse response) {
        auto reply = readRecordText<ShopReply>(response.body);
        constexpr int Success = 200;
        if (reply && reply->responseCode == Success) {
            areCataloguesNew = true;
            for (auto& entry : storedCatalogues) {
                auto* shop = reply->multiResponse_extra_params.find(std::to_string(entry.configId));
                bool isValid = shop && readRecord<ResponseOb>(*shop) && shop->contains("extra_params") &&
                               shop->at("extra_params").contains("shopDetail");
                if (isValid) entry.stored = jsonText({{"extra_params", shop->at("extra_params")}});
            }
            readCatalogues();
            onChanged();
        }
        lookUpProducts(); // if the request failed, the stored catalogues are used
    };
    // If the server doesn't answer in time, `onResponse` gets an empty response.
    requestCatalogue(addresses().shopURL2, {.configIds = ids},
                     ask<HttpResponse>(this, {.seconds = ShopTimeoutSeconds}, onResponse));
}

void PurchaseManager::getShopData(int configId, Reply<std::string> done) {
    auto onResponse = [done](HttpResponse response) { done(response.body); };
    requestCatalogue(addresses().shopURL, {.configId = configId},
                     ask<HttpResponse>(this, {.seconds = ShopTimeoutSeconds}, onResponse));
}

const ResponseOb* PurchaseManager::catalogue(ShopPanel panel) const {
    auto* entry = std::ranges::find(storedCatalogues, panel, &StoredCatalogue::panel);
    return entry == std::end(storedCatalogues) ? nullptr : &catalogues[size_t(entry - storedCatalogues)];
}

void PurchaseManager::lookUpProducts() {
    auto products = saleProducts;
    for (auto& shop : catalogues)
        for (auto& card : shop.extra_params.shopDetail) products.insert(card.skuId);
    // The packs with extra spins and extra trick shots have their own settings.
    for (auto* bumper : {&Prefs::BumperShop, &Prefs::BumperShot})
        products.insert(readRecordText<BumperProduct>(bumper->get()).value_or(BumperProduct{}).skuid);
    std::string bundled = Prefs::ShopBundledSkus; // separated by commas or spaces
    std::ranges::replace(bundled, ',', ' ');
    std::istringstream names(bundled);
    for (std::string product; names >> product;) products.insert(product);
    products.erase(""); // from packs without a product

    auto onLookUp = [this](bool isAvailable) {
        isReady = isReady || isAvailable;
        onChanged();
    };
    if (auto* store = find<DeviceStore>())
        store->lookUp({products.begin(), products.end()}, {this, onLookUp});
}

void PurchaseManager::addProduct(const std::string& product) {
    bool isNew = saleProducts.insert(product).second;
    if (isNew) lookUpProducts();
}

std::string PurchaseManager::getPrice(const std::string& product) const {
    auto* store = find<DeviceStore>();
    auto price = store && !product.empty() ? store->price(product) : "";
    constexpr const char* NonBreakingSpace = "\u00a0";
    for (auto gap = price.find(' '); gap != price.npos; gap = price.find(' '))
        price.replace(gap, 1, NonBreakingSpace);
    return price;
}

// --- A purchase

/// Starts a purchase. It has three steps: the server checks the product, the player pays in the app store,
/// and the server credits the goods.
void PurchaseManager::Buy(const std::string& product, const TextMap<int64_t>& expectedAmounts,
                          Reply<PurchaseResult> done) {
    // While a purchase of the product is running, the player must not pay again. Without an account, the
    // server couldn't credit the payment.
    bool isRunning = pendingPurchases.contains(product);
    if (getPrice(product).empty() || isRunning || hub().getCurrentUserId().empty()) {
        showResult(PurchaseResult::NotAvailable);
        return done(PurchaseResult::NotAvailable);
    }
    auto onResult = [=, this](PurchaseResult result) {
        pendingPurchases.erase(product);
        showResult(result, isRefused(product)); // the message differs if the server refuses to credit
        done(result);
    };
    pendingPurchases[product] = {this, onResult};
    for (auto& [order, payment] : payments)
        if (payment.receipt.product == product) { // already paid, so only the credit is missing
            requestCredit(payment.receipt);
            return limitCreditWait(product);
        }
    if (auto* answers = find<Answers>())
        answers->RemoveToast(NotPaidTerm); // hides the last attempt's message
    auto onReply = [=, this](const Snapshot& reply) {
        if (outcomeOf(reply).is(FunctionReply::Done)) return openStore(product);
        finishPurchase(product, PurchaseResult::NotAvailable);
        if (!reply.exists()) return; // there is no connection, so the catalogues may be right
        onOutdated(product);
        fetchCatalogues();
    };
    // Before the player pays, the server checks that the product still contains what the player was shown.
    cloud().call("isSoldAsShown", {{"skuId", product}, {"goods", recordJson(expectedAmounts)}},
                 ask<Snapshot>(this, {.seconds = ShopTimeoutSeconds, .overlay = true}, onReply));
}

void PurchaseManager::openStore(const std::string& product) {
    auto onResult = [=, this](bool isPaid) {
        if (isPaid)
            limitCreditWait(product); // the server must still credit the payment
        else
            finishPurchase(product, PurchaseResult::NotPaid);
    };
    find<DeviceStore>()->buy(product, {this, onResult});
}

void PurchaseManager::requestCredit(const StoreReceipt& receipt) {
    auto& payment = payments[receipt.orderId];
    payment.receipt = receipt;
    if (payment.isRequested || hub().getCurrentUserId().empty()) return;
    payment.isRequested = true;

    auto request = recordJson(receipt);
    // "type" is "u" for gems and "c" for everything else.
    bool isGems = receipt.product.find("gems") != receipt.product.npos;
    request.update({{"type", isGems ? "u" : "c"},
                    {"lang", app().singleton<Texts>().languageName()},
                    {"country", PlayerIdentity::PlayerCountry()},
                    {"versionCode", app().device().versionCode},
                    {"lastMatchBetAMout", localStorage().getLastGameCoinsValue()}});
    auto onCredit = [=, this](const std::string&, int code) {
        auto result = PurchaseResult(code);
        if (isCredited(result)) {
            payments.erase(receipt.orderId);
            find<DeviceStore>()->confirm(receipt); // else the app store reports the payment again
            Prefs::PurchaseState = 1;              // the player has bought something
            // Tells the player that a purchase was credited late. `CreditedBefore` isn't shown, because the
            // goods may have gone to another account.
            if (result == PurchaseResult::Credited && !pendingPurchases.contains(receipt.product))
                showResult(result);
        } else {
            payments[receipt.orderId].isRequested = false; // so the credit can be requested again
        }
        finishPurchase(receipt.product, result);
    };
    purchaseCredits().PurchasedCoins(request, {this, onCredit});
}

/// Limits how long the player waits until the server has credited a payment. The payment can still be
/// credited later.
void PurchaseManager::limitCreditWait(const std::string& product) {
    auto purchase = pendingPurchases.find(product);
    if (purchase == pendingPurchases.end() || !purchase->second.isWanted())
        return; // the server has already answered
    // Replaces the callback of the purchase with one that has a time limit.
    auto onResult = purchase->second;
    purchase->second = ask<PurchaseResult>(this, {.seconds = CreditTimeoutSeconds, .overlay = true}, onResult,
                                           [onResult] { onResult(PurchaseResult::NotCredited); });
}

bool PurchaseManager::isRefused(const std::string& product) const {
    return !cloud().session.isOffline() && std::ranges::none_of(payments, [&](auto& entry) {
        return entry.second.receipt.product == product && entry.second.isRequested;
    });
}

void PurchaseManager::finishPurchase(const std::string& product, PurchaseResult result) {
    if (auto buyer = pendingPurchases.find(product); buyer != pendingPurchases.end()) buyer->second(result);
}
