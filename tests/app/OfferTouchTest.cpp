#include "FakeAds.h"
#include "Game.h"
#include "app/GameWindow.h"
#include "platform/Scenes.h"
#include "rewards/offers/AddPopUpHandler.h"
#include "rewards/spins/DailySpinManager.h"

#include <QCoreApplication>
#include <QtTest/QTest>

#include <gtest/gtest.h>

// An offer that nobody asked for goes with one tap beside it, and a slip on its panel does nothing.
TEST(OfferTouch, ATapBesideItClosesIt) {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    GameWindow window{game};
    installGame(game);
    game.make<FakeAds>();
    game.scenes().add("Empty", [](Object&) {});
    startGame(game, "Empty");
    window.resize(270, 480);
    window.show();
    dailySpins().dailyBonusStatus = {.gameLaunchRewardAmount = 1000, .isGameLaunchRewardActive = 1};
    Ref<AddPopUpHandler> offer = &game.make<AddPopUpHandler>();
    auto tap = [&](int y) {
        for (int i = 0; i < 9; ++i) {
            if (i == 6) QTest::mouseClick(&window, Qt::LeftButton, {}, {135, y});
            game.tick(0.1, 0);
            window.refresh();
            QCoreApplication::processEvents();
        }
    };
    tap(145); // its title
    EXPECT_TRUE(offer && !offer->leaving);
    tap(460);
    EXPECT_FALSE(offer);
}
