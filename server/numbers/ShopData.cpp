#include "server/numbers/ShopData.h"

#include "records/BumperShop.h"
#include "server/numbers/AssetsData.h"
#include "server/numbers/Check.h"
#include "server/numbers/ServerData.h"

void readProducts(ServerData& data, const Json& file) {
    *data.shop = readOrRefuse<ShopData>(file);
    for (auto& [id, product] : data.shop->products) {
        require(!product.price.empty() && !product.goods.empty(), id + " has no price, or gives nothing");
        for (auto& [kind, amount] : product.goods)
            require(std::ranges::count(ShopData::Kinds, kind) && amount > 0,
                    id + " gives what can't be given");
        // A product that can be bought only once names another one, which further purchases give.
        if (product.repeatProduct.empty()) continue;
        auto* repeated = data.shop->products.find(product.repeatProduct);
        require(repeated && repeated->repeatProduct.empty() && repeated->price == product.price,
                id + " gives a second time what isn't sold for its price");
    }
    for (auto& [id, catalogue] : data.shop->catalogues)
        for (auto& [product, card] : catalogue.cards)
            require(data.shop->products.contains(product), "catalogue " + id + " has an unknown " + product);
    // If no store is available, clients show the offers in the configuration. These must match the products.
    for (auto [key, kind] : {std::pair{"BSpinSKU", "bumperspin"}, {"bshot", "bumpershot"}}) {
        auto* text = data.configuration.find(key);
        auto offer = text ? readRecordText<BumperShop>(*text).value_or(BumperShop{}) : BumperShop{};
        auto* product = data.shop->products.find(offer.skuid);
        auto* amount = product ? product->goods.find(kind) : nullptr;
        require(amount && std::to_string(*amount) == offer.count && product->price == offer.fallbackPrice,
                std::string("the configuration's ") + key + " is not what is sold");
    }
    for (auto& [id, asset] : data.assets->catalogue) {
        auto* product = data.shop->products.find(asset.skuid);
        auto* assetId = product ? product->goods.find("asset") : nullptr;
        require(asset.skuid.empty() || (assetId && *assetId == asset.id),
                "asset " + id + " is sold as a product that doesn't give it");
    }
}
