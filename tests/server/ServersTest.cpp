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

/// Two servers that share their records, `server` and `secondServer`. New players connect to them in turn,
/// the first one to `server`.
struct ServersTest : Players {
    ServersTest() {
        addServer();
        frame();
    }
    /// Returns a value from the records, after checking that both servers have the same.
    Json valueOnBoth(const std::string& path) {
        auto value = server->read(Path::parse(path));
        EXPECT_EQ(value, secondServer->read(Path::parse(path))) << path;
        return value;
    }
    /// Waits until both players have the same match. Returns how many seconds this has taken, or -1 if it
    /// takes longer than 10 seconds.
    double waitForCommonMatch(const Player& one, const Player& other) {
        for (double seconds = 0; seconds < 10; seconds += Frame, frame())
            if (status(one).hasMatch() && status(one).matchId == status(other).matchId) return seconds;
        return -1;
    }
    /// Connects the player to server 1 or 2.
    void connectTo(int server, Player& player) {
        Game::In in(*player.game);
        cloud().session.switchShard(server);
    }
};

TEST_F(ServersTest, PlayersOfOneServerMeetAtOnceAndOthersASecondLater) {
    auto asha = newPlayer(), ben = newPlayer(), chen = newPlayer(), dora = newPlayer();
    search(asha); // on server 1
    search(ben);  // on server 2
    EXPECT_FALSE(status(asha).hasMatch());
    search(chen);
    EXPECT_EQ(status(asha).matchId, status(chen).matchId) << "both are on server 1";
    search(dora);
    EXPECT_EQ(status(ben).matchId, status(dora).matchId) << "both are on server 2";
    EXPECT_NE(status(ben).matchId, status(asha).matchId);
    EXPECT_EQ(status(asha).shard, 1);
    EXPECT_EQ(status(ben).shard, 2);

    auto emil = newPlayer(), fay = newPlayer(); // on different servers
    search(emil);
    search(fay);
    double seconds = waitForCommonMatch(emil, fay); // after a second, other servers see a search, too
    EXPECT_GT(seconds, 0.5);
    EXPECT_LT(seconds, 1.5);
    EXPECT_EQ(status(emil).shard, status(fay).shard) << "the match runs on one of the servers";
}

// While a player is searching for an opponent, their connection moves to another server.
TEST_F(ServersTest, PlayerWhoChangesTheServerIsSearchingOnlyOnce) {
    auto asha = newPlayer(), ben = newPlayer(), chen = newPlayer(); // asha and chen are on server 1
    for (bool searchesAgain : {false, true}) {
        SCOPED_TRACE(searchesAgain ? "searches again" : "returns to the home screen");
        search(asha);
        connectTo(2, asha);
        if (searchesAgain)
            search(asha);
        else
            setPresence(asha, AtHome);
        wait(0.4);
        search(chen);
        EXPECT_FALSE(status(chen).hasMatch()) << "asha is no longer on this server";
        wait(3); // now all servers see both searches
        EXPECT_EQ(status(chen).hasMatch(), searchesAgain);

        // Ends the match and all searches.
        server->change([&](Change& change) {
            Matches::abandon(change, asha.uid);
            Search::leave(change, chen.uid); // the server has put this player back into the search
        });
        wait(1);
    }
}

// The game connects to another server while the first server still handles a request: "PowerupUsed" charges
// the player for a power aim. The request must run only once.
TEST_F(ServersTest, RequestIsAnsweredIfThePlayerChangesTheServer) {
    auto asha = newPlayer();
    setGems(asha, 2 * data->configured->powerAims.front()); // enough for two power aims
    const Json arguments = {{"attempt", 1}};
    call(asha, "PowerupUsed", arguments); // loads all records that the next call needs

    Game::In in(*asha.game);
    Replies<Snapshot> answer;
    cloud().call("PowerupUsed", arguments, answer);
    cloud().session.switchShard(2);
    waitWithoutServer(Frame);
    EXPECT_EQ(waitForReply(answer).error(), "");
    EXPECT_EQ(gems(asha), 0) << "the player has paid for two power aims";
}

// After a restart, the game numbers its requests from one again. The server must not mistake new requests for
// earlier ones.
TEST_F(ServersTest, NewRunIsAnsweredByTheServerOfTheRunBefore) {
    auto& game = guest(StoresData);
    Player asha{&game, game.uid()};
    auto sendRequest = [&] { return call(asha, "UpdateLevelStats", {{"level", 3}, {"status", 0}}); };
    for (int times = 0; times < 30; ++times) sendRequest();
    restart(game); // the new run connects to the other server
    signIn(game);
    connectTo(1, asha);
    EXPECT_NO_THROW(sendRequest()) << "it throws if there is no answer";
}

