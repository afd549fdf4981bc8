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

TEST(Characters, OfOneEmojiStayTogether) {
    const std::string family = "👩‍👩‍👧", thumb = "👍🏽", heart = "❤️", flags = "🇮🇳🇧🇩",
                      key = "1️⃣";
    for (auto& [text, count, first] : {std::tuple{"a" + family, 5, std::string("a")},
                                       {"a" + family, 6, "a" + family},
                                       {"a" + thumb, 2, "a"},
                                       {"a" + heart + key, 4, "a" + heart},
                                       {flags + "!", 3, "🇮🇳"},
                                       {flags + "!", 4, flags},
                                       {family, 2, "👩\u200D"}}) // else the text would be empty
        EXPECT_EQ(firstCharacters(text, count), first) << text << count;
}

TEST(Characters, DigitsOfAllScriptsAreRecognised) {
    std::string digits;
    for (char32_t c : toCharacters("1٢۳४৫૬௭౮೯൦１a½"))
        if (int digit = digitOf(c); digit >= 0) digits += char('0' + digit);
    EXPECT_EQ(digits, "12345678901");
}
