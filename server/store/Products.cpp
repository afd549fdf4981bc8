#include "server/store/Products.h"

#include "records/Relay.h"
#include "records/ResponseOb.h"
#include "records/StoreReceipt.h"
#include "server/account/Accounts.h"
#include "server/account/Booster.h"
#include "server/account/OwnedAssets.h"
#include "server/numbers/ServerData.h"
#include "server/numbers/ShopData.h"
#include "server/records/Function.h"
#include "server/rewards/Deals.h"
#include "server/rewards/Piggy.h"
#include "server/rewards/Rewards.h"
#include "server/rewards/Tasks.h"
#include "server/rewards/TrickShots.h"

namespace {

using Goods = TextMap<int64_t>; ///< amounts by kind of goods

/// All kinds of goods that products can contain. The names of the kinds are also sent to clients.
constexpr struct Kind {
    std::string_view name;
    void (*credit)(Change&, const Caller&, int64_t amount);
    /// Returns whether the player already has these goods. Null for goods that can be bought several times.
    bool (*isOwned)(Change&, const Caller&, int64_t amount) = nullptr;
    /// For goods that contain other goods, such as a piggy bank: returns their contents, which are credited
    /// separately.
    Goods (*contents)(Change&, const Caller&, int64_t amount) = nullptr;
} kinds[] = {
    {"coins", [](auto& change, auto& who,
                 auto amount) { change.add(Accounts::balancesOf(who) / Accounts::Coins, amount); }},
    {"gems", [](auto& change, auto& who,
                auto amount) { change.add(Accounts::balancesOf(who) / Accounts::Gems, amount); }},
    {"booster", Booster::add},
    {"voice", [](auto& change, auto& who,
                 auto days) { Accounts::extend(change, Accounts::statsPath(who) / "P" / "v", days); }},
    {"buddy",
     [](auto& change, auto& who, auto places) { change.add(Accounts::friendSlotsOf(who) / "bb", places); }},
    {"recent",
     [](auto& change, auto& who, auto places) { change.add(Accounts::friendSlotsOf(who) / "br", places); }},
    {"bumperspin",
     [](auto& change, auto& who, auto spins) { change.add(Rewards::bumperSpinsOf(who), spins); }},
    {"bumpershot", [](auto& change, auto& who, auto shots) { change.add(TrickShots::boughtBy(who), shots); }},
    {"asset", [](auto& change, auto& who, auto id) { OwnedAssets::grant(change, who.uid, int(id)); },
     [](auto& change, auto& who, auto id) { return OwnedAssets::isOwned(change, who.uid, int(id)); }},
    {"deal", Deals::claim, Deals::isClaimed, Deals::contents},
    {"piggy", Piggy::breakBank, Piggy::isBroken, Piggy::contents},
};

static_assert(std::ranges::equal(kinds, ShopData::Kinds, {}, &Kind::name));

const Kind* findKind(std::string_view name) {
    auto* found = std::ranges::find(kinds, name, &Kind::name);
    return found == std::end(kinds) ? nullptr : found;
}

/// Returns whether the product can be bought only once and the player already has it.
bool isOwned(Change& change, const Caller& caller, const std::string& id, const ShopData::Product& product) {
    bool isSoldOnce = !product.repeatProduct.empty(); // further purchases give the goods of `repeatProduct`
    if (!isSoldOnce) return false;
    // `InAppPurchaseHandler` lists the bought products under "had".
    return change.get(Rewards::pathOf(caller) / "had" / id) == 1 ||
           std::ranges::any_of(product.goods, [&](auto& given) {
               auto& [kind, amount] = given;
               auto ownsGoods = findKind(kind)->isOwned; // null for goods that can be bought several times
               return ownsGoods && ownsGoods(change, caller, amount);
           });
}

/// Returns the goods that the player sees in a product. For a deal or a piggy bank, these are its contents.
Goods contentsOf(Change& change, const Caller& caller, const ShopData::Product& product) {
    Goods all;
    for (auto& [kind, amount] : product.goods) {
        auto contents = findKind(kind)->contents;
        auto shownGoods = contents ? contents(change, caller, amount) : Goods{{kind, amount}};
        for (auto& [innerKind, innerAmount] : shownGoods)
            if (innerAmount > 0) all[innerKind] += innerAmount;
    }
    return all;
}

/// Goods that the server has promised to a device before the player pays. The player gets them even if the
/// product changes before the payment. A promise is valid for one purchase.
struct Promise {
    std::string product, device;
    Goods goods;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"skuId", &Me::product}, {"device", &Me::device}, {"goods", &Me::goods}};
};

