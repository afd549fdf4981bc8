#include "matchui/offer/TimerPopup.h"

#include "shell/SmallGame.h"

using testing::IsEmpty;
using TimerPopupTest = SmallGame;

// The popup counts down from five seconds. Then it accepts the offer by itself.
TEST_F(TimerPopupTest, OfferIsAcceptedByTimeoutOrDeclinedOnce) {
    int accepted = 0, declined = 0;
    auto open = [&]() -> TimerPopup& {
        accepted = declined = 0;
        auto& popup = game.make<TimerPopup>();
        popup.onAccept = [&] { ++accepted; };
        popup.onCancel = [&] { ++declined; };
        return popup;
    };

    // The player does nothing for five seconds.
    auto& unanswered = open();
    wait(4.9);
    EXPECT_EQ(unanswered.Timer.text(), "1");
    EXPECT_EQ(accepted, 0);
    wait(0.5);
    EXPECT_EQ(unanswered.Timer.text(), "0");
    EXPECT_EQ(accepted, 1);
    EXPECT_FALSE(unanswered.saveBtn.press());
    game.back();
    wait(6);
    EXPECT_EQ(accepted, 1);
    EXPECT_EQ(declined, 0) << "too late";
    unanswered.destroy();

    // The player declines after two seconds.
    auto& closed = open();
    wait(2);
    EXPECT_TRUE(closed.closeBtn.press());
    EXPECT_FALSE(closed.saveBtn.press());
    wait(6);
    EXPECT_EQ(accepted, 0);
    EXPECT_EQ(declined, 1);
    EXPECT_THAT(game.screens(), IsEmpty());
}
