#include "progression/hotwheel/HotWheelUIManager.h"

#include "backend/internet/NoInternetUI.h"
#include "home/HomeWorld.h"
#include "progression/hotwheel/HotWheelPopups.h"
#include "progression/hotwheel/HotWheelTutorial.h"
#include "records/MultiplayerStats_Node.h"
#include "server/rewards/HotWheelLobbies.h"
#include "shared/Formatter.h"

#include <cmath>

using enum ColorCodeEnum;

namespace {

using Phase = HotWheelCycle::Phase;

/// Fixture with a complete app and the wheel's screen.
struct HotWheelUIManagerTest : HomeWorld {
    void openWheel() {
        sceneManager().GoToHotWheel();
        wait(1);
    }
    HotWheelUIManager& wheel() { return openScreen<HotWheelUIManager>(); }
    void waitForPhase(Phase phase) {
        for (int frames = 0; wheel().localBidStatus != phase && frames < 2000; ++frames) frame();
        ASSERT_EQ(wheel().localBidStatus, phase);
    }
    void betOnFirstColor() { press(wheel().colorCards[0].joinBtn, 1); }
    /// Returns the colour that wins in this lobby, which is one round of the wheel.
    ColorCodeEnum winningColor(const std::string& lobby) {
        auto color = NONE;
        server->change(
            [&](Change& change) { color = HotWheelLobbies::colorOf(change, std::atoll(lobby.c_str())); });
        return color;
    }
    static bool isOfflineScreenOpen() {
        auto* offline = findScreen<NoInternetUI>();
        return offline && offline->shown();
    }
    /// The coins in the player's account, as the screen formats them.
    static std::string coinsInAccount() { return Formatter::AbbreviateNumber(onlineStats().totalCoins); }
};

TEST_F(HotWheelUIManagerTest, CoinsChangeOnlyAfterTheWheelShowsTheResult) {
    openWheel();
    waitForPhase(Phase::Bets);
    auto color = winningColor(hotWheel().cycle().lobbyId());
    auto& winningCard = wheel().colorCards[size_t(color) - 1]; // the colours count from 1
    auto& otherCard = wheel().colorCards[size_t(color) % 3];
    press(wheel().BetCards[1].betBtn, 0.5); // each bet is 5,000 coins from now on
    winningCard.joinBtn.press();
    EXPECT_FALSE(winningCard.joinBtn.press()) << "disabled until the first bet is confirmed";
    wait(1);
    press(otherCard.joinBtn, 1); // is rejected, because a player can bet on one colour only
    press(winningCard.joinBtn, 1);
    EXPECT_EQ(winningCard.value.text(), "10K") << "two bets of 5,000 coins";
    EXPECT_EQ(wheel().coins.text(), coinsInAccount());

    waitForPhase(Phase::Draw);
    auto coinsBefore = wheel().coins.text();
    waitForPhase(Phase::Callout);
    wait(0.1);
    EXPECT_NE(coinsInAccount(), coinsBefore) << "the account already has the prize";
    EXPECT_EQ(wheel().coins.text(), coinsBefore);
    EXPECT_TRUE(wheel().callout.isWinner);
    EXPECT_EQ(wheel().callout.amount.text(), color == GOLDEN ? "+40,000" : "+20,000")
        << "golden pays four times the bet, the others twice";

    waitForPhase(Phase::Bets);
    wait(1);
    EXPECT_EQ(wheel().coins.text(), coinsInAccount());
    EXPECT_EQ(winningCard.value.text(), "0");
}

TEST_F(HotWheelUIManagerTest, ResultWaitsWhileAPopupCoversTheWheel) {
    openWheel();
    waitForPhase(Phase::Bets);
    betOnFirstColor();
    waitForPhase(Phase::Draw);
    press(wheel().trendBtn, 1); // opens the popup
    waitForPhase(Phase::Callout);
    wait(20);
    EXPECT_EQ(wheel().localBidStatus, Phase::Callout);
    EXPECT_FALSE(wheel().callout.shown()) << "the player couldn't see it";

    back(); // closes the popup
    EXPECT_TRUE(wheel().callout.shown());
    waitForPhase(Phase::Bets);
    EXPECT_FALSE(wheel().callout.shown());
}

TEST_F(HotWheelUIManagerTest, TutorialCanBeSkippedAtAnyTime) {
    openWheel();
    for (double seconds : {0.3, 4., 12., 16., 20., 60.}) {
        press(wheel().infoBtn, 1);
        press(openScreen<HotWheelInfoPopup>().tutorialBtn, 1);
        ASSERT_TRUE(findScreen<HotWheelTutorial>());
        wait(seconds);
        press(openScreen<HotWheelTutorial>().skipBtn, 1);
        EXPECT_FALSE(findScreen<HotWheelTutorial>()) << "after " << seconds << " s";
    }
    press(wheel().trendBtn, 1);
    back();
    EXPECT_FALSE(findScreen<HotWheelTrendPopup>());
    EXPECT_EQ(scene(), SceneManager::HotWheel) << "the back key closes only the popup";
}

TEST_F(HotWheelUIManagerTest, HomeShowsTheResultIfThePlayerLeavesEarly) {
    for (auto phase : {Phase::Draw, Phase::Land, Phase::Callout, Phase::Coins}) {
        SCOPED_TRACE(int(phase));
        openWheel();
        waitForPhase(Phase::Bets);
        betOnFirstColor();
        waitForPhase(phase);
        wait(0.1);
        press(wheel().backBtn, 1);
        ASSERT_EQ(scene(), SceneManager::maineMenuSceneName2);
        wait(25);
        bool hasSeenResult = phase >= Phase::Callout;
        EXPECT_EQ(findScreen<PopupUi>() != nullptr, !hasSeenResult) << "the popup with the result";
        if (findScreen<PopupUi>()) press(findScreen<PopupUi>()->YesBtn);
        wait(1);
        EXPECT_TRUE(serverValue("event/E/" + game.uid() + "/W").is_null())
            << "the bet is deleted, so the result isn't shown again";
    }
}

/// Plays for an hour, with bets, back keys, lost connections and pauses at random moments.
TEST_F(HotWheelUIManagerTest, RandomActionsNeverChangeOrRepeatAResult) {
    Random random(17);
    std::set<std::string> lobbiesWithBet;
    std::map<std::string, int> callouts; // by lobby: how often the player's result was shown
    int landings = 0, exits = 0;
    constexpr int NoWinner = -1;
    int winnerCard = NoWinner;
    auto phase = Phase::Wait;
    openWheel();
    for (int frames = 0; frames < 3600 / Frame; ++frames) {
        frame();
        if (scene() != SceneManager::HotWheel) {
            // The player has left. Home may show the result of their bet, and then they return.
            ++exits;
            wait(12);
            while (findScreen<PopupUi>()) {
                wait(1); // the popup may have just opened
                press(findScreen<PopupUi>()->YesBtn);
            }
            openWheel();
            winnerCard = NoWinner;
            phase = Phase::Wait;
        }

        auto& lobby = hotWheel().cycle().lobbyId();
        auto cardBefore = std::exchange(winnerCard, wheel().winnerCardIndex.get());
        if (cardBefore < 0 && winnerCard >= 0) {
            ++landings;
            ASSERT_EQ(int(wheel().wheel.color()), winnerCard + 1);
            ASSERT_EQ(int(winningColor(lobby)), winnerCard + 1);
        }
        auto phaseBefore = std::exchange(phase, wheel().localBidStatus.get());
        if (phase == Phase::Callout && phaseBefore != phase) ++callouts[lobby];

        double dice = random.uniform();
        if (dice < 0.004 && wheel().colorCards[0].joinBtn.canTouch()) {
            wheel().colorCards[size_t(random.range(0, 3))].joinBtn.press();
        } else if (dice < 0.006 && !isOfflineScreenOpen()) {
            app().back();
        } else if (dice < 0.008) {
            game.connector().isOffline = !game.connector().isOffline;
        } else if (dice < 0.009) {
            app().pause(true);
            utc += random.range(0, 90'000);
            app().pause(false);
        }
        if (auto* bet = hotWheel().cycle().ownBid()) lobbiesWithBet.insert(bet->LobbyId);
    }
    // With fewer exits or results, the random actions have tested too little.
    EXPECT_GT(exits, 5);
    EXPECT_GT(landings, 15);
    EXPECT_GT(callouts.size(), 5u);
    for (auto& [lobby, times] : callouts) {
        EXPECT_EQ(times, 1) << "the result of lobby " << lobby << " was repeated";
        EXPECT_TRUE(lobbiesWithBet.contains(lobby)) << "a result without a bet in lobby " << lobby;
    }
}

} // namespace
