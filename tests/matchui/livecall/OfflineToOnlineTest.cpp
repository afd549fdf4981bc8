#include "FakeConnection.h"
#include "drive/Driver.h"
#include "drive/MatchByHand.h"
#include "match/PlayedMatch.h"
#include "matchui/livecall/LiveCallPrefs.h"
#include "records/PlayerStatus.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/HomePrefs.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerStats.h"
#include "time/Dates.h"

#include <gtest/gtest.h>

namespace {

/// Sets how many matches the player has played against the computer, none of them today.
void setOfflineMatches(int matches) {
    soloStats().playedCount = matches;
    Prefs::LastSavedSoloDate = "";
}
void setLastInvitation(int hoursAgo) {
    Prefs::LastNotificationShownTime =
        Dates::DateTimeText(Dates::getLocalTime() - std::chrono::hours(hoursAgo));
}
void inviteAfterTheFirstShot() { Prefs::OfflineToOnline = R"({"minShot":1,"maxShot":1,"time":5})"; }

/// Fixture with an offline match. Online matches are available, so a card can invite the player to one.
struct OfflineMatch : PlayedMatch {
    Driver driver{game};
    FakeConnection& connection = game.make<FakeConnection>();

    /// The match begins after `prepare`.
    explicit OfflineMatch(const std::function<void()>& prepare = {}) {
        for (auto* name : {"Game_Multiplayer", "Game_Multiplayer2"}) game.scenes().add(name, [](Object&) {});
        setOfflineMatches(0);
        onlineStats().totalPlayed = 0;
        onlineStats().totalCoins = 25'000;
        if (prepare) prepare();
        game.scenes().load("Game_Local");
        step(0.2);
        useOpenMatch();
    }
    bool isInvited() { return driver.run("get OfflineToOnlineNotification")["ok"] == true; }
    bool press(const std::string& button) { return driver.run("press " + button)["ok"] == true; }
    /// Plays until the card appears. Returns how many shots the current player has taken by then, or 0 if no
    /// card appears.
    int shotsUntilInvitation() {
        Hand hand(match(), [this] { step(); });
        for (int shot = 0; shot < 20; ++shot) {
            auto& player = shooter();
            hand.shoot({.pull = 0.3f});
            if (isInvited()) return player.totalShotsFired[size_t(player.playerIndex)];
            waitForEndOfShot();
            step();
        }
        return 0;
    }
};

// The card invites players who have never played online, or at least twice as often offline. It appears at
// most once a day, and not after two matches against the computer on this day. The player must be able to
// play online now.
TEST(OfflineToOnlineTest, LiveMatchIsOfferedOnceADayToOfflinePlayers) {
    struct {
        const char* what;
        std::function<void()> prepare;
        bool isInvited;
    } cases[] = {
        {"no online match yet", {}, true},
        {"invited an hour ago", [] { setLastInvitation(1); }, false},
        {"invited yesterday", [] { setLastInvitation(25); }, true},
        {"invited by a wrong clock", [] { Prefs::LastNotificationShownTime = "2099-01-01 12:00:00"; }, true},
        {"an unreadable time", [] { Prefs::LastNotificationShownTime = "soon"; }, true},
        {"twice as many offline matches as online ones",
         [] {
             setOfflineMatches(6);
             onlineStats().totalPlayed = 3;
         },
         true},
        {"fewer offline matches",
         [] {
             setOfflineMatches(5);
             onlineStats().totalPlayed = 3;
         },
         false},
        {"unknown number of online matches", [] { onlineStats().totalPlayed = -1; }, false},
        {"two matches against the computer today",
         [] {
             setOfflineMatches(2);
             Prefs::LastSavedSoloDate = Dates::getCurrentDateTime();
             Prefs::TodaySoloCountAtDayStart = 1;
         },
         false},
        {"no possible shot, because the first is after the last",
         [] { Prefs::OfflineToOnline = R"({"MINSHOT":5,"maxShot":4})"; }, false},
        {"broken settings, so the defaults are used", [] { Prefs::OfflineToOnline = "{"; }, true},
        {"no connection", [] { static_cast<FakeConnection*>(find<InternetCheck>())->isUp = false; }, false},
        {"online matches are switched off", [] { Prefs::IsMultiplayerActive = false; }, false},
        {"a version that must be updated", [] { Prefs::MinVersion = R"({"U":1,"V":9999})"; }, false},
        {"less than three times the lowest fee, 100", [] { onlineStats().totalCoins = 299; }, false},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.what);
        OfflineMatch match(c.prepare);
        int shots = match.shotsUntilInvitation();
        EXPECT_EQ(shots != 0, c.isInvited);
        if (c.isInvited) {
            EXPECT_TRUE(shots >= 3 && shots < 10) << shots << ", but the default settings say 3 to 9";
        }
    }
}

