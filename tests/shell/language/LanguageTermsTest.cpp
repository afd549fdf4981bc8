#include "shell/language/LanguageTerms.h"
#include "platform/App.h"
#include "platform/Characters.h"
#include "platform/Device.h"
#include "shell/DeviceTypeChecker.h"
#include "shell/language/LanguageHandler.h"
#include "shell/language/UnicodeToKrutidev.h"

#include <gtest/gtest.h>

#include <cmath>

// Returns the translation key of each message. Unknown messages have the key of "PLAY FAST.".
TEST(LanguageTerms, QuickChatMessageMustMatchExactly) {
    EXPECT_STREQ(LanguageTerms::getChatTerm("HELLO!"), "HELLO!_TextChatCallout");
    EXPECT_STREQ(LanguageTerms::getChatTerm("I NEED TO GO,SORRY."), "I_NEED_TO_GO _SORRY_TextChatCallout");
    for (auto* unknown : {"Hello!", "I NEED TO GO, SORRY.", ""})
        EXPECT_STREQ(LanguageTerms::getChatTerm(unknown), LanguageTerms::getChatTerm("PLAY FAST."));
    EXPECT_STREQ(LanguageTerms::getChatTerm("PLAY FAST."), "PLAY_FAST_TextChatCallout");
}

// Fonts of the Kruti Dev family have Hindi letters in place of Latin characters. They draw "d" as the letter
// k, "f" as the short i, and "Z" as the r over a letter. They draw each character where it stands in the
// text.
TEST(UnicodeToKrutidev, PutsSignsWhereTheyAreDrawn) {
    const struct {
        const char *unicode, *textForFont;
    } cases[] = {
        {"कि", "fd"},            // the short i goes before its letter
        {"स्कि", "fLd"},          // also if there is a half letter
        {"िक", "\u093Fd"},       // a short i without a letter stays
        {"कर्म", "deZ"},          // the r goes over the next letter
        {"कर्मों है", "deksaZ gS"}, // and behind the signs of that letter
        {"'''", "^*^"},          // opening and closing quotation marks alternate
        {"ख़ुश", "[kq'k"},
        {"", ""},
    };
    for (auto& [unicode, textForFont] : cases)
        EXPECT_EQ(UnicodeToKrutidev::UnicodeToKrutiDev(unicode), textForFont);
}

// Simple fonts draw characters in their stored order. So the short i (093F) must be moved before its letter.
// Some letters and the dot below them (093C, the nukta) are replaced by a single letter.
TEST(LanguageHandler, PutsTheShortIBeforeItsLetterAndFoldsTheNukta) {
    const struct {
        std::u32string_view typed, drawn;
    } cases[] = {
        {U"\u0915\u093F", U"\u093F\u0915"},
        {U"\u0938\u094D\u0915\u093F", U"\u0938\u094D\u093F\u0915"}, // moves past one letter only
        {U"\u093F\u0915 \u093F", U"\u093F\u0915 \u093F"},           // there is no letter to move past
        {U"\u090B\u093C", U"\u0960"},
        {U"\u0907\u093C\u093F", U"\u090C\u093F"}, // the letter to move past was replaced
        {U"\u0915\u093C", U"\u0915\u093C"},       // not one of these letters
        {U"Ann 7", U"Ann 7"},
        {U"", U""},
    };
    for (auto& [typed, drawn] : cases) EXPECT_EQ(LanguageHandler::Fix_Hindi(toUtf8(typed)), toUtf8(drawn));
}

TEST(DeviceTypeChecker, ATabletIsLargeAndNotTall) {
    using enum ENUM_Device_Type;
    const struct {
        int width, height; ///< in pixels
        double inches;     ///< the diagonal
        ENUM_Device_Type type;
        bool isLong; ///< true for tall, narrow phones
    } cases[] = {
        {.width = 1080, .height = 2400, .inches = 6.8, .type = Phone, .isLong = true}, // large, but tall
        {.width = 1600, .height = 2560, .inches = 10, .type = Tablet, .isLong = false},
        {.width = 2560, .height = 1600, .inches = 10, .type = Tablet, .isLong = false}, // turned
        {.width = 1536, .height = 2048, .inches = 6.4, .type = Phone, .isLong = false}, // too small
        {.width = 1080, .height = 2160, .inches = 6, .type = Phone, .isLong = false},
    };
    App game{{}};
    App::Enter in(game);
    for (auto& device : cases) {
        game.device().width = device.width;
        game.device().height = device.height;
        game.device().dpi = std::hypot(device.width, device.height) / device.inches;
        EXPECT_EQ(DeviceTypeChecker::GetDeviceType(), device.type) << device.width << " x " << device.height;
        EXPECT_EQ(DeviceTypeChecker::IsLongDevice(), device.isLong) << device.width << " x " << device.height;
    }
}
