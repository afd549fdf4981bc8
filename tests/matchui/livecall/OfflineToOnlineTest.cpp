#include "FakeConnection.h"
#include "drive/Driver.h"
#include "drive/MatchByHand.h"
#include "match/PlayedMatch.h"
#include "matchui/livecall/LiveCallPrefs.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/HomePrefs.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerStats.h"
#include "time/Dates.h"

#include <gtest/gtest.h>

namespace {

/// Sets the number of offline matches that the player has played, none of them today.
void playedSolo(int matches) {
    soloStats().playedCount = matches;
    Prefs::LastSavedSoloDate = "";
}

/// Fixture with an offline match. Live matches are available, so the app can offer one.
struct OfflineEvening : PlayedMatch {
    Driver driver{game};
    FakeConnection& connection = game.make<FakeConnection>();

    explicit OfflineEvening(const std::function<void()>& before = {}) {
        for (auto* name : {"Game_Multiplayer", "Game_Multiplayer2"}) game.scenes().add(name, [](Object&) {});
        playedSolo(0);
        onlineStats().totalPlayed = 0;
        onlineStats().totalCoins = 25'000;
        if (before) before();
        game.scenes().load("Game_Local");
        step(0.2);
        scene = dynamic_cast<MatchScene*>(game.scenes().root()->children()[0]);
    }
    bool isAsked() { return driver.run("get OfflineToOnlineNotification")["ok"] == true; }
    /// Plays until the app offers a live match. Returns how many shots the current player has taken by then,
    /// or 0 without an offer.
    int askedAfter() {
        Hand hand(match(), [this] { step(); });
        for (int shot = 0; shot < 20; ++shot) {
            auto& player = shooter();
            hand.play({.pull = 0.3f});
            if (isAsked()) return player.totalShotsFired[size_t(player.playerIndex)];
            settle();
            step();
        }
        return 0;
    }
};

TEST(OfflineToOnlineTest, LiveMatchIsOfferedOnceADayToOfflinePlayers) {
    struct {
        const char* what;
        std::function<void()> before;
        bool asks;
    } cases[] = {
        {"no live match yet", {}, true},
        {"asked an hour ago",
         [] {
             Prefs::LastNotificationShownTime =
                 Dates::DateTimeText(Dates::getLocalTime() - std::chrono::hours(1));
         },
         false},
        {"asked yesterday",
         [] {
             Prefs::LastNotificationShownTime =
                 Dates::DateTimeText(Dates::getLocalTime() - std::chrono::hours(25));
         },
         true},
        {"asked by a wrong clock", [] { Prefs::LastNotificationShownTime = "2099-01-01 12:00:00"; }, true},
        {"an unreadable time", [] { Prefs::LastNotificationShownTime = "soon"; }, true},
        {"3 live matches, 6 alone",
         [] {
             playedSolo(6);
             onlineStats().totalPlayed = 3;
         },
         true},
        {"3 live matches, 5 alone",
         [] {
             playedSolo(5);
             onlineStats().totalPlayed = 3;
         },
         false},
        {"live matches not known", [] { onlineStats().totalPlayed = -1; }, false},
        {"the third match of the day",
         [] {
             playedSolo(2);
             Prefs::LastSavedSoloDate = Dates::getCurrentDateTime();
             Prefs::TodaySoloCountAtDayStart = 1;
         },
         false},
        {"no shot left", [] { Prefs::OfflineToOnline = R"({"MINSHOT":5,"maxShot":4})"; }, false},
        {"broken settings", [] { Prefs::OfflineToOnline = "{"; }, true},
        {"no connection", [] { static_cast<FakeConnection*>(find<InternetCheck>())->isUp = false; }, false},
        {"live matches switched off", [] { Prefs::IsMultiplayerActive = false; }, false},
        {"a version that must be updated", [] { Prefs::MinVersion = R"({"U":1,"V":9999})"; }, false},
        {"not enough coins for any city", [] { onlineStats().totalCoins = 299; }, false},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.what);
        OfflineEvening evening(c.before);
        int shot = evening.askedAfter();
        EXPECT_EQ(shot >= 3 && shot < 10, c.asks) << shot;
        EXPECT_EQ(shot != 0, c.asks);
    }
}

TEST(OfflineToOnlineTest, OfferClosesByItselfOrByItsButton) {
    for (std::string told : {"", "press LaterBtn"}) {
        SCOPED_TRACE(told);
        OfflineEvening evening([] { Prefs::OfflineToOnline = R"({"minShot":1,"maxShot":1,"time":5})"; });
        ASSERT_EQ(evening.askedAfter(), 1);
        evening.step(4.5);
        if (!told.empty()) {
            EXPECT_EQ(evening.driver.run(told)["ok"], true);
        }
        evening.step(0.8);
        EXPECT_EQ(evening.driver.run("press PlayBtn")["ok"], false);
        EXPECT_TRUE(evening.isAsked());
        evening.step(told.empty() ? 0.8 : 0.3);
        EXPECT_FALSE(evening.isAsked());
    }
}

TEST(OfflineToOnlineTest, AcceptingOfflineKeepsTheCurrentMatch) {
    OfflineEvening evening([] { Prefs::OfflineToOnline = R"({"minShot":1,"maxShot":1})"; });
    ASSERT_EQ(evening.askedAfter(), 1);
    evening.connection.isUp = false;
    ASSERT_EQ(evening.driver.run("press PlayBtn")["ok"], true);
    evening.step(1.1);
    EXPECT_EQ(evening.game.scenes().active(), "Game_Local");
    EXPECT_FALSE(evening.isAsked());
}

TEST(OfflineToOnlineTest, FeeIsAtMostAThirdOfTheCoins) {
    struct {
        long long coins;
        const char* running;
        int bet;
        const char *scene, *fee;
    } cases[] = {
        {2999, "", 3, "Game_Multiplayer", "Entry fee: 500"},
        {3000, "", 4, "Game_Multiplayer", "Entry fee: 1K"},
        {299, R"({"id":"m1","c":4,"w":"k","t":0,"gm":0,"b":9})", 9, "Game_Multiplayer2", ""},
        {3000, "{", 4, "Game_Multiplayer", "Entry fee: 1K"},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(std::to_string(c.coins) + c.running);
        OfflineEvening evening([&] {
            Prefs::OfflineToOnline = R"({"minShot":1,"maxShot":1})";
            Prefs::Bets =
                R"([{"i":1,"a":100},{"i":2,"a":200},{"i":4,"a":1000},{"i":3,"a":500},{"i":5,"a":600}])";
            Prefs::BetsCityActive = R"({"1":"India","2":"France","3":"USA","4":"London"})";
            Prefs::Selected_BetID = 0;
            onlineStats().totalCoins = c.coins;
            localStorage().setPsNodeData(c.running);
        });
        ASSERT_EQ(evening.askedAfter(), 1);
        auto fee = evening.driver.run("get fee");
        EXPECT_EQ(fee["shown"] == true ? fee["text"] : "", c.fee);
        ASSERT_EQ(evening.driver.run("press PlayBtn")["ok"], true);
        evening.step(1.1);
        EXPECT_EQ(evening.game.scenes().active(), c.scene);
        EXPECT_EQ(Prefs::Selected_BetID, c.bet);
        EXPECT_EQ(chosenMatch().isMatchStartFromOfflineToOnlineNotify, c.bet == 3 || c.bet == 4);
        EXPECT_FALSE(evening.isAsked());
    }
}

} // namespace