TEST_F(ServersTest, FriendsOnBothServersAreSeenToGoOffline) {
    auto asha = newPlayer(), ben = newPlayer(); // on different servers
    wait(0.5);
    Game::In in(*asha.game);
    std::vector<int> presences;
    auto listener =
        (cloud().database("presence") / "P" / ben.uid).listen(&cloud(), [&](const Snapshot& value) {
            presences.push_back(value.as<int>().value());
        });
    wait(0.5);
    ben.game->connector().isOffline = true;
    wait(Protocol::AbsenceSeconds + 1); // without a connection for so long, a player counts as offline
    EXPECT_THAT(presences, ElementsAre(InAMatch, Away));
}

// A server with other records doesn't know the player's account, and would create a new one.
TEST_F(ServersTest, GameDoesNotConnectToAServerWithOtherRecords) {
    struct StorageWithId : MemoryStorage {
        StorageWithId(std::string id, std::shared_ptr<Database> records)
            : MemoryStorage(std::move(records)), id(std::move(id)) {}
        std::optional<Results> takeResults() override {
            auto results = MemoryStorage::takeResults();
            if (results && results->opened) results->opened->database = id;
            return results;
        }
        const std::string id;
    };
    auto otherRecords = std::make_shared<MemoryStorage::Database>();
    otherRecords->isShared = true;
    auto restartServer = [&](bool hasOurRecords) {
        server = makeServer(hasOurRecords ? std::make_unique<StorageWithId>("ours", database)
                                          : std::make_unique<StorageWithId>("another", otherRecords));
    };
    restartServer(true);
    auto asha = newPlayer();
    Game::In in(*asha.game);
    for (bool hasOurRecords : {false, true, false, true}) {
        restartServer(hasOurRecords);
        wait(10);
        EXPECT_EQ(cloud().session.isConnected(), hasOurRecords);
        EXPECT_EQ(asha.game->uid(), asha.uid) << "the player keeps their account";
    }
    EXPECT_EQ(serverValue("presence/P/" + asha.uid), InAMatch) << "the player doesn't count as offline";
}

TEST_F(ServersTest, AllPlayersAreCountedTogether) {
    auto asha = newPlayer(), ben = newPlayer(), chen = newPlayer(); // ben is on server 2

    // Adds up how often level 3 was started (`status` 0), and how many players are online.
    for (auto* player : {&asha, &ben, &ben}) call(*player, "UpdateLevelStats", {{"level", 3}, {"status", 0}});
    wait(62); // the servers publish their counts every minute
    EXPECT_EQ(valueOnBoth("levels/LV/l3/p"), "3") << "started once by asha, and twice by ben";
    for (auto* player : {&asha, &ben}) {
        auto reply = sendHttp(*player, {.url = "playersOnline?modes=live"});
        EXPECT_EQ(Json::parse(reply.body)["data"]["live"], 3) << "all three players";
    }

    // Adds up the coins that players have won on the two servers.
    auto addWin = [](Server& where, const Player& player, int64_t coins) {
        where.change([&](Change& change) { Boards::addWin(change, player.uid, coins); });
    };
    addWin(*server, asha, 100);
    for (int seconds = 0; seconds < 4; ++seconds, wait(1)) addWin(*secondServer, ben, 75);
    secondServer->change([&](Change& change) {
        EXPECT_EQ(Boards::rankOf(change, ben.uid, Boards::Day), 1) << "300 coins, and asha has 100";
    });
    addWin(*server, chen, 200);
    addWin(*secondServer, chen, 200);
    addWin(*secondServer, asha, 50);
    wait(3);
    for (auto* player : {&asha, &ben}) {
        std::vector<std::string> ranking;
        auto reply = sendHttp(*player, {.url = "ldb/win?call=d_ldb"}); // the leaderboard of the day
        auto board = readRecordText<LeaderBoardResponse>(reply.body).value();
        for (auto& row : board.data) ranking.push_back(row.uid);
        EXPECT_THAT(ranking, ElementsAre(chen.uid, ben.uid, asha.uid)) << "with 400, 300 and 150 coins";
    }
    for (auto* where : {&server, &secondServer})
        (*where)->change(
            [&](Change& change) { EXPECT_EQ(Boards::rankOf(change, asha.uid, Boards::Week), 3); });
}

