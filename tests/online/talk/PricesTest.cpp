#include "Game.h"
#include "online/talk/Emoji.h"
#include "online/talk/Gifts.h"
#include "platform/App.h"
#include "shared/prefs/SocialPrefs.h"

#include <gtest/gtest.h>

// The app only displays these prices. The server charges its own.
TEST(PricesTest, InvalidConfiguredPricesHaveDefaults) {
    App game{{.assets = "assets"}};
    App::Enter in(game);
    installGame(game);

    // The paid emoji have the indexes 31 to 36. The configuration has their prices as "c1" to "c6", such as
    // {"c2":"7~g"} for 7 gems.
    const struct {
        const char* configuration; ///< null for the one that the app is shipped with
        int emoji;
        int64_t price;
        bool isInGems = false, isOnResultScreen = false;
    } cases[] = {
        {.configuration = nullptr, .emoji = 31, .price = 300},
        {.configuration = nullptr, .emoji = 34, .price = 3, .isInGems = true},
        {.configuration = nullptr, .emoji = 31, .price = 3000, .isOnResultScreen = true},
        {.configuration = R"({"c2":"7~g"})", .emoji = 32, .price = 7, .isInGems = true},
        {.configuration = R"({"c2":"9"})", .emoji = 32, .price = 9},
        // No valid price, so the default of 300 coins applies.
        {.configuration = "{}", .emoji = 32, .price = 300},
        {.configuration = R"({"c2":"-5~g"})", .emoji = 32, .price = 300},
        {.configuration = "[1]", .emoji = 32, .price = 300},
        {.configuration = R"({"c2":"x~g"})", .emoji = 32, .price = 300},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.configuration ? c.configuration : "shipped");
        if (c.configuration) Prefs::EmojiCongig = c.configuration;
        auto price = Emoji::getCost(c.emoji, c.isOnResultScreen);
        EXPECT_EQ(price.amount, c.price);
        EXPECT_EQ(price.inGems, c.isInGems);
    }

    EXPECT_EQ(Gift::find("c1")->price(), 500);
    Prefs::Gifts = R"({"c1":"x"})";
    for (auto id : {"c1", "c2"}) EXPECT_EQ(Gift::find(id)->price(), 100) << "the default price";
    EXPECT_EQ(Gift::find("c13"), nullptr) << "there are twelve gifts";
}
