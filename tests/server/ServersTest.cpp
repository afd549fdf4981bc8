#include "records/LeaderBoardRecords.h"
#include "records/LeagueRecords.h"
#include "server/Players.h"
#include "server/competition/Boards.h"
#include "server/competition/Leagues.h"
#include "server/match/Matches.h"
#include "server/match/Search.h"
#include "server/numbers/ConfiguredData.h"
#include "server/records/Change.h"
#include "server/rewards/HotWheelLobbies.h"
#include "time/Spans.h"

using testing::ElementsAre;

namespace {

/// Two servers that share their records. New players connect to them in turn.
struct ServersTest : Players {
    ServersTest() {
        addServer();
        frame();
    }
    /// Returns a record's value, which must be the same on both servers.
    Json shared(const std::string& place) {
        auto value = server->read(Path::parse(place));
        EXPECT_EQ(value, second->read(Path::parse(place))) << place;
        return value;
    }
    /// Returns after how many seconds both players have the same match; -1 if this takes longer than 10
    /// seconds.
    double meet(const Player& one, const Player& other) {
        for (double seconds = 0; seconds < 10; seconds += Frame, frame())
            if (status(one).hasMatch() && status(one).matchId == status(other).matchId) return seconds;
        return -1;
    }
    std::string plain(Player& who, const std::string& url) {
        Game::In in(*who.game);
        Replies<HttpResponse> reply;
        cloud().send({.url = "server:/" + url}, reply);
        return waitForReply(reply).body;
    }
};

TEST_F(ServersTest, PlayersOfOneServerMeetAtOnceAndOthersASecondLater) {
    auto asha = player(), ben = player(), chen = player(), dora = player();
    search(asha);
    search(ben);
    EXPECT_FALSE(status(asha).hasMatch());
    search(chen);
    EXPECT_EQ(status(asha).matchId, status(chen).matchId) << "they are on the same server";
    search(dora);
    EXPECT_EQ(status(ben).matchId, status(dora).matchId);
    EXPECT_NE(status(ben).matchId, status(asha).matchId);
    EXPECT_EQ(status(asha).shard, 1);
    EXPECT_EQ(status(ben).shard, 2);

    auto emil = player(), fay = player();
    search(emil);
    search(fay);
    double seconds = meet(emil, fay);
    EXPECT_GT(seconds, 0.5);
    EXPECT_LT(seconds, 1.5);
    EXPECT_EQ(status(emil).shard, status(fay).shard) << "the match runs on one of the servers";
}

// While the player is searching for an opponent, their connection moves to another server.
TEST_F(ServersTest, PlayerWhoChangesTheServerIsSearchingOnlyOnce) {
    auto asha = player(), ben = player(), chen = player();
    for (bool looksAgain : {false, true}) {
        SCOPED_TRACE(looksAgain);
        search(asha);
        {
            Game::In in(*asha.game);
            cloud().session.switchShard(2);
            if (!looksAgain) ownPresence().Current_Presence(1);
        }
        if (looksAgain) search(asha);
        wait(0.4);
        search(chen);
        EXPECT_EQ(status(chen).hasMatch(), false) << "the player is no longer on this server";
        wait(3);
        EXPECT_EQ(status(chen).hasMatch(), looksAgain);
        server->change([&](Change& change) {
            Matches::abandon(change, asha.uid);
            Search::leave(change, chen.uid); // the server has put this player back into the search
        });
        wait(1);
    }
}

// The game connects to another server while the first server still handles a request. The request must run
// only once.
TEST_F(ServersTest, RequestIsAnsweredIfThePlayerChangesTheServer) {
    auto asha = player();
    auto gems = "default/Y/" + asha.uid + "/m/u";
    setServerValue(gems, 2 * data->configured->powerAims.front());
    Json attempt = {{"attempt", 1}};
    call(asha, "PowerupUsed", attempt); // loads all records that the next call needs
    Game::In in(*asha.game);
    Replies<Snapshot> answer;
    cloud().call("PowerupUsed", attempt, answer);
    cloud().session.switchShard(2);
    waitWithoutServer(Frame);
    EXPECT_EQ(waitForReply(answer).error(), "") << "the player had enough gems for both";
    EXPECT_EQ(serverValue(gems), 0);
}

// After a restart, the game numbers its requests from one again. The server must not mistake new requests for
// earlier ones.
TEST_F(ServersTest, NewRunIsAnsweredByTheServerOfTheRunBefore) {
    auto& game = guest(true);
    Player asha{&game, game.uid()};
    auto ask = [&] { return call(asha, "UpdateLevelStats", {{"level", 3}, {"status", 0}}); };
    for (int times = 0; times < 30; ++times) ask();
    restart(game); // the new run connects to the other server
    signIn(game);
    {
        Game::In in(game);
        cloud().session.switchShard(1);
    }
    EXPECT_NO_THROW(ask());
}

TEST_F(ServersTest, FriendsOnBothServersAreSeenToGoOffline) {
    auto asha = player(), ben = player();
    wait(0.5);
    Game::In in(*asha.game);
    std::vector<std::string> seen;
    auto friendly = (cloud().database("presence") / "P" / ben.uid).listen(&cloud(), [&](auto& value) {
        seen.push_back(value.json());
    });
    wait(0.5);
    ben.game->connector().isOffline = true;
    wait(Protocol::AbsenceSeconds + 1);
    EXPECT_THAT(seen, ElementsAre("2", "0"));
}

// A server with other records doesn't know the player's account, and would create a new one.
TEST_F(ServersTest, GameDoesNotConnectToAServerWithOtherRecords) {
    struct Named : MemoryStorage {
        Named(std::string name, std::shared_ptr<Database> shelf)
            : MemoryStorage(std::move(shelf)), name(std::move(name)) {}
        std::optional<Results> takeResults() override {
            auto news = MemoryStorage::takeResults();
            if (news && news->opened) news->opened->database = name;
            return news;
        }
        const std::string name;
    };
    auto other = std::make_shared<MemoryStorage::Database>();
    other->isShared = true;
    server = makeServer(std::make_unique<Named>("ours", shelf));
    auto asha = player();
    Game::In in(*asha.game);
    for (bool isOurs : {false, true, false, true}) {
        server = makeServer(std::make_unique<Named>(isOurs ? "ours" : "another", isOurs ? shelf : other));
        wait(10);
        EXPECT_EQ(cloud().session.isConnected(), isOurs);
        EXPECT_EQ(asha.game->uid(), asha.uid);
    }
    EXPECT_EQ(serverValue("presence/P/" + asha.uid), 2);
}

TEST_F(ServersTest, AllPlayersAreCountedTogether) {
    auto asha = player(), ben = player(), chen = player();
    for (auto* who : {&asha, &ben, &ben}) call(*who, "UpdateLevelStats", {{"level", 3}, {"status", 0}});
    wait(62);
    EXPECT_EQ(shared("levels/LV/l3/p"), "3");
    for (auto* who : {&asha, &ben})
        EXPECT_EQ(Json::parse(plain(*who, "playersOnline?modes=live"))["data"]["live"], 3);

    auto win = [](Server& where, const Player& who, int64_t coins) {
        where.change([&](Change& change) { Boards::addWin(change, who.uid, coins); });
    };
    win(*server, asha, 100);
    for (int seconds = 0; seconds < 4; ++seconds, wait(1)) win(*second, ben, 75);
    second->change([&](Change& change) { EXPECT_EQ(Boards::rankOf(change, ben.uid, Boards::Day), 1); });
    win(*server, chen, 200);
    win(*second, chen, 200); // this player has moved to the other server
    win(*second, asha, 50);
    wait(3);
    for (auto* who : {&asha, &ben}) {
        std::vector<std::string> order;
        auto board = readRecordText<LeaderBoardResponse>(plain(*who, "ldb/win?call=d_ldb")).value();
        for (auto& row : board.data) order.push_back(row.uid);
        EXPECT_THAT(order, ElementsAre(chen.uid, ben.uid, asha.uid));
    }
    for (auto* where : {&server, &second})
        (*where)->change(
            [&](Change& change) { EXPECT_EQ(Boards::rankOf(change, asha.uid, Boards::Week), 3); });
}

TEST_F(ServersTest, LeagueWeekIsClosedOnlyOnce) {
    std::vector<Player> all;
    for (int i = 0; i < 12; ++i) all.push_back(player());
    auto enter = [&](Player& who) {
        return readRecord<JoinResponse>(call(who, "leagueManagerFunc-leagueJoin", Json::object())).value();
    };
    auto week = enter(all[0]);
    for (int i = 0; auto& who : all) {
        auto& where = ++i % 2 ? server : second;
        where->change([&](Change& change) { Leagues::addWin(change, who.uid, 1000 * i, change.now); });
        EXPECT_EQ(enter(who).group, 1) << "one group for the players of both";
    }
    utc = week.nextWeekStart + Span::Second;
    wait(1);
    // All players send their requests at the same time, and to both servers.
    std::vector<Replies<Snapshot>> answers(all.size());
    for (size_t i = 0; i < all.size(); ++i) {
        Game::In in(*all[i].game);
        cloud().call("leagueManagerFunc-leagueJoin", Json::object(), answers[i]);
    }
    wait(3);
    for (size_t i = 0; i < all.size(); ++i) {
        auto next = readRecord<JoinResponse>(answers[i].last().value()).value();
        EXPECT_EQ(next.week, week.week + 1);
        EXPECT_EQ(next.lastRank, int(all.size() - i));
    }
}

/// A player sends bets to both servers. One of the servers may be down when the round ends.
TEST_F(ServersTest, HotWheelIsTheSameOnBothServersAndPaysOnce) {
    auto asha = player(), ben = player();
    auto go = [&](int number) {
        Game::In in(*asha.game);
        cloud().session.switchShard(number);
    };
    auto bet = [&](Player& who, int color) {
        auto reply = call(who, "HotWheelFunc-joinWheel", {{"cardId", color}, {"betId", "0"}});
        return HotWheelResponseCode(reply["c"].get<int>());
    };
    auto record = "event/E/" + asha.uid + "/W", purse = "default/Y/" + asha.uid + "/m/c";
    for (auto* gone : {(std::unique_ptr<Server>*)nullptr, &server, &second}) {
        SCOPED_TRACE(gone ? "one is gone" : "both are there");
        while (utc % Span::Minute > 5000) frame();
        auto had = shared(purse).get<int64_t>();
        auto color = ColorCodeEnum::NONE;
        for (auto* where : {&server, &second})
            (*where)->change([&](Change& change) {
                auto its = HotWheelLobbies::colorOf(change, utc / Span::Minute * 60);
                EXPECT_TRUE(where == &server || its == color);
                color = its;
            });
        go(1);
        EXPECT_EQ(bet(asha, int(color)), HotWheelResponseCode::OK);
        go(2);
        EXPECT_EQ(bet(asha, int(color)), HotWheelResponseCode::OK);
        EXPECT_EQ(bet(asha, int(color) % 3 + 1), HotWheelResponseCode::OTHER_COLOR);
        EXPECT_EQ(bet(ben, int(color) % 3 + 1), HotWheelResponseCode::OK)
            << "another player may bet on another colour";
        if (gone) gone->reset();
        while (utc % Span::Minute < 58'000) frame();
        if (gone == &server) server = makeServer(std::make_unique<MemoryStorage>(shelf));
        if (gone == &second) second = makeServer(std::make_unique<MemoryStorage>(shelf), 0, 2);
        wait(1);
        auto over = readRecord<HotWheelBid>(shared(record)).value();
        EXPECT_EQ(over.BidStatus, BidStatus::BiddingOver);
        EXPECT_EQ(over.Paid, color == ColorCodeEnum::GOLDEN ? 4000 : 2000);
        EXPECT_EQ(shared(purse), had - 1000 + over.Paid);
        for (auto* who : {&asha, &ben}) {
            Game::In in(*who->game);
            (cloud().database("event") / "E" / who->uid / "W").set(over.LobbyId);
        }
        wait(1);
        EXPECT_EQ(shared(record), Json());
    }
}

} // namespace
