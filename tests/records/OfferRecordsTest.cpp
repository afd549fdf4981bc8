#include "records/BetRoom.h"
#include "records/LockedDealsData.h"
#include "records/PiggyBankResponseData.h"
#include "records/StrikerAttributes.h"

#include <gtest/gtest.h>

namespace {

template <class R> R read(const std::string& text) {
    const auto reading = readRecordText<R>(text);
    EXPECT_TRUE(reading) << reading.problem;
    return reading.value_or(R{});
}

TEST(Bets, FindTheFirstTierOfAnIdInAnyOrder) {
    const auto bets = read<Bets>(R"([{"i":1,"a":100,"d":10,"t":6},{"i":13,"a":200,"d":10,"t":6},)"
                                 R"({"i":2,"a":500,"d":10,"t":6},{"i":2,"a":1,"d":0,"t":6}])");
    EXPECT_EQ(findBet(bets, 2)->fee, 500);
    EXPECT_EQ(findBet(bets, 13)->fee, 200);
    EXPECT_EQ(findBet(bets, 18), nullptr);
}

TEST(Bets, PrizeDropsTheRemainderOfTheRake) {
    EXPECT_EQ((BetRoom{.fee = 5000, .rakePercent = 10}.prize()), 9000);
    EXPECT_EQ((BetRoom{.fee = 150, .rakePercent = 7}.prize()), 279);
    EXPECT_EQ((BetRoom{.fee = 155, .rakePercent = 7}.prize()), 310 - 21);
    EXPECT_EQ((BetRoom{.fee = 5'000'000'000, .rakePercent = 0}.prize()), 10'000'000'000);
}

TEST(LockedDeals, AreAllClaimedAfterTheThirdOrIfThereAreNone) {
    const std::pair<const char*, bool> cases[] = {
        {R"({"m":201,"s":true})", true},
        {R"({"m":200,"s":true,"data":{"c":4,"d1":{"s":2},"d2":{"s":2},"d3":{"s":2}}})", true},
        {R"({"m":200,"s":true,"data":{"c":3,"d1":{"s":2},"d2":{"s":2},"d3":{"s":1}}})", false},
        {R"({"m":200,"s":true})", false},
        {R"({"m":500,"data":{"d3":{"s":2}}})", false},
    };
    for (const auto& [text, claimed] : cases)
        EXPECT_EQ(read<LockedDealsData>(text).allClaimed(), claimed) << text;
}

TEST(PiggyBank, KnowsWhetherItsBanksAreFullOrBroken) {
    struct Case {
        const char* data;
        bool full, claimed;
    };
    const Case cases[] = {
        {R"({"c":1,"p1":{"c":10,"rc":10,"s":1},"p2":{"c":0,"rc":20,"s":0}})", true, false},
        {R"({"c":2,"p1":{"c":10,"rc":10,"s":2},"p2":{"c":19,"rc":20,"s":0}})", false, false},
        {R"({"c":2,"p1":{"c":10,"rc":10,"s":1},"p2":{"c":20,"rc":20,"s":2}})", true, true},
        {R"({"c":3,"p1":{"c":10,"rc":10,"s":2},"p2":{"c":20,"rc":20,"s":2}})", false, true},
        {R"({"c":1,"p1":{"c":10,"rc":10,"s":1},"p2":{"c":20,"rc":20,"s":2}})", true, false},
        {R"({"c":2,"p1":{"c":10,"rc":10,"s":2}})", false, false},
        {"null", false, false},
    };
    for (const auto& [data, full, claimed] : cases) {
        const auto answer =
            read<PiggyBankResponseData>(std::string(R"({"m":200,"s":"true","data":)") + data + "}");
        EXPECT_EQ(answer.currentIsFull(), full) << data;
        EXPECT_EQ(answer.allClaimed(), claimed) << data;
    }
}

TEST(Strikers, ReadTheCatalogue) {
    const auto strikers =
        read<Strikers>(R"([{"i":1,"n":"Classic","m":"1.5","img":0,"p":275,"f":0.1,"b":0.9,"a":0,"t":30}])");
    EXPECT_EQ(recordText(strikers),
              R"([{"i":1,"n":"Classic","m":1.5,"img":0,"p":275.0,"f":0.1,"b":0.9,"a":0.0,"t":30.0}])");
}

} // namespace
