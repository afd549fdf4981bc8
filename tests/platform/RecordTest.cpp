#include "platform/Record.h"

#include "platform/Json.h"

#include <gmock/gmock.h>

#include <cstdint>

namespace {

enum class Side { Left, Right };

struct Frame {
    int id = 3;
    std::string name;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"i", &Me::id},
        {"n", &Me::name},
    };
};

struct Seat {
    int level = 1;
    std::int8_t tiny = 0;
    long long coins = 0;
    float power = 0;
    bool ready = false;
    std::string name = "guest";
    Side side = Side::Left;
    Frame frame;
    std::optional<int> rank;
    std::optional<Frame> spare;
    std::vector<int> stars;
    std::vector<bool> flags;
    TextMap<Frame> assets;
    std::string note;
    std::array<int, 2> scores{};
    Json raw;
    OtherMembers others;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"l", &Me::level},      {"ti", &Me::tiny},
        {"c", &Me::coins},      {"p", &Me::power},
        {"r", &Me::ready},      {"n", &Me::name},
        {"s", &Me::side},       {"f", &Me::frame},
        {"k", &Me::rank},       {"sp", &Me::spare, WhenEmpty::Null},
        {"st", &Me::stars},     {"fl", &Me::flags},
        {"a", &Me::assets},     {"o", &Me::note, WhenEmpty::Null},
        {"s1", &Me::scores, 0}, {"s2", &Me::scores, 1},
        {"raw", &Me::raw},      {&Me::others},
    };
};

struct HostSeat : Seat {
    int guests = 0;

    template <class Me> static inline const Field<Me> fields[] = {{"l", &Me::level}, {"g", &Me::guests}};
};

TEST(Record, KeepsEveryKindOfMemberThroughText) {
    const std::string text =
        R"({"l":7,"ti":-128,"c":9007199254740993,"p":0.1,"r":true,"n":"\"Zoë\"","s":1,)"
        R"("f":{"i":4,"n":"x"},"k":0,"sp":{"i":5,"n":""},"st":[3,0,1],"fl":[true,false],)"
        R"("a":{"z":{"i":1,"n":""},"b":{"i":2,"n":""}},"o":"hi","s1":4,"s2":5,"raw":{"y":[1],"x":null},)"
        R"("z9":{"later":[1]},"b1":null})";
    const auto seat = readRecordText<Seat>(text);
    ASSERT_TRUE(seat) << seat.problem;
    EXPECT_EQ(seat->side, Side::Right);
    EXPECT_EQ(seat->assets.find("b")->id, 2);
    EXPECT_EQ(seat->scores[1], 5);
    EXPECT_EQ(recordText(*seat), text);
    EXPECT_EQ(recordJson(*seat), Json::parse(text));
}

TEST(Record, MissingAndNullMembersKeepTheirDefaults) {
    const auto seat =
        readRecordText<Seat>(R"({"l":null,"n":null,"f":{"n":"x"},"k":null,"st":[null,2],"new":1})");
    ASSERT_TRUE(seat) << seat.problem;
    EXPECT_EQ(seat->level, 1);
    EXPECT_EQ(seat->name, "guest");
    EXPECT_EQ(seat->frame.id, 3);
    EXPECT_FALSE(seat->rank);
    EXPECT_THAT(seat->stars, testing::ElementsAre(0, 2));
}

TEST(Record, EmptyMembersAreWrittenAsTheirRowSays) {
    const Json json = recordJson(Seat{.name = ""});
    EXPECT_EQ(json.at("n"), "");
    EXPECT_FALSE(json.contains("k"));
    EXPECT_TRUE(json.at("sp").is_null());
    EXPECT_TRUE(json.at("o").is_null());
}

TEST(Record, UpdatesACopyOfAnEarlierRecord) {
    Seat earlier;
    earlier.coins = 50;
    earlier.frame.name = "gold";
    const auto seat = readRecordText<Seat>(R"({"l":2,"f":{"i":9}})", earlier);
    ASSERT_TRUE(seat);
    EXPECT_EQ(seat->coins, 50);
    EXPECT_EQ(recordText(seat->frame), R"({"i":9,"n":"gold"})");
}

TEST(Record, HoldsInheritedMembers) {
    EXPECT_EQ(recordText(*readRecordText<HostSeat>(R"({"g":2,"l":5})")), R"({"l":5,"g":2})");
}

TEST(Record, NumbersFlagsAndTextsAreConverted) {
    const auto seat = readRecordText<Seat>(R"({"l":"12","c":3.0,"p":"0.5","r":"True","n":42,"k":"-7"})");
    ASSERT_TRUE(seat) << seat.problem;
    EXPECT_EQ(seat->level, 12);
    EXPECT_EQ(seat->coins, 3);
    EXPECT_EQ(seat->power, 0.5f);
    EXPECT_TRUE(seat->ready);
    EXPECT_EQ(seat->name, "42");
    EXPECT_EQ(seat->rank, -7);
    EXPECT_TRUE(readRecordText<Seat>(R"({"r":1})")->ready);
    EXPECT_FALSE(readRecordText<Seat>(R"({"r":"0"})")->ready);
}

TEST(Record, RejectsInvalidValuesAndNamesThem) {
    const std::pair<std::string, std::string> cases[] = {
        {R"({"l":"abc"})", R"(l: "abc" is no whole number in range)"},
        {R"({"l":2147483648})", "l: 2147483648 is no whole number in range"},
        {R"({"l":""})", R"(l: "" is no whole number in range)"},
        {R"({"l":true})", "l: true is no whole number in range"},
        {R"({"l":1.5})", "l: 1.5 is no whole number in range"},
        {R"({"ti":-129})", "ti: -129 is no whole number in range"},
        {R"({"c":18446744073709551615})", "c: 18446744073709551615 is no whole number in range"},
        {R"({"c":1e30})", "c: 1e+30 is no whole number in range"},
        {R"({"p":"nan"})", R"(p: "nan" is no number)"},
        {R"({"p":1e39})", "p: 1e+39 is no number in range"},
        {R"({"r":2})", "r: 2 is no flag"},
        {R"({"n":[]})", "n: a list is no text"},
        {R"({"f":{"i":{}}})", "f.i: an object is no whole number in range"},
        {R"({"st":[1,"x"]})", R"(st[1]: "x" is no whole number in range)"},
        {R"({"a":{"gold":{"i":[]}}})", "a.gold.i: a list is no whole number in range"},
        {R"({"a":[1]})", "a: a list is no record"},
        {"null", "null is no record"},
        {"[1]", "a list is no record"},
        {"{\"l\":1", "no JSON text"},
        {"", "no JSON text"},
        {R"({"raw":)" + std::string(200'000, '[') + std::string(200'000, ']') + "}", "no JSON text"},
    };
    for (const auto& [text, problem] : cases) {
        const auto seat = readRecordText<Seat>(text);
        EXPECT_FALSE(seat) << text.substr(0, 80);
        EXPECT_EQ(seat.problem, problem);
    }
}

} // namespace
