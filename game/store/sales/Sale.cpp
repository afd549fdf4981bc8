#include "store/sales/Sale.h"

#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/PurchaseCredits.h"
#include "backend/hub/StatsSync.h"
#include "records/MultiplayerStats_Node.h"
#include "shared/services/Analytics.h"
#include "shared/session/PlayerStats.h"
#include "store/purchases/PurchaseManager.h"

bool isPlayerReady() {
    return hub().isUserLoggedIn() && statsSync().areStatsLoaded() && onlineStats().level >= 1;
}

void Sale::started() {
    // The sale ends when the server has credited one of its packs. That can happen late, while another screen
    // is open.
    purchaseCredits().onPurchaseCredited.connect(this, [this](const std::string& product) {
        bool isFromSale = std::ranges::count(packs(), product, &ResponseOb::ShopDetails::skuId) > 0;
        if (isFromSale) onSalePurchased(product);
    });
    // Deletes the stored sale if the server has changed one of its packs or no longer sells it. A new sale
    // can then be requested.
    purchases().onOutdated.connect(this, [this](const std::string& product) {
        bool isFromSale = std::ranges::count(packs(), product, &ResponseOb::ShopDetails::skuId) > 0;
        if (!isFromSale) return;
        stored.data = "";
        stored.reason = 0;
        saleActions(); // notifies the listeners
    });
}

bool Sale::isSaleActive() const {
    return hub().isUserLoggedIn() && stored.bought.get().empty() && !packs().empty() && isRunning();
}

const ResponseOb::ExtraParams& Sale::catalogue() const {
    if (auto text = stored.data.get(); text != parsedText) {
        parsed = readRecordText<ResponseOb>(text).value_or(ResponseOb{});
        parsedText = std::move(text);
    }
    return parsed.extra_params;
}

std::string Sale::getLimitedSalePrice() const {
    return packs().empty() ? "" : purchases().getPrice(packs().front().skuId);
}

void Sale::addProducts() const {
    for (auto& pack : packs()) purchases().addProduct(pack.skuId);
}

void Sale::onSalePurchased(const std::string& product) {
    if (!isSaleActive()) return;
    logEvent("in_app_purchase", {{"pur_", product}});
    stored.bought = "1";
    saleActions();
}

/// Requests a sale from the shop service if a new one is due. `reason` is the player's level, or for the
/// one-time offer the catalogue's id.
void Sale::fetch(int configId, int reason) {
    if (configId <= 0 || !isDue(reason)) return;
    auto onReply = [=, this, user = hub().getCurrentUserId()](const std::string& reply) {
        // Ignore the answer if another player has signed in meanwhile, or if another answer has already
        // started a sale.
        if (user == hub().getCurrentUserId() && isDue(reason) && applyReply(reply)) stored.reason = reason;
    };
    purchases().getShopData(configId, {this, onReply});
}

void Sale::fetchTest(int configId, bool& isPrinted) {
    auto onReply = [this, &isPrinted](const std::string& reply) {
        if (isPrinted) logLine("sale: " + reply);
        isPrinted = false;
        applyReply(reply);
    };
    purchases().getShopData(configId, {this, onReply});
}

bool Sale::applyReply(const std::string& reply) {
    auto response = readRecordText<ResponseOb>(reply);
    if (!response || response->errorCode != 0) return false;
    // A reply without packs means that the player has bought the sale on another device. Returns true, so
    // that the sale isn't requested again.
    if (response->extra_params.shopDetail.empty()) return true;
    if (!start(response->extra_params)) return false;
    stored.data = reply;
    stored.bought = "";
    addProducts();
    saleActions();
    return true;
}
