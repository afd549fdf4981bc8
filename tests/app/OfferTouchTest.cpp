#include "FakeAds.h"
#include "app/EmptyWindow.h"
#include "rewards/offers/AddPopUpHandler.h"
#include "rewards/spins/DailySpinManager.h"

#include <QtTest/QTest>

using OfferTouch = EmptyWindow;

// An offer that opens by itself must close after one tap beside its panel. A tap on the panel must do
// nothing.
TEST_F(OfferTouch, ATapBesideItClosesIt) {
    game.make<FakeAds>();
    dailySpins().dailyBonusStatus = {.gameLaunchRewardAmount = 1000, .isGameLaunchRewardActive = 1};
    Ref<AddPopUpHandler> offer = &game.make<AddPopUpHandler>();
    auto tap = [&](int y) {
        frames(6);
        QTest::mouseClick(&window, Qt::LeftButton, {}, {135, y});
        frames(3);
    };
    tap(145); // the title of the offer
    EXPECT_TRUE(offer && !offer->leaving);
    tap(460);
    EXPECT_FALSE(offer);
}
