#include "matchui/offer/TimerPopup.h"

#include "shell/SmallGame.h"

using testing::IsEmpty;
using TimerPopupTest = SmallGame;

TEST_F(TimerPopupTest, OfferIsAcceptedByTimeoutOrDeclinedOnce) {
    std::string heard;
    auto offer = [&]() -> TimerPopup& {
        auto& popup = game.make<TimerPopup>();
        popup.onAccept = [&] { heard += 'a'; };
        popup.onCancel = [&] { heard += 'c'; };
        return popup;
    };
    auto& left = offer();
    wait(4.9);
    EXPECT_EQ(left.Timer.text() + heard, "1");
    wait(0.5);
    EXPECT_EQ(left.Timer.text() + heard, "0a");
    EXPECT_FALSE(left.saveBtn.press());
    game.back();
    wait(6);
    EXPECT_EQ(heard, "a");
    left.destroy();

    heard.clear();
    auto& declined = offer();
    wait(2);
    EXPECT_TRUE(declined.closeBtn.press());
    EXPECT_FALSE(declined.saveBtn.press());
    wait(6);
    EXPECT_EQ(heard, "c");
    EXPECT_THAT(game.screens(), IsEmpty());
}