TEST_F(ServersTest, LeagueWeekIsClosedOnlyOnce) {
    std::vector<Player> players;
    for (int i = 0; i < 12; ++i) players.push_back(newPlayer());
    auto joinLeague = [&](Player& player) {
        return readRecord<JoinResponse>(call(player, "leagueManagerFunc-leagueJoin", Json::object())).value();
    };
    auto thisWeek = joinLeague(players[0]);
    // The first player wins 1,000 coins, the second 2,000, and so on.
    for (int i = 0; auto& player : players) {
        auto& where = ++i % 2 ? server : secondServer;
        where->change([&](Change& change) { Leagues::addWin(change, player.uid, 1000 * i, change.now); });
        EXPECT_EQ(joinLeague(player).group, 1) << "the players of both servers are in one group";
    }

    // In the next week, all players send their requests at the same time, and to both servers.
    utc = thisWeek.nextWeekStart + Span::Second;
    wait(1);
    std::vector<Replies<Snapshot>> answers(players.size());
    for (size_t i = 0; i < players.size(); ++i) {
        Game::In in(*players[i].game);
        cloud().call("leagueManagerFunc-leagueJoin", Json::object(), answers[i]);
    }
    wait(3);
    for (size_t i = 0; i < players.size(); ++i) {
        auto nextWeek = readRecord<JoinResponse>(answers[i].last().value()).value();
        EXPECT_EQ(nextWeek.week, thisWeek.week + 1);
        EXPECT_EQ(nextWeek.lastRank, int(players.size() - i)) << "the last player had won the most";
    }
}

// Players bet on a colour of the hot wheel. In this test, a player sends bets to both servers. One of the
// servers may be down when the round ends.
TEST_F(ServersTest, HotWheelIsTheSameOnBothServersAndPaysOnce) {
    using enum HotWheelResponseCode;
    constexpr int64_t BetCoins = 500;
    auto asha = newPlayer(), ben = newPlayer();
    auto bet = [&](Player& player, int color) {
        auto reply = call(player, "HotWheelFunc-joinWheel", {{"cardId", color}, {"betId", "0"}});
        return HotWheelResponseCode(reply["c"].get<int>());
    };
    auto betPath = "event/E/" + asha.uid + "/W";
    auto coinsPath = "default/Y/" + asha.uid + "/m/c";

    for (auto* downServer : {(std::unique_ptr<Server>*)nullptr, &server, &secondServer}) {
        SCOPED_TRACE(!downServer ? "no server is down" : downServer == &server ? "1 is down" : "2 is down");
        // A round begins with each minute.
        while (utc % Span::Minute > 5 * Span::Second) frame();
        auto coinsBefore = valueOnBoth(coinsPath).get<int64_t>();
        auto winningColorOn = [&](Server& where) {
            auto color = ColorCodeEnum::NONE;
            int64_t round = utc / Span::Minute * 60; // a round's id is its start in seconds
            where.change([&](Change& change) { color = HotWheelLobbies::colorOf(change, round); });
            return color;
        };
        auto winner = winningColorOn(*server);
        EXPECT_EQ(winningColorOn(*secondServer), winner);
        int winningColor = int(winner), otherColor = winningColor % HotWheelSegments::Colors + 1;

        connectTo(1, asha);
        EXPECT_EQ(bet(asha, winningColor), OK);
        connectTo(2, asha);
        EXPECT_EQ(bet(asha, winningColor), OK);
        EXPECT_EQ(bet(asha, otherColor), OTHER_COLOR) << "a player can bet on one colour in each round";
        EXPECT_EQ(bet(ben, otherColor), OK) << "another player may bet on another colour";

        if (downServer) downServer->reset();
        while (utc % Span::Minute < 58 * Span::Second) frame(); // the wheel stops after 50 seconds
        if (downServer == &server) server = makeServer(std::make_unique<MemoryStorage>(database));
        if (downServer == &secondServer)
            secondServer = makeServer(std::make_unique<MemoryStorage>(database), 0, 2);
        wait(1);
        auto result = readRecord<HotWheelBid>(valueOnBoth(betPath)).value();
        EXPECT_EQ(result.BidStatus, BidStatus::BiddingOver);
        // Golden has half as many segments as each other colour, and pays twice as much.
        EXPECT_EQ(result.Paid, 2 * BetCoins * (winner == ColorCodeEnum::GOLDEN ? 4 : 2));
        EXPECT_EQ(valueOnBoth(coinsPath), coinsBefore - 2 * BetCoins + result.Paid);

        // The players have seen the result, so their bets are deleted.
        for (auto* player : {&asha, &ben}) {
            Game::In in(*player->game);
            (cloud().database("event") / "E" / player->uid / "W").set(result.LobbyId);
        }
        wait(1);
        EXPECT_EQ(valueOnBoth(betPath), Json());
    }
}

} // namespace
