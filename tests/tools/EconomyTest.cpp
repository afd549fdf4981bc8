#include "economy/Table.h"
#include "server/ServerData.h"

#include <gmock/gmock.h>

#include <fstream>

namespace {

constexpr int Never = Month::Days + 1;

struct EconomyNumbers : testing::Test {
    const ServerData data = ServerData::read("server/data");

    /// The day on which half of such players have had each city proposed.
    std::vector<int64_t> openings(const Habits& habits) {
        auto all = EconomyTable::live(data, habits, 15);
        std::vector<int64_t> days;
        for (size_t city = 0; city < all[0].opened.size(); ++city)
            days.push_back(EconomyTable::ranked(all, 0.5, [=](auto& one) { return one.opened[city]; }));
        return days;
    }
};

TEST_F(EconomyNumbers, ItsTableFitsTheNumbers) {
    std::ifstream file("server/data/economy.md");
    std::string table(std::istreambuf_iterator<char>(file), {});
    EXPECT_THAT(table, testing::StartsWith(EconomyTable::worth(data))) << "run carrom-economy server/data";
}

TEST_F(EconomyNumbers, TheCitiesOpenOneAfterTheOther) {
    using testing::AllOf, testing::ElementsAre, testing::Ge, testing::Le;
    auto within = [](int64_t first, int64_t last) { return AllOf(Ge(first), Le(last)); };
    EXPECT_THAT(openings({}),
                ElementsAre(1, within(1, 5), within(4, 16), within(10, Never), within(15, Never)));
    EXPECT_THAT(openings({.wins = 60, .watchesVideos = true}), testing::Each(Le(Month::Days)))
        << "who plays well and watches videos sees them all";
}

TEST_F(EconomyNumbers, WhoHasNothingAndAlwaysLosesPlaysEveryDay) {
    for (auto& one : EconomyTable::live(data, {.wins = 0, .coins = 0}, 8)) EXPECT_EQ(one.idleDays, 0);
}

TEST_F(EconomyNumbers, NoOfferIsWorseThanTheSmallestPackOrBeyondReason) {
    std::vector<double> packs;
    for (auto& [pack, card] : data.shop.catalogues.find(*data.configuration.find("shop_config"))->cards)
        packs.push_back(EconomyTable::coinsACent(data, pack));
    for (auto& [id, product] : data.shop.products)
        if (auto coins = EconomyTable::coinsACent(data, id)) {
            EXPECT_GE(coins, std::ranges::min(packs)) << id;
            EXPECT_LE(coins, 2.5 * std::ranges::max(packs)) << id;
        }
}

} // namespace
