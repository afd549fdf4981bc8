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
        {"id", &Me::id},
        {"name", &Me::name},
    };
};

/// A record with a member of each kind.
struct Seat {
    int level = 1;
    std::int8_t smallNumber = 0;
    long long coins = 0;
    float power = 0;
    bool isReady = false;
    std::string name = "guest";
    Side side = Side::Left;
    Frame frame;
    std::optional<int> rank;
    std::optional<Frame> spareFrame;
    std::vector<int> stars;
    std::vector<bool> flags;
    TextMap<Frame> framesByName;
    std::string note;
    std::array<int, 2> scores{};
    Json json;
    OtherMembers others;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"level", &Me::level},         {"small", &Me::smallNumber},
        {"coins", &Me::coins},         {"power", &Me::power},
        {"ready", &Me::isReady},       {"name", &Me::name},
        {"side", &Me::side},           {"frame", &Me::frame},
        {"rank", &Me::rank},           {"spare", &Me::spareFrame, WhenEmpty::Null},
        {"stars", &Me::stars},         {"flags", &Me::flags},
        {"frames", &Me::framesByName}, {"note", &Me::note, WhenEmpty::Null},
        {"score1", &Me::scores, 0},    {"score2", &Me::scores, 1},
        {"json", &Me::json},           {&Me::others},
    };
};

struct HostSeat : Seat {
    int guests = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {{"level", &Me::level}, {"guests", &Me::guests}};
};

TEST(Record, EveryKindOfMemberIsReadAndWritten) {
    const std::string text =
        R"({"level":7,"small":-128,"coins":9007199254740993,"power":0.1,"ready":true,"name":"\"Zoë\"",)"
        R"("side":1,"frame":{"id":4,"name":"x"},"rank":0,"spare":{"id":5,"name":""},"stars":[3,0,1],)"
        R"("flags":[true,false],"frames":{"z":{"id":1,"name":""},"b":{"id":2,"name":""}},"note":"hi",)"
        R"("score1":4,"score2":5,"json":{"y":[1],"x":null},"unknown":{"later":[1]},"unknown2":null})";
    const auto seat = readRecordText<Seat>(text);
    ASSERT_TRUE(seat) << seat.problem;
    EXPECT_EQ(seat->side, Side::Right);
    EXPECT_EQ(seat->framesByName.find("b")->id, 2);
    EXPECT_EQ(seat->scores[1], 5);
    EXPECT_EQ(recordText(*seat), text);
    EXPECT_EQ(recordJson(*seat), Json::parse(text));
}

TEST(Record, MissingAndNullMembersKeepTheirDefaults) {
    const auto seat = readRecordText<Seat>(
        R"({"level":null,"name":null,"frame":{"name":"x"},"rank":null,"stars":[null,2],"unknown":1})");
    ASSERT_TRUE(seat) << seat.problem;
    EXPECT_EQ(seat->level, 1);
    EXPECT_EQ(seat->name, "guest");
    EXPECT_EQ(seat->frame.id, 3);
    EXPECT_FALSE(seat->rank);
    EXPECT_THAT(seat->stars, testing::ElementsAre(0, 2)) << "the default of a number in a list is 0";
}

TEST(Record, EmptyMembersAreWrittenAsWhenEmptySays) {
    const Json json = recordJson(Seat{.name = ""});
    EXPECT_EQ(json.at("name"), "");
    EXPECT_FALSE(json.contains("rank")) << "an empty std::optional is left out";
    EXPECT_TRUE(json.at("spare").is_null()) << "WhenEmpty::Null";
    EXPECT_TRUE(json.at("note").is_null()) << "WhenEmpty::Null";
}

TEST(Record, MissingMembersCanComeFromAnEarlierRecord) {
    Seat earlier;
    earlier.coins = 50;
    earlier.frame.name = "gold";
    const auto seat = readRecordText<Seat>(R"({"level":2,"frame":{"id":9}})", earlier);
    ASSERT_TRUE(seat);
    EXPECT_EQ(seat->coins, 50);
    EXPECT_EQ(recordText(seat->frame), R"({"id":9,"name":"gold"})") << "also for records inside the record";
}

TEST(Record, InheritedMembersAreReadAndWritten) {
    EXPECT_EQ(recordText(*readRecordText<HostSeat>(R"({"guests":2,"level":5})")),
              R"({"level":5,"guests":2})");
}

// Servers and older games store some numbers as texts, and some texts as numbers.
TEST(Record, NumbersFlagsAndTextsAreConverted) {
    const auto seat = readRecordText<Seat>(
        R"({"level":"12","coins":3.0,"power":"0.5","ready":"True","name":42,"rank":"-7"})");
    ASSERT_TRUE(seat) << seat.problem;
    EXPECT_EQ(seat->level, 12);
    EXPECT_EQ(seat->coins, 3);
    EXPECT_EQ(seat->power, 0.5f);
    EXPECT_TRUE(seat->isReady);
    EXPECT_EQ(seat->name, "42");
    EXPECT_EQ(seat->rank, -7);
    EXPECT_TRUE(readRecordText<Seat>(R"({"ready":1})")->isReady);
    EXPECT_FALSE(readRecordText<Seat>(R"({"ready":"0"})")->isReady);
}

TEST(Record, RejectsInvalidValuesAndNamesThem) {
    const auto tooDeepJson = std::string(200'000, '[') + std::string(200'000, ']');
    const struct {
        std::string text, problem;
    } cases[] = {
        {R"({"level":"abc"})", R"(level: "abc" is no whole number in range)"},
        {R"({"level":2147483648})", "level: 2147483648 is no whole number in range"},
        {R"({"level":""})", R"(level: "" is no whole number in range)"},
        {R"({"level":true})", "level: true is no whole number in range"},
        {R"({"level":1.5})", "level: 1.5 is no whole number in range"},
        {R"({"small":-129})", "small: -129 is no whole number in range"},
        {R"({"coins":18446744073709551615})", "coins: 18446744073709551615 is no whole number in range"},
        {R"({"coins":1e30})", "coins: 1e+30 is no whole number in range"},
        {R"({"power":"nan"})", R"(power: "nan" is no number)"},
        {R"({"power":1e39})", "power: 1e+39 is no number in range"},
        {R"({"ready":2})", "ready: 2 is no flag"},
        {R"({"name":[]})", "name: a list is no text"},
        {R"({"frame":{"id":{}}})", "frame.id: an object is no whole number in range"},
        {R"({"stars":[1,"x"]})", R"(stars[1]: "x" is no whole number in range)"},
        {R"({"frames":{"gold":{"id":[]}}})", "frames.gold.id: a list is no whole number in range"},
        {R"({"frames":[1]})", "frames: a list is no record"},
        {"null", "null is no record"},
        {"[1]", "a list is no record"},
        {"{\"level\":1", "no JSON text"},
        {"", "no JSON text"},
        {R"({"json":)" + tooDeepJson + "}", "no JSON text"},
    };
    for (const auto& [text, problem] : cases) {
        const auto seat = readRecordText<Seat>(text);
        EXPECT_FALSE(seat) << text.substr(0, 80);
        EXPECT_EQ(seat.problem, problem);
    }
}

} // namespace
