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
#include "shell/waiting/ProgressBar.h"
#include "time/Spans.h"

namespace {

using Span::Hour;

/// Fixture for the gold room, a place to play online. It is open from 15:30 to 17:30, and its fee is 100,000
/// coins.
struct GoldRoomTest : HomeWorld {
    static constexpr int Fee = 100'000;
    static constexpr double Noon = 12, Open = 16, Tomorrow = 24; ///< in hours

    const int64_t midnight = utc - utc % (24 * Hour);

    void setTime(double hour) { utc = midnight + int64_t(hour * Hour); }
    /// New players see no popups on the home screen.
    static void suppressHomePopups() { hub().isfirstSessionDone = false; }
    /// Opens the home screen, and returns the card of the gold room. Null if the card is hidden.
    HomeEntry* openHomeWithCard() { return openHome().modeEntry(HomeMode::Gold); }
};

TEST_F(GoldRoomTest, TwoPlayersWithEnoughCoinsAreMatched) {
    constexpr int Rest = 50'000;
    auto& other = guest();
    for (auto* player : {&game, &other}) setCoinsOnServer(player->uid(), Fee + Rest);
    wait(1);
    setTime(Open);
    for (auto* player : {&game, &other}) {
        Game::In in(*player);
        suppressHomePopups();
        unlockHome();
        matchByHand().GameMode = GameModeEnum::FREESTYLE; // left over from an earlier match
        auto* card = openHomeWithCard();
        ASSERT_TRUE(card);
        EXPECT_EQ(card->bet.text() + " for " + card->prize.text(), "100K for 180K")
            << "two players pay the fee, and the game keeps a tenth";
        EXPECT_TRUE(card->live.shown() && card->glint && !card->locked);

        press(*card, 0.9);
        EXPECT_FALSE(openScreen<GoldModePopup>().PlayBtn.press())
            << "a tap right after the popup has opened was meant for the home screen";
        wait(0.2);
        press(openScreen<GoldModePopup>().PlayBtn);
        EXPECT_EQ(scene(), OnlineMatch);
    }

    wait(20);
    for (auto* player : {&game, &other}) {
        Game::In in(*player);
        ASSERT_TRUE(find<GameManager>());
        EXPECT_EQ(chosenMatch().GameType, GameTypeEnum::GOLD);
        EXPECT_EQ(chosenMatch().GameMode, GameModeEnum::BW);
        EXPECT_TRUE(Prefs::IsGold) << "the device has stored that this match is in the gold room";
        EXPECT_EQ(coinsOnServer(player->uid()), Rest) << "the fee is paid";
    }
}

TEST_F(GoldRoomTest, ClosedRoomAndMissingCoinsAreExplained) {
    suppressHomePopups();
    setTime(Noon);
    auto* card = openHomeWithCard();
    EXPECT_FALSE(card->live.shown());
    EXPECT_EQ(card->note.text(), "Opens in 03:30:00") << "at 15:30";
    EXPECT_TRUE(card->locked) << "locked, because there are too few coins";
    press(*card);
    EXPECT_EQ(messageKey(), "goldNotReadyWarning");
    EXPECT_EQ(openScreen<PopupUi>().slots.size(), 1u) << "the popup lists the opening hours";
    press(openScreen<PopupUi>().YesBtn); // closes the popup, because some devices have no back key
    EXPECT_FALSE(findScreen<PopupUi>());

    setTime(Open);
    wait(1);
    EXPECT_TRUE(card->live.shown());
    press(*card);
    EXPECT_EQ(openScreen<Toast>().text.term(), "Not_enough_coins_FirebaseHelper");
    auto& popup = openScreen<GoldModePopup>();
    EXPECT_EQ(popup.lockText.text(), "25K / 100K") << "the player's coins, and the fee";
    press(popup.PlayBtn);
    EXPECT_FALSE(findScreen<GoldModePopup>());
    EXPECT_EQ(scene(), SceneManager::maineMenuSceneName2);
}

// The opening hours depend on the server's time, which isn't known after a start without a connection.
TEST_F(GoldRoomTest, NobodyWaitsWithoutAConnection) {
    auto& phone = guest(StoresData);
    {
        Game::In other(phone);
        unlockHome();
        wait(1);
    }
    setTime(Open);
    restart(phone);
    phone.connector().isOffline = true;
    Game::In other(phone);
    suppressHomePopups();
    accountSession().resumeSignIn();
    auto* card = openHomeWithCard();
    ASSERT_TRUE(card);
    press(*card);
    EXPECT_EQ(openScreen<Toast>().text.term(), "check_your_internet_and_try_again");
    EXPECT_FALSE(find<ProgressBar>()->IsActive());
}

TEST_F(GoldRoomTest, PopupAppearsOnceADay) {
    auto opensPopup = [this](double hour) {
        setTime(hour);
        app().scenes().load("Elsewhere");
        wait(20);
        markDailyPopupsSeen(); // the other popups would come first
        openHome(3);
        return findScreen<GoldModePopup>() != nullptr;
    };
    hub().isfirstSessionDone = true; // otherwise, the player would count as new, and see no popups
    EXPECT_FALSE(opensPopup(Noon)) << "the room is closed";
    ASSERT_TRUE(opensPopup(Open));
    EXPECT_EQ(openScreen<GoldModePopup>().lockText.text(), "25K / 100K") << "too few coins for the fee";
    back();
    EXPECT_FALSE(opensPopup(Open + 1)) << "the popup has already appeared today";

    setCoinsOnServer(game.uid(), Fee);
    wait(1);
    ASSERT_TRUE(opensPopup(Tomorrow + Open));
    press(openScreen<GoldModePopup>().PlayBtn);
    EXPECT_EQ(scene(), OnlineMatch);
}

// Until the player's account is loaded, the app doesn't know whether they have reached the room's level.
TEST_F(GoldRoomTest, CardShowsTheLevelUntilTheAccountIsLoaded) {
    suppressHomePopups();
    setTime(Open);
    auto* card = openHomeWithCard();
    EXPECT_EQ(card->note.text(), "Closes in 01:30:00") << "at 17:30";
    Prefs::StatsLoadedFor = ""; // the account isn't loaded
    wait(1);
    EXPECT_EQ(card->note.text(), "From level 3");
    press(*card);
    EXPECT_EQ(messageKey(), "goldLevelWarning");
}

TEST_F(GoldRoomTest, CardIsHiddenIfTheRoomNeverOpens) {
    suppressHomePopups();
    const struct {
        const char *why, *config;
    } cases[] = {
        {"switched off",
         R"({"goldBetId":12,"goldModeActive":false,"goldStartNew":"15:30:00","goldEndNew":"17:30:00"})"},
        {"unknown bet",
         R"({"goldBetId":99,"goldModeActive":true,"goldStartNew":"15:30:00","goldEndNew":"17:30:00"})"},
        {"a second opening time without a closing time",
         R"({"goldBetId":12,"goldModeActive":true,)"
         R"("goldStartNew":"15:30:00,20:00:00","goldEndNew":"17:30:00"})"},
        {"not a record", "damaged"},
    };
    for (auto& [why, config] : cases) {
        Prefs::GoldModePrefs = config;
        EXPECT_FALSE(openHomeWithCard()) << why;
    }
}

} // namespace
