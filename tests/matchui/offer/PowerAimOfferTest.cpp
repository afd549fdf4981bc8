#include "matchui/offer/PowerAimOffer.h"

#include "FakeAds.h"
#include "FakeAnalytics.h"
#include "FakeConnection.h"
#include "ReplaceService.h"
#include "drive/MatchByHand.h"
#include "match/aim/AimPrefs.h"
#include "match/aim/PowerAimStock.h"
#include "records/ChallengeStats_Node.h"
#include "records/SoloStats_Node.h"
#include "server/numbers/ServerData.h"
#include "shared/services/Backend.h"
#include "shared/session/PlayerStats.h"

#include <gmock/gmock.h>

namespace {

/// Fixture with a player who has no power aims. Before a match against the computer begins, a popup offers
/// one for watching a video.
struct PowerAimOfferTest : testing::Test {
    App game{{.assets = "assets"}};
    App::Enter in{game};
    static constexpr int NoPowerAims = -2;          ///< negative numbers also mean that there are none
    static constexpr bool IsWatchedToTheEnd = true; ///< only then, a video earns a power aim
    FakeAds& videos = game.make<FakeAds>();
    Object& screen = game.make<Object>(); ///< the screen from which the player starts the match
    int startedMatches = 0;

    PowerAimOfferTest() {
        game.make<FakeConnection>();
        matchByHand().GameType = GameTypeEnum::COMPUTER;
        Prefs::IsPowerUp_Active = true;
        Prefs::PowerUPOn = true;
        soloStats().total_PowerAim = NoPowerAims;
    }
    /// Starts a match. If there is an offer, its popup opens first.
    void startMatch() {
        PowerAimOffer::propose(chosenMatch(), {&screen, [this] { ++startedMatches; }});
        wait(0.5);
    }
    void wait(double seconds) {
        for (; seconds > 0; seconds -= 0.1) game.tick(0.1, 0);
    }
    TimerPopup* popup() {
        return game.screens().empty() ? nullptr : dynamic_cast<TimerPopup*>(game.screens()[0]);
    }
};

TEST_F(PowerAimOfferTest, MatchStartsOnceAfterTheVideo) {
    for (bool isWatchedToTheEnd : {true, false}) { // an aborted video adds nothing
        startedMatches = 0;
        startMatch();
        ASSERT_TRUE(popup() && popup()->saveBtn.press());
        game.pauseTime(&screen); // pauses the game, as a video does
        wait(30);
        EXPECT_EQ(startedMatches, 0);
        videos.endVideo(isWatchedToTheEnd);
        game.resumeTime(&screen);
        wait(20);
        EXPECT_EQ(startedMatches, 1);
        EXPECT_EQ(popup(), nullptr);
        EXPECT_EQ(wonPowerAims().Total_PowerAim, 1) << "from the first video";
        EXPECT_EQ(soloStats().total_PowerAim, 1);
    }
}

TEST_F(PowerAimOfferTest, VideoThatNeverOpensDoesNotBlockTheMatch) {
    startMatch();
    wait(5); // then the offer accepts itself
    EXPECT_EQ(startedMatches, 0);
    wait(5.2);
    EXPECT_EQ(startedMatches, 1) << "without a video after five seconds";
    screen.destroy();
    videos.endVideo(IsWatchedToTheEnd); // the video has opened late, and ends
    wait(1);
    EXPECT_EQ(startedMatches, 1);
    EXPECT_EQ(wonPowerAims().Total_PowerAim, 1);
}

TEST_F(PowerAimOfferTest, MatchStartsIfTheOfferIsDeclined) {
    startMatch();
    game.back();
    wait(10);
    EXPECT_EQ(startedMatches, 1);
    EXPECT_EQ(wonPowerAims().Total_PowerAim, 0);
}

// Players get the offer only if they have fewer power aims than a configured number. By default, it is so low
// that nobody gets the offer, although power aims themselves are enabled.
TEST_F(PowerAimOfferTest, DefaultConfigurationDisablesOnlyTheOffer) {
    auto configuration = ServerData::read("server/data").configuration;
    auto value = [&](const char* key) { return *configuration.find(key); };
    EXPECT_EQ(value("powerUp_active"), "true");
    EXPECT_EQ(value("powerUpOn"), "true");
    Prefs::PowerUp_Striker_Collect = std::stoi(value("powerUp_max_collect"));
    for (int stock : {-1, 0}) {
        soloStats().total_PowerAim = stock;
        startMatch();
    }
    EXPECT_EQ(startedMatches, 2);
    EXPECT_EQ(popup(), nullptr);
}

TEST_F(PowerAimOfferTest, OfferAppearsOnlyIfUseful) {
    // Matches between friends have no power aims.
    matchByHand().GameType = GameTypeEnum::LOCAL;
    startMatch();

    // The player still has power aims.
    matchByHand().GameType = GameTypeEnum::COMPUTER;
    soloStats().total_PowerAim = 3;
    startMatch();
    EXPECT_EQ(videos.pendingLoads.size(), 0);

    // There is no video.
    soloStats().total_PowerAim = 0;
    videos.loaded = false;
    startMatch();
    EXPECT_EQ(videos.pendingLoads.size(), 1) << "loads a video for the next match";
    EXPECT_EQ(startedMatches, 3);
    EXPECT_EQ(popup(), nullptr);
}

TEST_F(PowerAimOfferTest, LevelsHaveTheOfferOnlyAfterTheFirstWin) {
    auto& events = game.make<FakeAnalytics>().events;
    matchByHand().GameType = GameTypeEnum::CHALLENGE;
    startMatch();
    EXPECT_EQ(startedMatches, 1);
    EXPECT_EQ(popup(), nullptr);

    campaignStats().level = 1; // the player has won the first level
    startMatch();
    ASSERT_TRUE(popup() && popup()->saveBtn.press());
    wait(6);
    EXPECT_EQ(startedMatches, 2);
    matchByHand().GameType = GameTypeEnum::COMPUTER; // the player plays another match when the video ends
    videos.endVideo(IsWatchedToTheEnd);
    wait(1);
    EXPECT_EQ(startedMatches, 2);
    EXPECT_EQ(soloStats().total_PowerAim, 1);
    EXPECT_THAT(events,
                testing::ElementsAre("rewarded_available powerUp(popup)", "rewarded_opt_in powerUp(popup)",
                                     "WATCH_VIDEO_PA place=game", "rewarded_completed powerUp(popup)",
                                     "earned 1 powerAim LEVEL_GAMEPLAY ads"));
}

TEST_F(PowerAimOfferTest, MissingVideoIsLoadedAgainBeforeALevel) {
    matchByHand().GameType = GameTypeEnum::CHALLENGE;
    campaignStats().level = 1;
    startMatch();
    videos.loaded = false; // the video has expired since the popup opened
    ASSERT_TRUE(popup() && popup()->saveBtn.press());
    videos.endVideo(!IsWatchedToTheEnd);
    wait(0.5);
    EXPECT_EQ(startedMatches, 1);
    EXPECT_EQ(videos.pendingLoads.size(), 1) << "for the next level";
}

} // namespace
