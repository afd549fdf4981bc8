#include "server/numbers/RewardsData.h"

#include "platform/Numbers.h"
#include "server/numbers/AssetsData.h"
#include "server/numbers/Check.h"
#include "server/numbers/CitiesData.h"
#include "server/numbers/ServerData.h"
#include "server/numbers/ShopData.h"

#include <ranges>

namespace {

bool isRange(const ChestRewardRange& range) {
    return range.lowerValue >= 0 && range.uperValue >= range.lowerValue;
}

} // namespace

void readRewards(ServerData& data, const Json& file) {
    auto& settings = *data.rewards = readOrRefuse<RewardsData>(file);
    auto& days = settings.midnights;
    // A new day begins at midnight in the player's time zone, or at midnight UTC.
    for (auto* midnight : {&days.dailySpin, &days.welcomeWeek, &days.gameLaunch, &days.freeSeries,
                           &days.timeline, &days.luckyVideos})
        require(*midnight == "player" || *midnight == "UTC",
                "each count needs its midnight: \"player\" or \"UTC\"");
    for (int id : settings.welcomeWeek)
        require(data.assets->catalogue.contains(std::to_string(id)),
                "welcomeWeek gives the unknown asset " + std::to_string(id));
    require(settings.deals.size() == 3 && settings.banks.size() == 2, "there are three deals and two banks");
    // Each deal that is sold for money, and each piggy bank, needs a product whose goods contain its number.
    auto requireProduct = [&](const std::string& product, const char* kind, int64_t number) {
        auto* found = data.shop->products.find(product);
        auto* amount = found ? found->goods.find(kind) : nullptr;
        require(amount && *amount == number, "no " + product + " is sold, or it gives something else");
    };
    int dealNumber = 0, bankNumber = 0;
    for (auto& deal : settings.deals) {
        ++dealNumber;
        bool isSoldForMoney = deal.type == "iap";
        if (isSoldForMoney) requireProduct(deal.sku, "deal", dealNumber);
    }
    for (auto& bank : settings.banks) requireProduct(bank.product, "piggy", ++bankNumber);
    for (auto& [type, chest] : settings.chests)
        require(chest.config.lockTime > 0 && chest.config.pricePurchase.value > 0 &&
                    isRange(chest.config.rewards.coins) && isRange(chest.config.rewards.gems) &&
                    isRange(chest.pieces),
                "a chest " + type + " opens at once, costs nothing, or holds less than nothing");
    for (auto& city : data.cities)
        for (auto code : std::views::split(city.chests, ',')) {
            std::string kind(code.begin(), code.end());
            require(settings.chests.contains(kind), "there is no chest \"" + kind + "\" for " + city.name);
        }
}