/// Replaces the goods that the device was promised for this product, and returns the earlier goods. If
/// `goods` is empty, the promise is deleted.
Goods replacePromise(Change& change, const Caller& caller, const std::string& product, Goods goods) {
    constexpr int MostPerProduct = 3; // devices on which the player may be paying for the same product
    auto path = Rewards::pathOf(caller) / "promises";
    auto promises = change.read<std::vector<Promise>>(path);
    Goods earlierGoods;
    std::erase_if(promises, [&](auto& one) {
        bool isReplaced = one.product == product && one.device == caller.device;
        if (isReplaced) earlierGoods = one.goods;
        return isReplaced;
    });
    if (goods.empty() && earlierGoods.empty()) return {};
    if (!goods.empty()) promises.push_back({product, caller.device, std::move(goods)});
    if (std::ranges::count(promises, product, &Promise::product) > MostPerProduct)
        promises.erase(std::ranges::find(promises, product, &Promise::product)); // the oldest one
    change.set(path, recordJson(promises));
    return earlierGoods;
}

/// Returns a catalogue of the shop, without products that are offered only once and that the player already
/// has. Returns nothing if there is no such catalogue.
std::optional<ResponseOb> readCatalogue(Change& change, const Caller& caller, const std::string& id) {
    auto& shop = *change.data.shop;
    auto* catalogue = shop.catalogues.find(id);
    if (!catalogue) return {};
    ResponseOb answer{.errorCode = 0};
    bool isLimited = catalogue->hours > 0;
    answer.extra_params = {.hours = catalogue->hours,
                           .level = -1, // clients ignore it
                           .header_link = catalogue->header_link,
                           .isLimited = isLimited ? "1" : "0"};
    for (auto& [product, number] : catalogue->cards) {
        if (!caller.uid.empty() && isOwned(change, caller, product, *shop.products.find(product))) continue;
        auto& gives = shop.products.find(product)->goods;
        ResponseOb::ShopDetails card{.skuId = product, .cardId = number};
        // A card can show two kinds of goods, such as "buddy+recent". `quantity1` is for the second.
        for (auto& [kind, amount] : gives) {
            bool isFirst = card.itemType.empty();
            card.itemType += (isFirst ? "" : "+") + kind;
            (isFirst ? card.quantity : card.quantity1) = amount;
        }
        card.isConsumable = !gives.contains("asset"); // an asset can be bought only once
        answer.extra_params.shopDetail.push_back(std::move(card));
    }
    return answer;
}

Relay::Config requestedConfig(const PlainRequest& request) {
    return readOrRefuse<Relay::Request>(request.json()).extra_params.value_or(Relay::Config{});
}

} // namespace

PlainReply Products::catalogue(Change& change, const Caller& caller, const PlainRequest& request) {
    auto found = readCatalogue(change, caller, std::to_string(requestedConfig(request).configId));
    return {.body = recordText(
                found.value_or(ResponseOb{.errorCode = 404, .errorMessage = "no such catalogue"}))};
}

PlainReply Products::catalogues(Change& change, const Caller& caller, const PlainRequest& request) {
    ResponseObject2 answer{.responseCode = 200};
    auto ids = requestedConfig(request).configIds + ",";
    for (size_t at = 0, end; (end = ids.find(',', at)) != ids.npos; at = end + 1) {
        auto id = ids.substr(at, end - at);
        if (auto found = readCatalogue(change, caller, id)) answer.multiResponse_extra_params[id] = *found;
    }
    return {.body = recordText(answer)};
}

