/*
 * A button that needs a connection takes the press without running its click handler, and shows a
 * toast instead.
 */
#include "shell/ButtonScript.h"

#include "shell/SmallGame.h"

using testing::ElementsAre;
using ButtonScriptTest = SmallGame;

// This game has no connection, and a `ButtonScript` needs one.
TEST_F(ButtonScriptTest, AButtonThatNeedsAConnectionSaysSoWithoutOne) {
    struct Page : Screen {
        Page() : Screen("Page", Layer::Scene) {}
        ButtonScript playOnline{*this, "playOnline"};
    };
    auto& page = game.make<Page>();
    int clicks = 0;
    page.playOnline.onClick = [&] { ++clicks; };
    // The press counts as handled, so true doesn't mean that `onClick` ran.
    EXPECT_TRUE(page.playOnline.press());
    EXPECT_EQ(clicks, 0);
    EXPECT_THAT(toastTexts(), ElementsAre("Check your internet and try again"));
}
