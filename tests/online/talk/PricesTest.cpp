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
    constexpr int First = 31;
    struct {
        const char* list;
        int place;
        bool onResult;
        int64_t amount;
        bool inGems;
    } cases[] = {
        {nullptr, 0, false, 300, false},
        {nullptr, 3, false, 3, true},
        {nullptr, 0, true, 3000, false},
        {R"({"c2":"7~g"})", 1, false, 7, true},
        {"{}", 1, false, 300, false},
        {R"({"c2":"-5~g"})", 1, false, 300, false},
        {R"({"c2":"9"})", 1, false, 9, false},
        {"[1]", 1, false, 300, false},
        {R"({"c2":"x~g"})", 1, false, 300, false},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.list ? c.list : "as built in");
        if (c.list) Prefs::EmojiCongig = c.list;
        auto price = Emoji::getCost(First + c.place, c.onResult);
        EXPECT_EQ(price.amount, c.amount);
        EXPECT_EQ(price.inGems, c.inGems);
    }
    EXPECT_EQ(Gift::find("c1")->price(), 500);
    Prefs::Gifts = R"({"c1":"x"})";
    for (auto id : {"c1", "c2"}) EXPECT_EQ(Gift::find(id)->price(), 100);
    EXPECT_EQ(Gift::find("c13"), nullptr);
}
