#include "economy/Table.h"
#include "server/numbers/CitiesData.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/ServerData.h"
#include "server/numbers/ShopData.h"
#include "server/numbers/TrickShotsData.h"

#include <gmock/gmock.h>

#include <fstream>

namespace {

struct EconomyNumbers : testing::Test {
    const ServerData data = EconomyTable::read("server/data");

    /// Returns the median of the players' coins after this many days.
    static int64_t savings(const std::vector<Month>& all, int day = Month::Days) {
        return EconomyTable::quantile(all, 0.5,
                                      [=](auto& one) { return one.evenings[size_t(day - 1)].coins; });
    }
    /// Simulates 15 players with these habits. Returns the median day on which the game first suggests each
    /// city.
    std::vector<int64_t> openings(const Habits& habits) {
        auto all = EconomyTable::simulate(data, habits, 15);
        std::vector<int64_t> days;
        for (size_t city = 0; city < all[0].affordableFrom.size(); ++city)
            days.push_back(
                EconomyTable::quantile(all, 0.5, [=](auto& one) { return one.affordableFrom[city]; }));
        return days;
    }
};

TEST_F(EconomyNumbers, TableIsUpToDate) {
    std::ifstream file("server/data/economy.md");
    std::string table(std::istreambuf_iterator<char>(file), {});
    EXPECT_THAT(table, testing::StartsWith(EconomyTable::worth(data))) << "run carrom-economy server/data";
}

TEST_F(EconomyNumbers, PlayingMoreBringsMoreCoins) {
    const struct {
        int wins;
        bool videos;
        int players; ///< results vary more if players win less
    } kinds[] = {{40, false, 40}, {40, true, 40}, {50, false, 16}, {75, false, 6}};
    for (auto [wins, videos, players] : kinds) {
        auto idle = EconomyTable::simulate(data, {.matches = 0, .watchesVideos = videos}, 1);
        auto fewer = savings(idle);
        for (int matches : {2, 5, 10}) {
            SCOPED_TRACE(std::to_string(wins) + " % of " + std::to_string(matches) +
                         (videos ? ", videos" : ""));
            auto all = EconomyTable::simulate(
                data, {.winPercent = wins, .matches = matches, .watchesVideos = videos}, players);
            // After a week, players who lose most matches must have at least 75 % of the coins of players
            // without matches.
            auto least = wins < 50 ? savings(idle, 7) * 3 / 4 : savings(idle, 7);
            EXPECT_GT(savings(all, 7), least) << "compared with players who take only free coins";
            EXPECT_GT(savings(all), fewer) << "the more, the better";
            fewer = savings(all);
        }
    }
}

/// Among simulated players with the same habits, the first has the least luck, and the last has the most.
TEST_F(EconomyNumbers, LuckOfSimulatedPlayersGrowsWithTheirNumber) {
    constexpr int Players = 20;
    for (int wins : {40, 50, 60, 75}) {
        auto coins = [&](int number) {
            return Month::finalCoins(Month::simulate(data, {.winPercent = wins}, number, Players));
        };
        EXPECT_LT(coins(0), coins(Players - 1)) << wins << " %";
    }
}

TEST_F(EconomyNumbers, CoinsKeepTheirValueForAMonth) {
    EXPECT_LT(savings(EconomyTable::simulate(data, {.winPercent = 75}, 6)),
              5 * EconomyTable::totalAssetPrice(data) / 2);
}

TEST_F(EconomyNumbers, BumperSpinsBringAtLeastTheCoinsSoldForTheirPrice) {
    auto& spins = data.configured->bData.bumperRewards;
    auto& pack = *data.shop->products.find("bumper_spins_3");
    auto& same = *data.shop->products.find("coins_90000");
    ASSERT_EQ(pack.price, same.price);
    for (size_t first = 0; first < spins.size(); ++first) {
        int64_t coins = 0;
        for (int64_t i = 0; i < *pack.goods.find("bumperspin"); ++i)
            coins += DailySpinWheelConfig::nextReward(spins, int64_t(first) + i);
        EXPECT_GE(coins, *same.goods.find("coins")) << "from spin " << first;
    }
}

TEST_F(EconomyNumbers, TheCitiesOpenOneAfterTheOther) {
    using testing::AllOf, testing::ElementsAre, testing::Ge, testing::Le;
    auto within = [](int64_t first, int64_t last) { return AllOf(Ge(first), Le(last)); };
    EXPECT_THAT(openings({}), ElementsAre(1, 1, within(1, 3), within(2, 6), within(3, 10)));
    EXPECT_THAT(openings({.winPercent = 40}), testing::Each(Le(Month::Days)))
        << "all players get to see all cities";
}

TEST_F(EconomyNumbers, PlayerWhoAlwaysLosesCanStillPlayEveryDay) {
    for (auto& one : EconomyTable::simulate(data, {.winPercent = 0, .coins = 0}, 8))
        EXPECT_EQ(one.idleDays, 0);
}

TEST_F(EconomyNumbers, OffersAreNeitherWorseThanAPackNorTooGenerous) {
    std::vector<double> packs;
    for (auto& [pack, card] : data.shop->catalogues.find(*data.configuration.find("shop_config"))->cards)
        packs.push_back(EconomyTable::coinsPerCent(data, pack));
    for (auto& [id, product] : data.shop->products)
        if (auto coins = EconomyTable::coinsPerCent(data, id)) {
            EXPECT_GE(coins, std::ranges::min(packs)) << id;
            EXPECT_LE(coins, 2.5 * std::ranges::max(packs)) << id;
        }
}

TEST_F(EconomyNumbers, BoughtTrickShotNeverPaysMoreThanItsPrice) {
    auto& products = data.shop->products;
    auto pack =
        std::ranges::find_if(products, [](auto& sold) { return sold.second.goods.contains("bumpershot"); });
    ASSERT_NE(pack, products.end());
    auto most = [&](const char* what) {
        int64_t amount = 0;
        for (auto& [id, product] : products)
            if (auto* given = product.goods.find(what); given && product.price == pack->second.price &&
                                                        product.goods.size() == 1 &&
                                                        product.repeatProduct.empty())
                amount = amount ? std::min(amount, *given) : *given;
        return amount / *pack->second.goods.find("bumpershot");
    };
    for (auto& circles : data.trickShots->bumper)
        for (int circle = 0; circle < SuperShotCircles::Count; ++circle) {
            auto& prize = circles[circle];
            EXPECT_LE(prize.value, most(prize.type == "c" ? "coins" : "gems")) << prize.type;
            EXPECT_THAT(prize.type, testing::AnyOf("c", "g"));
        }
}

TEST_F(EconomyNumbers, LowestLeagueIsEasyToLeaveAndHighestHardToReach) {
    auto firstTier = [](auto& month) { return month.weeks.at(0).tier; };
    EXPECT_EQ(EconomyTable::quantile(EconomyTable::simulate(data, {}, 15), 0.2, firstTier), 2);

    constexpr int Tiers = LeagueGemConfig::Tiers;
    for (int tier = 2; tier <= Tiers; ++tier)
        EXPECT_GT(EconomyTable::coinsAtRank(data, tier, 10), EconomyTable::coinsAtRank(data, tier - 1, 10));
    auto prize = findBet(data.bets, data.cities.back().betId)->prize();
    auto winsADay = double(EconomyTable::coinsAtRank(data, Tiers - 1, 10)) / double(7 * prize);
    EXPECT_GT(winsADay, 3) << "of five in the dearest city";
    EXPECT_LT(winsADay, 4.5);
}

} // namespace
