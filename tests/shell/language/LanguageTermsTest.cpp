#include "shell/language/LanguageTerms.h"
#include "platform/App.h"
#include "platform/Characters.h"
#include "platform/Device.h"
#include "shell/DeviceTypeChecker.h"
#include "shell/language/LanguageHandler.h"
#include "shell/language/UnicodeToKrutidev.h"

#include <gtest/gtest.h>

#include <cmath>

TEST(LanguageTerms, QuickChatMessageMustMatchExactly) {
    EXPECT_STREQ(LanguageTerms::getChatTerm("HELLO!"), "HELLO!_TextChatCallout");
    EXPECT_STREQ(LanguageTerms::getChatTerm("I NEED TO GO,SORRY."), "I_NEED_TO_GO _SORRY_TextChatCallout");
    for (auto* unknown : {"Hello!", "I NEED TO GO, SORRY.", ""})
        EXPECT_STREQ(LanguageTerms::getChatTerm(unknown), "PLAY_FAST_TextChatCallout");
}

TEST(UnicodeToKrutidev, PutsSignsWhereTheyAreDrawn) {
    struct {
        const char *unicode, *font;
    } cases[] = {
        {"कि", "fd"},            // the short i goes before its letter
        {"स्कि", "fLd"},          // also if there is a half letter
        {"िक", "\u093Fd"},       // a short i without a letter stays
        {"कर्म", "deZ"},          // the r goes over the next letter
        {"कर्मों है", "deksaZ gS"}, // and behind the signs of that letter
        {"'''", "^*^"},
        {"ख़ुश", "[kq'k"},
        {"", ""},
    };
    for (auto& [unicode, font] : cases) EXPECT_EQ(UnicodeToKrutidev::UnicodeToKrutiDev(unicode), font);
}

TEST(LanguageHandler, PutsTheShortIBeforeItsLetterAndFoldsTheNukta) {
    struct {
        std::u32string_view typed, drawn;
    } cases[] = {
        {U"\u0915\u093F", U"\u093F\u0915"},
        {U"\u0938\u094D\u0915\u093F", U"\u0938\u094D\u093F\u0915"}, // moves past one letter only
        {U"\u093F\u0915 \u093F", U"\u093F\u0915 \u093F"},           // there is no letter to move past
        {U"\u090B\u093C", U"\u0960"},
        {U"\u0907\u093C\u093F", U"\u090C\u093F"}, // the letter to move past was replaced
        {U"\u0915\u093C", U"\u0915\u093C"},
        {U"Ann 7", U"Ann 7"},
        {U"", U""},
    };
    for (auto& [typed, drawn] : cases) EXPECT_EQ(LanguageHandler::Fix_Hindi(toUtf8(typed)), toUtf8(drawn));
}

TEST(DeviceTypeChecker, ATabletIsLargeAndNotTall) {
    struct {
        int width, height;
        double inches;
        ENUM_Device_Type type;
        bool isLong;
    } cases[] = {
        {1080, 2400, 6.8, ENUM_Device_Type::Phone, true},  {1600, 2560, 10, ENUM_Device_Type::Tablet, false},
        {1536, 2048, 6.4, ENUM_Device_Type::Phone, false}, {1080, 2160, 6, ENUM_Device_Type::Phone, false},
        {2560, 1600, 10, ENUM_Device_Type::Tablet, false},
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
