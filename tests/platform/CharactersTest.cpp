#include "platform/Characters.h"

#include <gtest/gtest.h>

TEST(Characters, AreNeverSplit) {
    EXPECT_EQ(characterCount("añ日🎯"), 4);
    EXPECT_EQ(firstCharacters("añ日🎯", 3), "añ日");
    EXPECT_EQ(lastCharacters("añ日🎯", 2), "日🎯");
    EXPECT_EQ(firstCharacters("añ", 5), "añ");
    EXPECT_EQ(lastCharacters("añ", 5), "añ");
    EXPECT_EQ(firstCharacters("añ", 0), "");
}

// An emoji can consist of several characters. If not all of them fit, the whole emoji is left out.
TEST(Characters, OfOneEmojiStayTogether) {
    const std::string family = "👩‍👩‍👧", thumb = "👍🏽", heart = "❤️";
    const std::string flags = "🇮🇳🇧🇩", key = "1️⃣";
    const struct {
        std::string text;
        int count;
        std::string first;
    } cases[] = {
        {.text = "a" + family, .count = 5, .first = "a"}, // the family consists of 5 characters
        {.text = "a" + family, .count = 6, .first = "a" + family},
        {.text = "a" + thumb, .count = 2, .first = "a"},
        {.text = "a" + heart + key, .count = 4, .first = "a" + heart},
        {.text = flags + "!", .count = 3, .first = "🇮🇳"},
        {.text = flags + "!", .count = 4, .first = flags},
        {.text = family, .count = 2, .first = "👩\u200D"}, // cut, because the text would be empty otherwise
    };
    for (auto& [text, count, first] : cases)
        EXPECT_EQ(firstCharacters(text, count), first) << "the first " << count << " of " << text;
}

TEST(Characters, DigitsOfAllScriptsAreRecognised) {
    std::string digits;
    for (char32_t c : toCharacters("1٢۳४৫૬௭౮೯൦１a½"))
        if (int digit = digitOf(c); digit >= 0) digits += char('0' + digit);
    EXPECT_EQ(digits, "12345678901") << "neither the letter nor the fraction is a digit";
}
