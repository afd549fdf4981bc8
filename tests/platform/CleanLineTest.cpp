#include "platform/CleanLine.h"

#include <gtest/gtest.h>

namespace {

std::string many(const std::string& text, int times) {
    std::string all;
    while (times--) all += text;
    return all;
}

TEST(CleanLine, RemovesOnlyMisleadingCharacters) {
    const std::string zwnj = "\u200C", zwj = "\u200D", accent = "\u0301", tone = "\u0E49";
    const std::array<std::string, 3> cases[] = {
        {"blanks", " \u00A0\u2003\u3000\u2800 ", ""},
        {"fillers", "\u3164\u115F\u200B\u2060\uFEFF", ""},
        {"joiners alone", zwj + zwnj, ""},
        {"an accent without a letter", " " + accent, ""},
        {"blanks around and between", "  Asha \u3000  Rao ", "Asha Rao"},
        {"controls", "As\nha\x7F\u0085", "Asha"},
        {"turned round", "\u202EahsA\u202C \u2066x\u2069\u200F", "ahsA x"},
        {"a tower of accents", "Z" + many(accent, 50) + "oe", "Z" + many(accent, 4) + "oe"},
        {"a Thai one", "ก" + many(tone, 50), "ก" + many(tone, 4)},
        {"Hindi that joins", "क्" + zwj + "ष", "क्" + zwj + "ष"},
        {"Persian that parts", "می" + zwnj + "خواهم", "می" + zwnj + "خواهم"},
        {"Vietnamese in pieces", "Nguye\u0302\u0303n", "Nguye\u0302\u0303n"},
        {"Burmese", "ကျွန်ုပ်", "ကျွန်ုပ်"},
        {"Tibetan", "བསྒྲུབས", "བསྒྲུབས"},
        {"Hebrew with points", "שָׁלוֹם", "שָׁלוֹם"},
        {"pictures", "👩‍👩‍👧 ❤️ 👍🏽", "👩‍👩‍👧 ❤️ 👍🏽"},
        {"as it is", "Zoë 김 李 O'Neil <3", "Zoë 김 李 O'Neil <3"},
    };
    for (auto& [what, text, clean] : cases) EXPECT_EQ(cleanLine(text), clean) << what;
}

} // namespace
