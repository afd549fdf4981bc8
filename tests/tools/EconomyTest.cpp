#include "economy/Table.h"
#include "server/numbers/CitiesData.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/ServerData.h"
#include "server/numbers/ShopData.h"
#include "server/numbers/TrickShotsData.h"

#include <gmock/gmock.h>

#include <fstream>

namespace {

/// Checks the game's prices and rewards by simulating players for a month.
struct EconomyNumbers : testing::Test {
    const ServerData data = EconomyTable::read("server/data");

    /// Returns the median of the players' coins after this many days.
    static int64_t medianCoins(const std::vector<Month>& players, int day = Month::Days) {
        return EconomyTable::quantile(players, 0.5,
                                      [=](auto& player) { return player.evenings[size_t(day - 1)].coins; });
    }
    /// Returns for each city the median day on which players can first afford it.
    std::vector<int64_t> daysWhenCitiesOpen(const Habits& habits) {
        auto players = EconomyTable::simulate(data, habits, 15);
        std::vector<int64_t> days;
        for (size_t city = 0; city < players[0].affordableFrom.size(); ++city)
            days.push_back(EconomyTable::quantile(players, 0.5,
                                                  [=](auto& player) { return player.affordableFrom[city]; }));
        return days;
    }
};

TEST_F(EconomyNumbers, TableIsUpToDate) {
    std::ifstream file("server/data/economy.md");
    std::string table(std::istreambuf_iterator<char>(file), {});
    EXPECT_THAT(table, testing::StartsWith(EconomyTable::worth(data))) << "run carrom-economy server/data";
}

TEST_F(EconomyNumbers, PlayingMoreBringsMoreCoins) {
    constexpr int Week = 7;
    const struct {
        int winPercent;
        bool watchesVideos;
        int players; ///< more if they win less, because the results vary more
    } cases[] = {
        {.winPercent = 40, .watchesVideos = false, .players = 40},
        {.winPercent = 40, .watchesVideos = true, .players = 40},
        {.winPercent = 50, .watchesVideos = false, .players = 16},
        {.winPercent = 75, .watchesVideos = false, .players = 6},
    };
    for (auto [winPercent, watchesVideos, players] : cases) {
        auto withoutMatches = EconomyTable::simulate(data, {.matches = 0, .watchesVideos = watchesVideos}, 1);
        auto coinsWithFewerMatches = medianCoins(withoutMatches);
        for (int matches : {2, 5, 10}) {
            SCOPED_TRACE(std::to_string(matches) + " matches a day, wins " + std::to_string(winPercent) +
                         " %, watches videos: " + std::to_string(watchesVideos));
            auto withMatches = EconomyTable::simulate(
                data, {.winPercent = winPercent, .matches = matches, .watchesVideos = watchesVideos},
                players);
            // After a week, players who lose most matches may have up to a quarter less than players without
            // matches.
            auto least = medianCoins(withoutMatches, Week);
            if (winPercent < 50) least = least * 3 / 4;
            EXPECT_GT(medianCoins(withMatches, Week), least);
            EXPECT_GT(medianCoins(withMatches), coinsWithFewerMatches);
            coinsWithFewerMatches = medianCoins(withMatches);
        }
    }
}

// Among simulated players with the same habits, the first has the least luck, and the last has the most.
TEST_F(EconomyNumbers, LuckOfSimulatedPlayersGrowsWithTheirNumber) {
    constexpr int Players = 20;
    for (int winPercent : {40, 50, 60, 75}) {
        auto finalCoins = [&](int number) {
            return Month::finalCoins(Month::simulate(data, {.winPercent = winPercent}, number, Players));
        };
        EXPECT_LT(finalCoins(0), finalCoins(Players - 1)) << winPercent << " %";
    }
}

// If good players soon had far more coins than all items in the game cost, coins would be worth nothing to
// them.
TEST_F(EconomyNumbers, GoodPlayersDoNotGetTooManyCoinsWithinAMonth) {
    auto goodPlayers = EconomyTable::simulate(data, {.winPercent = 75}, 6);
    EXPECT_LT(medianCoins(goodPlayers), 5 * EconomyTable::totalAssetPrice(data) / 2)
        << "at most 2.5 times the price of all items";
}

TEST_F(EconomyNumbers, BumperSpinsBringAtLeastTheCoinsSoldForTheirPrice) {
    auto& prizes = data.configured->bData.bumperRewards;
    auto& spins = *data.shop->products.find("bumper_spins_3");
    auto& coinPack = *data.shop->products.find("coins_90000");
    ASSERT_EQ(spins.price, coinPack.price);
    for (size_t firstPrize = 0; firstPrize < prizes.size(); ++firstPrize) {
        int64_t coins = 0;
        for (int64_t i = 0; i < *spins.goods.find("bumperspin"); ++i)
            coins += DailySpinWheelConfig::nextReward(prizes, int64_t(firstPrize) + i);
        EXPECT_GE(coins, *coinPack.goods.find("coins")) << "from prize " << firstPrize;
    }
}

// A city opens as soon as a player has three times its fee. The numbers are the days on which the five cities
// open.
TEST_F(EconomyNumbers, CitiesOpenOneAfterTheOther) {
    using testing::AllOf, testing::ElementsAre, testing::Ge, testing::Le;
    auto between = [](int64_t firstDay, int64_t lastDay) { return AllOf(Ge(firstDay), Le(lastDay)); };
    const Habits average, losesOften{.winPercent = 40};
    EXPECT_THAT(daysWhenCitiesOpen(average), ElementsAre(1, 1, between(1, 3), between(2, 6), between(3, 10)));
    EXPECT_THAT(daysWhenCitiesOpen(losesOften), testing::Each(Le(Month::Days)))
        << "these players, too, see all cities in the first month";
}

TEST_F(EconomyNumbers, PlayerWhoAlwaysLosesCanStillPlayEveryDay) {
    for (auto& player : EconomyTable::simulate(data, {.winPercent = 0, .coins = 0}, 8))
        EXPECT_EQ(player.idleDays, 0) << "the free rewards of each day pay for a match";
}

// Compares the coins per cent of each product with those of the ordinary coin packs in the shop.
TEST_F(EconomyNumbers, OffersAreNeitherWorseThanACoinPackNorTooGenerous) {
    auto& coinShop = *data.shop->catalogues.find(*data.configuration.find("shop_config"));
    std::vector<double> coinPacks;
    for (auto& [pack, card] : coinShop.cards) coinPacks.push_back(EconomyTable::coinsPerCent(data, pack));
    for (auto& [id, product] : data.shop->products)
        if (auto coins = EconomyTable::coinsPerCent(data, id)) {
            EXPECT_GE(coins, std::ranges::min(coinPacks)) << id;
            EXPECT_LE(coins, 2.5 * std::ranges::max(coinPacks)) << id;
        }
}

// Players can buy trick shots. The prize of one shot must not be worth more than the coins or gems that the
// shop sells for the price of one shot.
TEST_F(EconomyNumbers, BoughtTrickShotNeverPaysMoreThanItsPrice) {
    auto& products = data.shop->products;
    auto shots = std::ranges::find_if(
        products, [](auto& product) { return product.second.goods.contains("bumpershot"); });
    ASSERT_NE(shots, products.end());
    const int64_t shotCount = *shots->second.goods.find("bumpershot");
    auto soldForOneShot = [&](const char* currency) {
        int64_t smallestPack = 0;
        for (auto& [id, product] : products) {
            auto* amount = product.goods.find(currency);
            bool isOrdinaryPack = product.goods.size() == 1 && product.repeatProduct.empty();
            if (!amount || !isOrdinaryPack || product.price != shots->second.price) continue;
            smallestPack = smallestPack ? std::min(smallestPack, *amount) : *amount;
        }
        return smallestPack / shotCount;
    };
    for (auto& circles : data.trickShots->bumper)
        for (int circle = 0; circle < SuperShotCircles::Count; ++circle) {
            auto& prize = circles[circle];
            bool isCoins = prize.type == "c", isGems = prize.type == "g";
            EXPECT_TRUE(isCoins || isGems) << prize.type;
            EXPECT_LE(prize.value, soldForOneShot(isCoins ? "coins" : "gems")) << prize.type;
        }
}

TEST_F(EconomyNumbers, LowestLeagueIsEasyToLeaveAndHighestHardToReach) {
    auto tierAfterFirstWeek = [](auto& month) { return month.weeks.at(0).tier; };
    EXPECT_EQ(EconomyTable::quantile(EconomyTable::simulate(data, {}, 15), 0.2, tierAfterFirstWeek), 2)
        << "four of five average players leave the first tier";

    // In each tier, a player needs more coins for rank 10 than in the tier below.
    constexpr int Tiers = LeagueGemConfig::Tiers, Rank = 10;
    for (int tier = 2; tier <= Tiers; ++tier)
        EXPECT_GT(EconomyTable::coinsAtRank(data, tier, Rank),
                  EconomyTable::coinsAtRank(data, tier - 1, Rank));

    auto prizeInDearestCity = findBet(data.bets, data.cities.back().betId)->prize();
    auto winsADay = double(EconomyTable::coinsAtRank(data, Tiers - 1, Rank)) / double(7 * prizeInDearestCity);
    EXPECT_GT(winsADay, 3) << "of five matches a day, players must win most to reach the highest tier";
    EXPECT_LT(winsADay, 4.5);
}

} // namespace
