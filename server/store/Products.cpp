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

/// All that can be sold. A card of the shop calls its product by the same names.
constexpr struct Kind {
    std::string_view name;
    void (*credit)(Change&, const Caller&, int64_t amount);
    /// Of what can be had once; he may have it from elsewhere.
    bool (*isHad)(Change&, const Caller&, int64_t amount) = nullptr;
} kinds[] = {
    {"coins", [](auto& change, auto& who,
                 auto amount) { change.add(Accounts::statsOf(who) / "m" / Accounts::Coins, amount); }},
    {"gems", [](auto& change, auto& who,
                auto amount) { change.add(Accounts::statsOf(who) / "m" / Accounts::Gems, amount); }},
    {"booster", Booster::add},
    {"voice", [](auto& change, auto& who,
                 auto days) { Accounts::prolong(change, Accounts::statsOf(who) / "P" / "v", days); }},
    {"buddy", [](auto& change, auto& who,
                 auto places) { change.add(Accounts::statsOf(who) / "P" / "sf" / "bb", places); }},
    {"recent", [](auto& change, auto& who,
                  auto places) { change.add(Accounts::statsOf(who) / "P" / "sf" / "br", places); }},
    {"bumperspin",
     [](auto& change, auto& who, auto spins) { change.add(Rewards::bumperSpinsOf(who), spins); }},
    {"bumpershot", [](auto& change, auto& who, auto shots) { change.add(TrickShots::boughtBy(who), shots); }},
    {"asset", [](auto& change, auto& who, auto id) { OwnedAssets::grant(change, who.uid, int(id)); },
     [](auto& change, auto& who, auto id) { return OwnedAssets::has(change, who.uid, int(id)); }},
    {"deal", Deals::credit, Deals::isClaimed},
    {"piggy", Piggy::breakBank, Piggy::isBroken},
};

static_assert(std::ranges::equal(kinds, ShopData::Kinds, {}, &Kind::name));

const Kind* findKind(std::string_view name) {
    auto* found = std::ranges::find(kinds, name, &Kind::name);
    return found == std::end(kinds) ? nullptr : found;
}

/// Whether it can be had once, and he has it.
bool isHad(Change& change, const Caller& caller, const std::string& id, const ShopData::Product& product) {
    if (product.again.empty()) return false;
    return change.get(Rewards::bookOf(caller) / "had" / id) == 1 ||
           std::ranges::any_of(product.gives, [&](auto& given) {
               auto& [kind, amount] = given;
               auto isHad = findKind(kind)->isHad;
               return isHad && isHad(change, caller, amount);
           });
}

std::optional<ResponseOb> offer(const ShopData& shop, const std::string& id) {
    auto* catalogue = shop.catalogues.find(id);
    if (!catalogue) return {};
    ResponseOb answer{.errorCode = 0};
    answer.extra_params = {catalogue->hours, -1, catalogue->header_link, catalogue->hours > 0 ? "1" : "0"};
    for (auto& [product, number] : catalogue->cards) {
        auto& gives = shop.products.find(product)->gives;
        ResponseOb::ShopDetails card{.skuId = product, .cardId = number};
        for (auto& [kind, amount] : gives) {
            card.itemType += (card.itemType.empty() ? "" : "+") + kind;
            (&kind == &gives.begin()->first ? card.quantity : card.quantity1) = amount;
        }
        card.isConsumable = !gives.contains("asset");
        answer.extra_params.shopDetail.push_back(std::move(card));
    }
    return answer;
}

Relay::Config asked(const PlainRequest& request) {
    return readOrRefuse<Relay::Request>(request.json()).extra_params.value_or(Relay::Config{});
}

} // namespace

PlainReply Products::catalogue(Change& change, const Caller&, const PlainRequest& request) {
    auto found = offer(*change.data.shop, std::to_string(asked(request).configId));
    return {.body = recordText(
                found.value_or(ResponseOb{.errorCode = 404, .errorMessage = "no such catalogue"}))};
}

PlainReply Products::catalogues(Change& change, const Caller&, const PlainRequest& request) {
    ResponseObject2 answer{.responseCode = 200};
    auto ids = asked(request).configIds + ",";
    for (size_t at = 0, end; (end = ids.find(',', at)) != ids.npos; at = end + 1) {
        auto id = ids.substr(at, end - at);
        if (auto found = offer(*change.data.shop, id)) answer.multiResponse_extra_params[id] = *found;
    }
    return {.body = recordText(answer)};
}

PlainReply Products::prices(Change& change, const Caller&, const PlainRequest& request) {
    auto& key = change.data.testStoreKey;
    if (key.empty() || request.parameter("proof") != TestStoreKey::proof(key)) return {404};
    return {.body = recordText(change.data.shop->products)};
}

/// Each order once for ever, whoever shows it: its note lies in the same batch as what it gives.
Json InAppPurchaseHandler(Change& change, const Caller& caller, const Json& arguments) {
    auto receipt = readOrRefuse<StoreReceipt>(arguments);
    auto* product = change.data.shop->products.find(receipt.product);
    auto& key = change.data.testStoreKey;
    if (!product || !Path::isPiece(receipt.order) || key.empty() ||
        receipt.signature != TestStoreKey::sign(key, receipt))
        throw Refusal("the store hasn't sold that");

    Path order{"system", "orders", receipt.order};
    if (!change.get(order).is_null()) return {{"s", true}, {"m", 201}};
    if (isHad(change, caller, receipt.product, *product))
        product = change.data.shop->products.find(product->again);
    else if (!product->again.empty())
        change.set(Rewards::bookOf(caller) / "had" / receipt.product, 1);
    for (auto& [kind, amount] : product->gives) findKind(kind)->credit(change, caller, amount);
    Tasks::countPurchase(change, caller.uid, receipt.product);
    change.set(order, {{"uid", caller.uid}, {"product", receipt.product}, {"time", change.now}});
    return success();
}
