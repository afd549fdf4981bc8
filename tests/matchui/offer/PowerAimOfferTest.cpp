#include "matchui/offer/PowerAimOffer.h"

#include "FakeAds.h"
#include "StandIn.h"
#include "match/aim/AimPrefs.h"
#include "shared/services/Backend.h"
#include "shared/session/UserPrefs.h"

#include <gtest/gtest.h>

namespace {

struct Network : Object, InternetCheck {
    Network() { standIn<InternetCheck>(*this); }
    bool IsConnected() const override { return true; }
};

struct PowerAimOfferTest : testing::Test {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    FakeAds& videos = game.make<FakeAds>();
    Object& asker = game.make<Object>();
    int begun = 0;

    PowerAimOfferTest() {
        game.make<Network>();
        userPrefs().GameType = GameTypeEnum::COMPUTER;
        Prefs::IsPowerUp_Active = true;
        userPrefs().PlayerStats().soloStats.total_PowerAim = -2;
    }
    void propose() {
        PowerAimOffer::propose({&asker, [this] { ++begun; }});
        wait(0.5);
    }
    void wait(double seconds) {
        for (; seconds > 0; seconds -= 0.1) game.tick(0.1, 0);
    }
    TimerPopup* popup() {
        return game.screens().empty() ? nullptr : dynamic_cast<TimerPopup*>(game.screens()[0]);
    }
};

TEST_F(PowerAimOfferTest, TheVideosEndBeginsTheMatchOnce) {
    for (bool earned : {true, false}) {
        begun = 0;
        propose();
        ASSERT_TRUE(popup() && popup()->saveBtn.press());
        game.hold(&asker); // the video covers the game
        wait(30);
        EXPECT_EQ(begun, 0);
        videos.running(earned);
        game.release(&asker);
        wait(20);
        EXPECT_EQ(begun, 1);
        EXPECT_EQ(popup(), nullptr);
        EXPECT_EQ(userPrefs().Total_PowerAim, 1);
        EXPECT_EQ(userPrefs().PlayerStats().soloStats.total_PowerAim, 1);
    }
}

TEST_F(PowerAimOfferTest, AVideoThatNeverOpensHoldsNobodyUp) {
    propose();
    wait(5); // takes itself
    EXPECT_EQ(begun, 0);
    wait(5.2);
    EXPECT_EQ(begun, 1);
    asker.destroy();
    videos.running(true); // it came after all
    wait(1);
    EXPECT_EQ(begun, 1);
    EXPECT_EQ(userPrefs().Total_PowerAim, 1);
}

TEST_F(PowerAimOfferTest, TurnedDownTheMatchBegins) {
    propose();
    game.back();
    wait(10);
    EXPECT_EQ(begun, 1);
    EXPECT_EQ(userPrefs().Total_PowerAim, 0);
}

TEST_F(PowerAimOfferTest, AsksOnlyWhereItIsWorthwhile) {
    userPrefs().GameType = GameTypeEnum::LOCAL;
    propose();
    userPrefs().GameType = GameTypeEnum::COMPUTER;
    userPrefs().PlayerStats().soloStats.total_PowerAim = 3;
    propose();
    EXPECT_EQ(videos.asked.size(), 0);
    userPrefs().PlayerStats().soloStats.total_PowerAim = 0;
    videos.loaded = false;
    propose();
    EXPECT_EQ(videos.asked.size(), 1) << "for the next time";
    EXPECT_EQ(begun, 3);
    EXPECT_EQ(popup(), nullptr);
}

} // namespace
