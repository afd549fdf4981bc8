#include "shared/Formatter.h"

#include "platform/Device.h"
#include "shared/prefs/SettingsPrefs.h"

#include <gtest/gtest.h>

namespace {

struct FormatterTest : testing::Test {
    App game{{}};
    App::Enter in{game};
};

// Names are cut to seven characters, or to a given length.
TEST_F(FormatterTest, LongNamesAreShortened) {
    EXPECT_EQ(Formatter::FormatName("Swiftie"), "Swiftie");
    EXPECT_EQ(Formatter::FormatName("Swiftmoon"), "Swiftmo...");
    EXPECT_EQ(Formatter::FormatName("éàüöñçß"), "éàüöñçß") << "7 characters, but 14 bytes";
    const bool withDots = true;
    EXPECT_EQ(Formatter::FormatName("Swiftmoon", 4, !withDots), "Swif");
    EXPECT_EQ(Formatter::FormatName("Swiftmoon", 9, withDots), "Swiftmoon");
}

// Amounts are shortened from 10,000 on, by `AbbreviateNumberInit` already from 1,000 on. They are rounded to
// two decimals. Only `AbbreviateNumber` then changes 1000K to 1M.
TEST_F(FormatterTest, AbbreviatesAmounts) {
    const struct {
        int64_t amount;
        const char *abbreviated, *abbreviatedInit, *byDefault;
    } cases[] = {
        {0, "0", "0", "0"},
        {999, "999", "999", "999"},
        {1000, "1000", "1K", "1000"},
        {1234, "1234", "1.23K", "1234"},
        {9999, "9999", "10.00K", "9999"},
        {10000, "10K", "10K", "10K"},
        {10005, "10.01K", "10.01K", "10.01K"},
        {12345, "12.35K", "12.35K", "12.35K"},
        {999999, "1M", "1000.00K", "1000K"},
        {2500000, "2.5M", "2.5M", "2.5M"},
        {999999999, "1B", "1000M", "1000M"},
        {1000000001, "1B", "1B", "1B"},
        // Negative amounts are shortened from -1,000 on, but never by `AbbreviateNumberInit`.
        {-999, "-999", "-999", "-999"},
        {-5000, "-5K", "-5000", "-5K"},
        {INT64_MAX, "9223372036.85B", "9223372036B", "9223372036.85B"}, // the second omits the decimals
        {INT64_MIN, "-9223372036.85B", "-9223372036854775808", "-9223372036.85B"},
    };
    for (auto& [amount, abbreviated, abbreviatedInit, byDefault] : cases) {
        EXPECT_EQ(Formatter::AbbreviateNumber(amount), abbreviated);
        EXPECT_EQ(Formatter::AbbreviateNumberInit(amount), abbreviatedInit);
        EXPECT_EQ(Formatter::DefaultFormatNumber(amount), byDefault);
    }
}

// Players can choose to see all digits. Their region decides how digits are grouped.
TEST_F(FormatterTest, WritesAllDigitsAsTheRegionDoes) {
    Prefs::IsCoinsNumeralValueOn = true;
    EXPECT_EQ(Formatter::AbbreviateNumber(1234567), "1,234,567");
    EXPECT_EQ(Formatter::AbbreviateNumber(-123456), "-123,456");
    EXPECT_EQ(Formatter::AbbreviateNumberInit(999), "999");
    game.device().numbers = {.point = ",", .group = ".", .lakhs = false};
    EXPECT_EQ(Formatter::AbbreviateNumberInit(1000), "1.000");
    EXPECT_EQ(Formatter::DefaultFormatNumber(12500), "12,5K") << "always abbreviated";

    game.device().numbers = {.lakhs = true}; // the Indian way
    EXPECT_EQ(Formatter::AbbreviateNumber(123456789), "12,34,56,789");
}

} // namespace