PlainReply Products::prices(Change& change, const Caller&, const PlainRequest& request) {
    auto& key = change.data.testStoreKey;
    if (key.empty() || request.parameter("proof") != TestStoreKey::proof(key)) return {404};
    return {.body = recordText(change.data.shop->products)};
}

/// Returns whether a product still contains all goods that the client shows. If so, the server promises them
/// to the player, because the product may change before the payment.
Json isSoldAsShown(Change& change, const Caller& caller, const Json& arguments) {
    auto shown = readOrRefuse<Promise>(arguments);
    auto* product = change.data.shop->products.find(shown.product);
    const Json notSold = {{"s", false}, {"m", 404}};
    if (!product || isOwned(change, caller, shown.product, *product)) return notSold;
    auto goods = contentsOf(change, caller, *product);
    for (auto& [kind, amount] : shown.goods) {
        auto* currentAmount = goods.find(kind);
        bool containsLess = amount > (currentAmount ? *currentAmount : 0);
        if (containsLess) return notSold;
    }
    replacePromise(change, caller, shown.product, std::move(goods)); // an earlier promise is no longer valid
    return success();
}

/// Credits a purchase. Each order is credited only once, whichever account submits it. The order is recorded
/// in the same batch as its goods.
Json InAppPurchaseHandler(Change& change, const Caller& caller, const Json& arguments) {
    auto receipt = readOrRefuse<StoreReceipt>(arguments);
    auto& key = change.data.testStoreKey;
    // Without a key, nothing can be bought.
    if (!Path::isPiece(receipt.orderId) || key.empty() ||
        receipt.signature != TestStoreKey::sign(key, receipt))
        throw Refusal("the receipt is invalid");

    Path order{"system", "orders", receipt.orderId};
    constexpr int AlreadyCredited = 201;
    if (!change.get(order).is_null()) return {{"s", true}, {"m", AlreadyCredited}};
    // If the product was removed while the player was paying, they get the promised goods.
    static const ShopData::Product removedProduct;
    auto* offered = change.data.shop->products.find(receipt.product);
    auto& product = offered ? *offered : removedProduct;
    bool wasOwned = isOwned(change, caller, receipt.product, product);
    auto goods = wasOwned ? Goods{} : contentsOf(change, caller, product);
    // Before the payment, the server has promised the goods that the player saw. The purchase uses up this
    // promise, so no goods are promised any more.
    const Goods noGoods;
    auto promisedGoods = replacePromise(change, caller, receipt.product, noGoods);
    for (auto& [kind, amount] : promisedGoods) {
        bool isAlreadyOwned = wasOwned && findKind(kind)->isOwned;
        if (!isAlreadyOwned) goods[kind] = std::max(goods[kind], amount);
    }
    if (!offered && goods.empty()) throw Refusal("there is no such product");
    if (!wasOwned) {
        bool isSoldOnce = !product.repeatProduct.empty();
        if (isSoldOnce) change.set(Rewards::pathOf(caller) / "had" / receipt.product, 1);
        // Marks a deal as claimed, and a piggy bank as broken. Their contents are in `goods`.
        for (auto& [kind, amount] : product.goods)
            if (findKind(kind)->contents) findKind(kind)->credit(change, caller, amount);
    }
    // The player already had the product. So they get the goods that a repeated purchase gives.
    if (goods.empty()) goods = change.data.shop->products.find(product.repeatProduct)->goods;
    for (auto& [kind, amount] : goods) findKind(kind)->credit(change, caller, amount);
    Accounts::countChange(change, caller);
    Tasks::countPurchase(change, caller.uid, receipt.product);
    change.set(order, {{"uid", caller.uid}, {"product", receipt.product}, {"time", change.now}});
    return success();
}