TEST(OfflineToOnlineTest, OfferClosesByItselfOrByItsButton) {
    for (bool isDeclined : {false, true}) {
        SCOPED_TRACE(isDeclined);
        OfflineMatch match(inviteAfterTheFirstShot); // the card closes by itself after five seconds
        ASSERT_EQ(match.shotsUntilInvitation(), 1);
        match.step(4.5);
        if (isDeclined) {
            EXPECT_TRUE(match.press("LaterBtn"));
        }
        match.step(0.8);
        EXPECT_FALSE(match.press("PlayBtn"));
        EXPECT_TRUE(match.isInvited()) << "the card is still sliding out";
        match.step(isDeclined ? 0.3 : 0.8);
        EXPECT_FALSE(match.isInvited());
    }
}

TEST(OfflineToOnlineTest, AcceptingOfflineKeepsTheCurrentMatch) {
    OfflineMatch match(inviteAfterTheFirstShot);
    ASSERT_EQ(match.shotsUntilInvitation(), 1);
    match.connection.isUp = false;
    ASSERT_TRUE(match.press("PlayBtn"));
    match.step(1.1);
    EXPECT_EQ(match.game.scenes().active(), "Game_Local");
    EXPECT_FALSE(match.isInvited());
}

// The card offers the most expensive city that costs at most a third of the player's coins. If the player has
// left an online match that still runs, they return to it.
TEST(OfflineToOnlineTest, FeeIsAtMostAThirdOfTheCoins) {
    constexpr int Usa = 3, London = 4, BetOfRunningMatch = 9; // ids of bets
    const std::string noMatch,
        unreadable = "{",
        runningMatch = recordText(
            PlayerStatus{.seatCount = 4, .matchId = "m1", .ownSeat = "k", .betId = BetOfRunningMatch});
    struct {
        long long coins;
        std::string storedMatch; ///< the online match that the player has left, but that may still run
        int bet;
        const char* fee;
        const char* scene = "Game_Multiplayer";
    } cases[] = {
        {2999, noMatch, Usa, "Entry fee: 500"},
        {3000, noMatch, London, "Entry fee: 1K"},
        {299, runningMatch, BetOfRunningMatch, "", "Game_Multiplayer2"}, // was paid already
        {3000, unreadable, London, "Entry fee: 1K"},                     // as without a match
    };
    for (auto& c : cases) {
        SCOPED_TRACE(std::to_string(c.coins) + c.storedMatch);
        OfflineMatch match([&] {
            inviteAfterTheFirstShot();
            // The ids of the bets ("i") with their fees ("a"). Bet 5 belongs to no city.
            Prefs::Bets =
                R"([{"i":1,"a":100},{"i":2,"a":200},{"i":4,"a":1000},{"i":3,"a":500},{"i":5,"a":600}])";
            Prefs::BetsCityActive = R"({"1":"India","2":"France","3":"USA","4":"London"})";
            Prefs::Selected_BetID = 0;
            onlineStats().totalCoins = c.coins;
            localStorage().setPsNodeData(c.storedMatch);
        });
        ASSERT_EQ(match.shotsUntilInvitation(), 1);
        auto fee = match.driver.run("get fee");
        EXPECT_EQ(fee["shown"] == true ? fee["text"] : "", c.fee);
        ASSERT_TRUE(match.press("PlayBtn"));
        match.step(1.1);
        EXPECT_EQ(match.game.scenes().active(), c.scene);
        EXPECT_EQ(Prefs::Selected_BetID, c.bet);
        EXPECT_EQ(chosenMatch().isMatchStartFromOfflineToOnlineNotify, c.bet != BetOfRunningMatch);
        EXPECT_FALSE(match.isInvited());
    }
}

} // namespace
