#include "platform/CleanLine.h"

#include <gtest/gtest.h>

namespace {

std::string repeated(const std::string& text, int times) {
    std::string all;
    while (times--) all += text;
    return all;
}

// Names and messages must not look empty, imitate others with invisible characters, or cover other lines with
// tall stacks of accents. In most scripts, a letter keeps at most four.
TEST(CleanLine, RemovesOnlyMisleadingCharacters) {
    const std::string joiner = "\u200D", nonJoiner = "\u200C"; // invisible, but needed by some scripts
    const std::string accent = "\u0301", thaiTone = "\u0E49";
    const struct {
        const char* name;
        std::string text, cleaned;
    } cases[] = {
        {"only blanks", " \u00A0\u2003\u3000\u2800 ", ""},
        {"only invisible characters", "\u3164\u115F\u200B\u2060\uFEFF", ""},
        {"only joiners", joiner + nonJoiner, ""},
        {"an accent without a letter", " " + accent, ""},
        {"blanks around and between words", "  Asha \u3000  Rao ", "Asha Rao"},
        {"control characters", "As\nha\x7F\u0085", "Asha"},
        {"marks that reverse the text", "\u202EahsA\u202C \u2066x\u2069\u200F", "ahsA x"},
        {"many accents on one letter", "Z" + repeated(accent, 50) + "oe", "Z" + repeated(accent, 4) + "oe"},
        {"many Thai tone marks", "ก" + repeated(thaiTone, 50), "ก" + repeated(thaiTone, 4)},
        {"Hindi with a joiner", "क्" + joiner + "ष", "क्" + joiner + "ष"},
        {"Persian with a non-joiner", "می" + nonJoiner + "خواهم", "می" + nonJoiner + "خواهم"},
        {"Vietnamese with separate accents", "Nguye\u0302\u0303n", "Nguye\u0302\u0303n"},
        {"Burmese", "ကျွန်ုပ်", "ကျွန်ုပ်"},
        {"Tibetan", "བསྒྲུབས", "བསྒྲུབས"},
        {"Hebrew with points", "שָׁלוֹם", "שָׁלוֹם"},
        {"emoji", "👩‍👩‍👧 ❤️ 👍🏽", "👩‍👩‍👧 ❤️ 👍🏽"},
        {"ordinary text", "Zoë 김 李 O'Neil <3", "Zoë 김 李 O'Neil <3"},
    };
    for (auto& [name, text, cleaned] : cases) EXPECT_EQ(cleanLine(text), cleaned) << name;
}

} // namespace
