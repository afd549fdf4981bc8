#include "shell/ButtonScript.h"

#include "shell/SmallGame.h"

using testing::ElementsAre;
using ButtonScriptTest = SmallGame;

TEST_F(ButtonScriptTest, AButtonThatNeedsAConnectionSaysSoWithoutOne) {
    struct Page : Screen {
        Page() : Screen("Page", Layer::Scene) {}
        ButtonScript live{*this, "live"};
    };
    auto& page = game.make<Page>();
    int clicks = 0;
    page.live.onClick = [&] { ++clicks; };
    EXPECT_TRUE(page.live.press());
    EXPECT_EQ(clicks, 0);
    EXPECT_THAT(notes(), ElementsAre("Check your internet and try again"));
}
