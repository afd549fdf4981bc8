#include "platform/Json.h"
#include "records/BetRoom.h"
#include "records/LockedDealsData.h"
#include "records/PiggyBankResponseData.h"
#include "records/StrikerAttributes.h"

#include <gtest/gtest.h>

namespace {

template <class R> R readOffer(const Json& json) {
    const auto reading = readRecord<R>(json);
    EXPECT_TRUE(reading) << reading.problem;
    return reading.value_or(R{});
}

TEST(Bets, FirstBetWithTheIdIsFound) {
    auto betJson = [](int id, int fee) { return Json{{"i", id}, {"a", fee}, {"d", 10}, {"t", 6}}; };
    const auto bets =
        readOffer<Bets>(Json::array({betJson(1, 100), betJson(13, 200), betJson(2, 500), betJson(2, 1)}));
    EXPECT_EQ(findBet(bets, 2)->fee, 500);
    EXPECT_EQ(findBet(bets, 13)->fee, 200);
    EXPECT_EQ(findBet(bets, 18), nullptr);
}

// The winner gets both entry fees without the rake, which is rounded down.
TEST(Bets, PrizeIsBothFeesWithoutTheRake) {
    EXPECT_EQ((BetRoom{.fee = 5000, .rakePercent = 10}.prize()), 10'000 - 1000);
    EXPECT_EQ((BetRoom{.fee = 150, .rakePercent = 7}.prize()), 300 - 21);
    EXPECT_EQ((BetRoom{.fee = 155, .rakePercent = 7}.prize()), 310 - 21) << "7 % are 21.7 coins";
    EXPECT_EQ((BetRoom{.fee = 5'000'000'000, .rakePercent = 0}.prize()), 10'000'000'000);
}

// In the server's answer, "m" is a code: 200 if deals are on offer, and 201 if there are none. "d1" to "d3"
// are the deals. Their state "s" is 1 for an open deal, and 2 for a claimed one.
TEST(LockedDeals, AllAreClaimedIfTheThirdIsOrIfThereAreNone) {
    const std::pair<const char*, bool> cases[] = {
        {R"({"m":201,"s":true})", true},
        {R"({"m":200,"s":true,"data":{"c":4,"d1":{"s":2},"d2":{"s":2},"d3":{"s":2}}})", true},
        {R"({"m":200,"s":true,"data":{"c":3,"d1":{"s":2},"d2":{"s":2},"d3":{"s":1}}})", false},
        {R"({"m":200,"s":true})", false},              // the deals are missing
        {R"({"m":500,"data":{"d3":{"s":2}}})", false}, // the request has failed
    };
    for (const auto& [answer, areAllClaimed] : cases)
        EXPECT_EQ(readOffer<LockedDealsData>(Json::parse(answer)).allClaimed(), areAllClaimed) << answer;
}

TEST(PiggyBank, CurrentBankCanBeFullAndAllCanBeBroken) {
    // A bank has coins ("c"), a capacity ("rc") and a state ("s"), which is 2 after the player has broken it.
    const Json NotFull{{"c", 19}, {"rc", 20}, {"s", 0}}, Full{{"c", 20}, {"rc", 20}, {"s", 1}},
        Broken{{"c", 20}, {"rc", 20}, {"s", 2}}, Missing;
    const struct {
        int currentBank;
        Json bank1, bank2;
        bool isCurrentFull, areAllBroken;
    } cases[] = {
        {.currentBank = 1, .bank1 = Full, .bank2 = NotFull, .isCurrentFull = true, .areAllBroken = false},
        {.currentBank = 2, .bank1 = Broken, .bank2 = NotFull, .isCurrentFull = false, .areAllBroken = false},
        {.currentBank = 2, .bank1 = Full, .bank2 = Broken, .isCurrentFull = true, .areAllBroken = true},
        {.currentBank = 3, .bank1 = Broken, .bank2 = Broken, .isCurrentFull = false, .areAllBroken = true},
        {.currentBank = 1, .bank1 = Full, .bank2 = Broken, .isCurrentFull = true, .areAllBroken = false},
        {.currentBank = 2, .bank1 = Broken, .bank2 = Missing, .isCurrentFull = false, .areAllBroken = false},
    };
    for (const auto& [currentBank, bank1, bank2, isCurrentFull, areAllBroken] : cases) {
        const Json banks{{"c", currentBank}, {"p1", bank1}, {"p2", bank2}};
        const auto answer = readOffer<PiggyBankResponseData>({{"m", 200}, {"s", "true"}, {"data", banks}});
        EXPECT_EQ(answer.currentIsFull(), isCurrentFull) << banks;
        EXPECT_EQ(answer.allClaimed(), areAllBroken) << banks;
    }
    const auto noBanks = readOffer<PiggyBankResponseData>({{"m", 200}, {"s", "true"}, {"data", nullptr}});
    EXPECT_FALSE(noBanks.currentIsFull() || noBanks.allClaimed());
}

// The mass "m" may be a text. It is written as a number.
TEST(Strikers, CatalogueIsReadAndWritten) {
    const auto strikers = readRecordText<Strikers>(
        R"([{"i":1,"n":"Classic","m":"1.5","img":0,"p":275,"f":0.1,"b":0.9,"a":0,"t":30}])");
    ASSERT_TRUE(strikers) << strikers.problem;
    EXPECT_EQ(recordText(*strikers),
              R"([{"i":1,"n":"Classic","m":1.5,"img":0,"p":275.0,"f":0.1,"b":0.9,"a":0.0,"t":30.0}])");
}

} // namespace
