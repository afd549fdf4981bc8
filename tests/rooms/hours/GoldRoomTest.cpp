#include "home/HomeWorld.h"

#include "backend/hub/HubPrefs.h"
#include "drive/MatchByHand.h"
#include "match/GameManager.h"
#include "matchui/chooser/ChooseModePopUp.h"
#include "rooms/hours/GoldModePopup.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/session/LocalStorage.h"
#include "shell/toasts/ToastManager.h"
#include "time/Spans.h"

namespace {

using Span::Hour;
constexpr auto Online = SceneManager::onlineMatchSceneName1;

/// Fixture for the gold room, a place to play online. It is open from 15:30 to 17:30, and its fee is 100,000
/// coins.
struct Gold : HomeWorld {
    const int64_t midnight = utc - utc % (24 * Hour);

    void beAt(double hour) { utc = midnight + int64_t(hour * Hour); }
    void own(const std::string& uid, int64_t coins) {
        setServerValue("default/Y/" + uid + "/m/c", coins);
        wait(1);
    }
    HomeEntry* card() { return visit().modeEntry(HomeMode::Gold); }
};

TEST_F(Gold, TwoPlayersWithEnoughCoinsAreMatched) {
    auto& other = guest();
    for (auto* one : {&game, &other}) own(one->uid(), 150'000);
    beAt(16);
    for (auto* one : {&game, &other}) {
        Game::In in(*one);
        hub().isfirstSessionDone = false; // no popups at home
        play(3, 2);
        matchByHand().GameMode = GameModeEnum::FREESTYLE;
        auto* gold = card();
        ASSERT_TRUE(gold);
        EXPECT_EQ(gold->bet.text() + " for " + gold->prize.text(), "100K for 180K");
        EXPECT_TRUE(gold->live.shown() && gold->glint && !gold->locked);
        press(*gold, 0.9);
        EXPECT_FALSE(openScreen<GoldModePopup>().PlayBtn.press()) << "the tap was meant for the home screen";
        wait(0.2);
        press(openScreen<GoldModePopup>().PlayBtn);
        EXPECT_EQ(scene(), Online);
    }
    wait(20);
    for (auto* one : {&game, &other}) {
        Game::In in(*one);
        ASSERT_TRUE(find<GameManager>());
        EXPECT_EQ(chosenMatch().GameType, GameTypeEnum::GOLD);
        EXPECT_EQ(chosenMatch().GameMode, GameModeEnum::BW);
        EXPECT_TRUE(Prefs::IsGold);
        EXPECT_EQ(serverValue("default/Y/" + one->uid() + "/m/c"), 50'000);
    }
}

TEST_F(Gold, ClosedRoomAndMissingCoinsAreExplained) {
    hub().isfirstSessionDone = false;
    beAt(12);
    auto* gold = card();
    EXPECT_FALSE(gold->live.shown());
    EXPECT_EQ(gold->note.text(), "Opens in 03:30:00");
    EXPECT_TRUE(gold->locked) << "locked, because there are too few coins";
    press(*gold);
    EXPECT_EQ(message(), "goldNotReadyWarning");
    EXPECT_EQ(openScreen<PopupUi>().slots.size(), 1u);
    press(openScreen<PopupUi>().YesBtn); // closes the popup, because some devices have no back key
    EXPECT_FALSE(findScreen<PopupUi>());

    beAt(16);
    wait(1);
    EXPECT_TRUE(gold->live.shown());
    press(*gold);
    EXPECT_EQ(openScreen<Toast>().text.term(), "Not_enough_coins_FirebaseHelper");
    auto& popup = openScreen<GoldModePopup>();
    EXPECT_EQ(popup.lockText.text(), "25K / 100K");
    press(popup.PlayBtn);
    EXPECT_FALSE(findScreen<GoldModePopup>());
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);
}

TEST_F(Gold, PopupAppearsOnceADay) {
    auto isInvited = [this](double hour) {
        beAt(hour);
        app().scenes().load("Elsewhere");
        wait(20);
        markDailyPopupsSeen(); // marks the other popups as seen, because they would come first
        visit(3);
        return findScreen<GoldModePopup>() != nullptr;
    };
    hub().isfirstSessionDone = true;
    EXPECT_FALSE(isInvited(12)) << "the room is closed";
    ASSERT_TRUE(isInvited(16));
    EXPECT_EQ(openScreen<GoldModePopup>().lockText.text(), "25K / 100K");
    back();
    EXPECT_FALSE(isInvited(17)) << "the popup has already appeared today";
    own(game.uid(), 100'000);
    ASSERT_TRUE(isInvited(24 + 16));
    press(openScreen<GoldModePopup>().PlayBtn);
    EXPECT_EQ(scene(), Online);
}

TEST_F(Gold, CardShowsTheLevelUntilTheAccountIsLoaded) {
    hub().isfirstSessionDone = false;
    beAt(16);
    auto* gold = card();
    EXPECT_EQ(gold->note.text(), "Closes in 01:30:00");
    Prefs::StatsLoadedFor = "";
    wait(1);
    EXPECT_EQ(gold->note.text(), "From level 3");
    press(*gold);
    EXPECT_EQ(message(), "goldLevelWarning");
}

TEST_F(Gold, CardIsHiddenIfTheRoomNeverOpens) {
    hub().isfirstSessionDone = false;
    for (
        auto* config :
        {R"({"goldBetId":12,"goldModeActive":false,"goldStartNew":"15:30:00","goldEndNew":"17:30:00"})",
         R"({"goldBetId":99,"goldModeActive":true,"goldStartNew":"15:30:00","goldEndNew":"17:30:00"})",
         R"({"goldBetId":12,"goldModeActive":true,"goldStartNew":"15:30:00,20:00:00","goldEndNew":"17:30:00"})",
         "damaged"}) {
        Prefs::GoldModePrefs = config;
        EXPECT_FALSE(card()) << config;
    }
}

} // namespace
