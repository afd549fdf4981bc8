#include "FakeAds.h"
#include "app/EmptyWindow.h"
#include "rewards/offers/AddPopUpHandler.h"
#include "rewards/spins/DailySpinManager.h"

#include <QtTest/QTest>

using OfferTouch = EmptyWindow;

// This offer opens by itself, so the player must be able to close it with a single tap beside its panel. A
// tap on the panel must do nothing.
TEST_F(OfferTouch, ATapBesideItClosesIt) {
    game.make<FakeAds>();
    dailySpins().dailyBonusStatus = {.gameLaunchRewardAmount = 1000, .isGameLaunchRewardActive = 1};
    Ref<AddPopUpHandler> offer = &game.make<AddPopUpHandler>();
    auto tap = [&](QPoint position) {
        runFrames(6);
        QTest::mouseClick(&window, Qt::LeftButton, {}, position);
        runFrames(3);
    };
    const QPoint onTheTitle(135, 145), belowThePanel(135, 460);
    tap(onTheTitle);
    EXPECT_TRUE(offer && !offer->leaving);
    tap(belowThePanel);
    EXPECT_FALSE(offer);
}
