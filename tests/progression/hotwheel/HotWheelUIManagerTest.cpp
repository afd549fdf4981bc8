#include "progression/hotwheel/HotWheelUIManager.h"

#include "backend/internet/NoInternetUI.h"
#include "home/HomeWorld.h"
#include "progression/hotwheel/HotWheelPopups.h"
#include "progression/hotwheel/HotWheelTutorial.h"
#include "records/MultiplayerStats_Node.h"
#include "server/rewards/HotWheelLobbies.h"
#include "shared/Formatter.h"

#include <cmath>

namespace {

using C = ColorCodeEnum;
using Phase = HotWheelCycle::Phase;

/// Fixture with a complete app and the wheel's screen.
struct HotWheelUIManagerTest : HomeWorld {
    HotWheelUIManager& screen() { return openScreen<HotWheelUIManager>(); }
    void enter() {
        sceneManager().GoToHotWheel();
        wait(1);
    }
    void until(Phase phase) {
        for (int frames = 0; screen().localBidStatus != phase && frames < 2000; ++frames) frame();
        ASSERT_EQ(screen().localBidStatus, phase);
    }
    C colorOf(const std::string& lobby) {
        auto color = C::NONE;
        server->change(
            [&](Change& change) { color = HotWheelLobbies::colorOf(change, std::atoll(lobby.c_str())); });
        return color;
    }
    /// Returns whether the offline screen is open.
    static bool isOffline() {
        auto* offline = findScreen<NoInternetUI>();
        return offline && offline->shown();
    }
    std::string owned() { return Formatter::AbbreviateNumber(onlineStats().totalCoins); }
};

TEST_F(HotWheelUIManagerTest, CoinsChangeOnlyAfterTheWheelShowsTheResult) {
    enter();
    until(Phase::Bets);
    auto color = colorOf(hotWheel().cycle().lobbyId());
    auto& card = screen().colorCards[size_t(color) - 1];
    press(screen().BetCards[1].betBtn, 0.5);
    card.joinBtn.press();
    EXPECT_FALSE(card.joinBtn.press()) << "disabled until the first bet is confirmed";
    wait(1);
    press(screen().colorCards[size_t(color) % 3].joinBtn, 1); // another colour, which is rejected
    press(card.joinBtn, 1);
    EXPECT_EQ(card.value.text(), "10K");
    EXPECT_EQ(screen().coins.text(), owned());
    until(Phase::Draw);
    auto had = screen().coins.text();
    until(Phase::Callout);
    wait(0.1);
    EXPECT_NE(owned(), had) << "the account already has the coins";
    EXPECT_EQ(screen().coins.text(), had);
    EXPECT_TRUE(screen().callout.isWinner);
    EXPECT_EQ(screen().callout.amount.text(), color == C::GOLDEN ? "+40,000" : "+20,000");
    until(Phase::Bets);
    wait(1);
    EXPECT_EQ(screen().coins.text(), owned());
    EXPECT_EQ(card.value.text(), "0");
}

TEST_F(HotWheelUIManagerTest, ResultWaitsWhileAPopupCoversTheWheel) {
    enter();
    until(Phase::Bets);
    press(screen().colorCards[0].joinBtn, 1);
    until(Phase::Draw);
    press(screen().trendBtn, 1);
    until(Phase::Callout);
    wait(20);
    EXPECT_EQ(screen().localBidStatus, Phase::Callout);
    EXPECT_FALSE(screen().callout.shown());
    back();
    EXPECT_TRUE(screen().callout.shown());
    until(Phase::Bets);
    EXPECT_FALSE(screen().callout.shown());
}

TEST_F(HotWheelUIManagerTest, TutorialCanBeSkippedAtAnyTime) {
    enter();
    for (double seen : {0.3, 4., 12., 16., 20., 60.}) {
        press(screen().infoBtn, 1);
        press(openScreen<HotWheelInfoPopup>().tutorialBtn, 1);
        ASSERT_TRUE(findScreen<HotWheelTutorial>());
        wait(seen);
        press(openScreen<HotWheelTutorial>().skipBtn, 1);
        EXPECT_FALSE(findScreen<HotWheelTutorial>()) << seen;
    }
    press(screen().trendBtn, 1);
    back();
    EXPECT_FALSE(findScreen<HotWheelTrendPopup>());
    EXPECT_EQ(scene(), SceneManager::HotWheel);
}

TEST_F(HotWheelUIManagerTest, HomeShowsTheResultIfThePlayerLeavesEarly) {
    for (auto phase : {Phase::Draw, Phase::Land, Phase::Callout, Phase::Coins}) {
        SCOPED_TRACE(int(phase));
        enter();
        until(Phase::Bets);
        press(screen().colorCards[0].joinBtn, 1);
        until(phase);
        wait(0.1);
        press(screen().backBtn, 1);
        ASSERT_EQ(scene(), SceneManager::maineMenuSceneName2);
        wait(25);
        EXPECT_EQ(findScreen<PopupUi>() != nullptr, phase < Phase::Callout);
        if (findScreen<PopupUi>()) press(findScreen<PopupUi>()->YesBtn);
        wait(1);
        EXPECT_TRUE(serverValue("event/E/" + game.uid() + "/W").is_null())
            << "the bet is deleted, so the result isn't shown again";
    }
}

/// Plays for an hour, with bets, back keys, lost connections and pauses at random moments.
TEST_F(HotWheelUIManagerTest, RandomActionsNeverChangeOrRepeatAResult) {
    Random random(17);
    std::map<std::string, int> told;
    std::set<std::string> bets;
    int shown = -1, landed = 0, left = 0;
    auto phase = Phase::Wait;
    enter();
    for (int frames = 0; frames < 3600 / Frame; ++frames) {
        frame();
        if (scene() != SceneManager::HotWheel) {
            ++left;
            wait(12);
            while (findScreen<PopupUi>()) {
                wait(1); // the popup may have just opened
                press(findScreen<PopupUi>()->YesBtn);
            }
            enter();
            shown = -1;
            phase = Phase::Wait;
        }
        auto& now = screen();
        auto& lobby = hotWheel().cycle().lobbyId();
        if (std::exchange(shown, now.winnerCardIndex.get()) < 0 && shown >= 0) {
            ++landed;
            ASSERT_EQ(int(now.wheel.color()), shown + 1);
            ASSERT_EQ(int(colorOf(lobby)), shown + 1);
        }
        if (std::exchange(phase, now.localBidStatus.get()) != phase && phase == Phase::Callout) ++told[lobby];

        double dice = random.uniform();
        if (dice < 0.004 && now.colorCards[0].joinBtn.canTouch()) {
            now.colorCards[size_t(random.range(0, 3))].joinBtn.press();
        } else if (dice < 0.006 && !isOffline()) {
            app().back();
        } else if (dice < 0.008) {
            game.connector().isOffline = !game.connector().isOffline;
        } else if (dice < 0.009) {
            app().pause(true);
            utc += random.range(0, 90'000);
            app().pause(false);
        }
        if (auto* own = hotWheel().cycle().ownBid()) bets.insert(own->LobbyId);
    }
    EXPECT_GT(left, 5);
    EXPECT_GT(landed, 15);
    EXPECT_GT(told.size(), 5u);
    for (auto& [lobby, times] : told) {
        EXPECT_EQ(times, 1) << lobby;
        EXPECT_TRUE(bets.contains(lobby)) << lobby;
    }
}

} // namespace
