#include "server/competition/Leagues.h"
#include "records/CurrentLeagueData.h"
#include "records/LeagueRecords.h"
#include "records/PublicRecord.h"
#include "records/WinnerNode.h"
#include "server/Players.h"
#include "server/match/Matches.h"
#include "server/records/Change.h"
#include "server/requests/Functions.h"
#include "time/Spans.h"

#include <set>

using testing::IsEmpty, testing::SizeIs;

namespace {

constexpr int64_t Prize = 4500; // of the bet `India`

enum Tier { Bronze = 1, Silver, Gold, Emerald };
constexpr int GemsOfFirstRank = 40; // in the bronze league
constexpr int64_t Week = 7 * Span::Day;

struct LeaguesTest : Players {
    /// Midnight of the first Monday, when a new week begins. The tests begin on the Thursday before.
    static constexpr int64_t Monday = 1767225600000 + 4 * Span::Day;

    LeaguesTest() { frame(); }

    void setClock(int64_t time) {
        utc = time;
        frame();
    }
    static std::string leaguePath(const std::string& uid) { return "default/Y/" + uid + "/Z"; }
    void setTier(const std::string& uid, Tier tier) { setServerValue(leaguePath(uid) + "/t", int(tier)); }

    // --- Accounts without games, for tests that need many players

    std::string newAccountIn(Tier tier) {
        auto uid = newAccount();
        setTier(uid, tier);
        return uid;
    }
    Json call(const std::string& uid, const char* function, const Json& arguments = Json::object()) {
        Json reply;
        server->change([&](Change& change) {
            reply = findFunction(std::string("leagueManagerFunc-") + function)(change, {uid}, arguments);
        });
        return reply;
    }
    /// Returns the player's group of this week, and the result of their last week.
    JoinResponse joinWeek(const std::string& uid) {
        return readRecord<JoinResponse>(call(uid, "leagueJoin")).value();
    }
    /// Claims the gems for a week. Claims them for the first rank of the highest league, which is false.
    int claimGems(const std::string& uid, int week) {
        return call(uid, "leagueRewardClaim",
                    {{"week", week}, {"rank", 1}, {"league", 6}, {"currentLeague", 6}})["m"];
    }
    /// Status codes in the server's answers.
    static constexpr int Paid = 200, NothingToPay = 201, NotInThisWeek = 400;
    void winLeagueCoins(const std::string& uid, int64_t coins) {
        server->change([&](Change& change) { Leagues::addWin(change, uid, coins, change.now); });
    }

    // --- Players with running games

    std::string addresses[2] = {"192.0.2.1", "192.0.2.2"}; ///< IP addresses of the players in a match

    /// Plays a match in the city India, or of another kind. Returns the result.
    WinnerNode playMatch(Player& winner, Player& loser, MatchKind kind = {.seats = 2, .betId = India}) {
        startMatch(winner, loser, kind);
        return winMatch(winner);
    }
    void startMatch(Player& one, Player& other, MatchKind kind = {.seats = 2, .betId = India}) {
        server->change([&](Change& change) {
            Matches::create(change, kind,
                            {{.uid = one.uid, .searchStart = utc, .address = addresses[0]},
                             {.uid = other.uid, .searchStart = utc, .address = addresses[1]}});
        });
        for (auto* player : {&one, &other}) takeSeat(*player);
        for (auto* player : {&one, &other}) EXPECT_TRUE(join(*player));
    }
    /// Ends the player's match as if they had made the last shot. Returns the result.
    WinnerNode winMatch(Player& winner) {
        server->change([&](Change& change) {
            Match match(change, Match::nodeOf(winner.matchId));
            int seat = match.playerOf(winner.seat);
            match.data.shot = Match::Shot{.board = match.turn, .winner = seat};
            for (auto& one : match.data.players) one.shots = 3; // fewer would bring only coins
            Matches::finish(match, match.turn, seat);
        });
        return read<WinnerNode>(matchPath(winner, "O/W"));
    }
    /// Requests the players of a league group. The request claims to come from the player `uid`.
    LeaderboardResponse playersOf(const JoinResponse& group, Player& sender, const std::string& uid) {
        return post<LeaderboardResponse>(sender, "Ldb", group, uid);
    }
    /// Requests the sender's rank in a league group.
    LeaderboardRankResponse rankIn(const JoinResponse& group, Player& sender, const std::string& uid) {
        return post<LeaderboardRankResponse>(sender, "LdbRank", group, uid);
    }
    template <class R>
    R post(Player& sender, const std::string& path, const JoinResponse& group, const std::string& uid) {
        LeagueRequest request{
            {.uid = uid, .week = group.week, .tier = group.tier, .group = group.group, .versionCode = "749"}};
        auto reply =
            sendHttp(sender, {.url = "league/" + path, .method = "POST", .body = recordText(request)});
        return readRecordText<R>(reply.body).value();
    }
};

TEST_F(LeaguesTest, OnlyWinsInCityMatchesCount) {
    auto winner = newPlayer(), loser = newPlayer();
    EXPECT_EQ(playMatch(winner, loser).leagueCoins, (std::array<long long, 4>{Prize, 0}))
        << "the first win enters the player into the league";

    // Matches of friends and golden matches don't count, and neither do wins at the same address: players
    // could win against their own second accounts.
    playMatch(winner, loser, {.seats = 2, .betId = India, .isPrivate = true});
    playMatch(winner, loser, {.seats = 2, .betId = India, .isGold = true});
    addresses[1] = addresses[0];
    EXPECT_EQ(playMatch(winner, loser).winAmount[0], Prize);

    auto league = read<CurrentLeagueData>(leaguePath(winner.uid));
    EXPECT_EQ(league.coins, Prize) << "only the first of the four wins counts";
    EXPECT_EQ(call(winner.uid, "syncLeagueCoins")["e"], Prize);
}

// A group has fifty players. The first ten move up to the next league and win gems, and the last ten move
// down.
TEST_F(LeaguesTest, RankDecidesTheNextLeagueAndTheGems) {
    constexpr int GroupSize = 50;
    std::vector<std::string> players; // from the best to the worst
    for (int i = 0; i < GroupSize + 1; ++i) players.push_back(newAccountIn(Gold));
    for (int others = 0; others < GroupSize + 1; ++others)
        EXPECT_EQ(joinWeek(newAccountIn(Gold)).group, 1) << "players without a win take no place in a group";
    for (size_t i = 0; i < players.size(); ++i) winLeagueCoins(players[i], 1'000'000'000'000 - int64_t(i));
    for (auto& uid : players) EXPECT_EQ(joinWeek(uid).group, uid == players.back() ? 2 : 1);
    auto week = joinWeek(players[0]);

    setClock(week.weekEnd + 1);
    EXPECT_EQ(joinWeek(newAccount()).subCode, LeagueSubCode::PREARING_RESULT)
        << "the next week begins after a break of ten minutes";
    EXPECT_EQ(joinWeek(players[0]).week, week.week) << "members still see the old week";
    setClock(week.nextWeekStart);

    struct Result {
        int rank;
        Tier nextTier;
        int gems = 0;
    };
    const Result results[] = {{.rank = 1, .nextTier = Emerald, .gems = 140},
                              {.rank = 2, .nextTier = Emerald, .gems = 60},
                              {.rank = 5, .nextTier = Emerald, .gems = 60},
                              {.rank = 6, .nextTier = Emerald, .gems = 30},
                              {.rank = 10, .nextTier = Emerald, .gems = 30},
                              {.rank = 11, .nextTier = Gold},
                              {.rank = 40, .nextTier = Gold},
                              {.rank = 41, .nextTier = Silver},
                              {.rank = 50, .nextTier = Silver}};
    for (auto [rank, nextTier, gemsWon] : results) {
        SCOPED_TRACE(rank);
        auto& uid = players[size_t(rank - 1)];
        auto before = gemsOnServer(uid);
        auto next = joinWeek(uid);
        EXPECT_EQ(next.week, week.week + 1);
        EXPECT_EQ(next.lastGroup, std::to_string(week.week) + "_3_1") << "group 1 of the gold league";
        EXPECT_EQ(next.lastRank, rank);
        EXPECT_EQ(next.tier, nextTier);
        EXPECT_EQ(next.lastGems, gemsWon);
        EXPECT_EQ(claimGems(uid, week.week), gemsWon ? Paid : NothingToPay)
            << "the server ignores the rank in the request";
        EXPECT_EQ(claimGems(uid, week.week), NothingToPay);
        EXPECT_EQ(gemsOnServer(uid), before + gemsWon);
    }
    auto alone = joinWeek(players.back());
    EXPECT_EQ(alone.tier, Gold) << "the player was alone in the second group";
    EXPECT_EQ(alone.lastGems, 0);
}

// After the end of a week, players have to claim the gems that they have won.
TEST_F(LeaguesTest, AbsentPlayerStillGetsTheLastResult) {
    std::vector<std::string> players;
    for (int i = 0; i < 12; ++i) players.push_back(newAccount());
    for (auto& uid : players) joinWeek(uid);
    auto week = joinWeek(players[0]);
    for (auto& uid : players) winLeagueCoins(uid, 5000);

    setClock(week.nextWeekStart + 3 * Week);
    auto returned = joinWeek(players[0]);
    EXPECT_EQ(returned.week, week.week + 4) << "the next week, and three more";
    EXPECT_EQ(returned.lastRank, 1) << "of players with equal coins, this one was first";
    EXPECT_EQ(returned.tier, Silver);

    auto before = gemsOnServer(players[0]);
    setClock(returned.nextWeekStart);
    EXPECT_EQ(joinWeek(players[0]).lastRank, 0) << "the player hasn't played in this week";
    EXPECT_EQ(gemsOnServer(players[0]), before + GemsOfFirstRank)
        << "unclaimed gems are paid when the player enters the next week";
    EXPECT_EQ(serverValue("event/E/" + players[0] + "/r/g"), GemsOfFirstRank) << "the game announces them";

    setClock(week.nextWeekStart + 100 * Week);
    auto tooLate = joinWeek(players[1]);
    EXPECT_EQ(tooLate.lastGroup, "") << "the server stores results only for some weeks";
    EXPECT_EQ(tooLate.tier, Bronze) << "without a result, players stay in their league";
}

// The next week begins ten minutes after the end of a week. In this break, only matches that began before the
// week's end still count.
TEST_F(LeaguesTest, AMatchThatRunsAtTheWeeksEndCounts) {
    auto winner = newPlayer(), loser = newPlayer();
    auto leagueCoins = [&] { return read<CurrentLeagueData>(leaguePath(winner.uid)).coins; };
    playMatch(winner, loser);
    setClock(Monday - Span::Minute);
    startMatch(winner, loser);
    setClock(Monday + Span::Minute);
    winMatch(winner);
    EXPECT_EQ(leagueCoins(), 2 * Prize) << "both matches began in the old week";

    playMatch(winner, loser);
    EXPECT_EQ(leagueCoins(), 2 * Prize) << "a match that begins in the break doesn't count";
    startMatch(winner, loser);
    setClock(Monday + 11 * Span::Minute);
    EXPECT_EQ(call(winner.uid, "syncLeagueCoins")["m"], NotInThisWeek);
    winMatch(winner);
    EXPECT_EQ(leagueCoins(), Prize) << "the win counts in the new week before the game has entered it";

    auto week = joinWeek(winner.uid).week;
    setClock(Monday - 5 * Span::Day);
    EXPECT_EQ(joinWeek(winner.uid).week, week) << "a clock that was set back must not change the week";
}

TEST_F(LeaguesTest, ServerKilledAtTheEndOfAWeekPaysOnce) {
    data->hasRivals = true; // automatic players fill the group
    for (int framesUntilKill = 1; framesUntilKill < 6; ++framesUntilKill) {
        SCOPED_TRACE(framesUntilKill);
        auto player = newPlayer();
        auto week = joinWeek(player.uid);
        winLeagueCoins(player.uid, 900'000'000); // more than any automatic player, so the rank is 1
        auto before = gems(player);
        setClock(week.nextWeekStart);
        {
            Game::In in(*player.game);
            Replies<Snapshot> joined, claimed;
            cloud().call("leagueManagerFunc-leagueJoin", Json::object(), joined);
            cloud().call("leagueManagerFunc-leagueRewardClaim", {{"week", week.week}}, claimed);
            for (int i = 0; i < framesUntilKill; ++i) frame();
            server = makeServer(std::make_unique<MemoryStorage>(database));
            for (int i = 0; i < 200 && !claimed.count(); ++i) frame();
            EXPECT_EQ(joined.last().value()["lr"], 1) << "the rank in the last week";
            EXPECT_EQ(claimed.last().value()["m"], Paid);
        }
        EXPECT_EQ(gems(player), before + GemsOfFirstRank);
        EXPECT_EQ(claimGems(player.uid, week.week), NothingToPay)
            << "another device can't claim the gems again";
    }
}

TEST_F(LeaguesTest, OnlyMembersCanSeeTheirGroup) {
    auto first = newPlayer(), second = newPlayer(), stranger = newPlayer();
    playMatch(first, second); // the first player wins
    playMatch(second, first);
    playMatch(first, second);
    setTier(stranger.uid, Silver); // the others are in the bronze league
    auto group = joinWeek(first.uid);

    auto members = playersOf(group, first, stranger.uid);
    ASSERT_THAT(members.list, SizeIs(2));
    EXPECT_EQ(members.list[0].uid, first.uid);
    EXPECT_EQ(members.list[0].coins, std::to_string(2 * Prize));
    EXPECT_EQ(members.endAt, group.weekEnd);
    EXPECT_EQ(rankIn(group, second, first.uid).rank, 2) << "the sender's rank, whatever the request claims";

    auto refused = playersOf(group, stranger, first.uid);
    EXPECT_EQ(refused.code, LeagueCode::NO_RECORD_OF_USER);
    EXPECT_THAT(refused.list, IsEmpty());
    EXPECT_FALSE(rankIn(group, stranger, first.uid).status);

    setServerValue("configuration/league_status", {{"s", int(LeagueState::OFF)}});
    EXPECT_EQ(joinWeek(stranger.uid).subCode, LeagueSubCode::OFF);
    EXPECT_EQ(playersOf(group, first, first.uid).subCode, LeagueSubCode::OFF);
}

TEST_F(LeaguesTest, AutomaticPlayersFillGroupsAndKeepWinning) {
    data->hasRivals = true; // switches automatic players on
    auto player = newPlayer();
    auto group = joinWeek(player.uid);
    auto coinsOfPlayers = [&] {
        std::map<std::string, int64_t> coins;
        for (auto& row : playersOf(group, player, "").list) coins[row.uid] = std::stoll(row.coins);
        return coins;
    };
    auto before = coinsOfPlayers();
    server.reset(); // they win although the server is closed for two days
    utc += 2 * Span::Day;
    server = makeServer(std::make_unique<MemoryStorage>(database));
    wait(5);
    auto after = coinsOfPlayers();
    EXPECT_THAT(after, SizeIs(testing::Gt(40))) << "nearly all fifty places are taken";
    for (auto& [uid, coins] : before) EXPECT_GE(after[uid], coins) << uid;

    // Their player cards match the list.
    std::set<std::string> names;
    for (auto& row : playersOf(group, player, "").list) {
        auto card =
            readRecord<PublicRecord>(Players::call(player, "getPublicRecord", {{"uid", row.uid}})).value();
        EXPECT_TRUE(card.isAutomatic) << row.name;
        EXPECT_TRUE(names.insert(row.name).second) << row.name << " is there twice";
        EXPECT_EQ(card.name, row.name);
        EXPECT_EQ(card.avatarId, row.avtaar);
        EXPECT_EQ(card.countryId, row.country);
        EXPECT_EQ(card.stats.league->tier, group.tier);
        EXPECT_GE(card.stats.multiplayerStats.totalWinAmount, std::stoll(row.coins));
        auto& campaign = card.stats.challengeStats;
        EXPECT_LT(campaign.level, 160) << "the campaign has no more levels";
        EXPECT_GT(campaign.totalPottedToken, campaign.totalStrikeHit / 3)
            << "at least a third of the shots has pocketed a token";
    }

    setClock(group.nextWeekStart);
    auto nextGroup = joinWeek(player.uid);
    for (auto& row : playersOf(nextGroup, player, "").list)
        EXPECT_TRUE(names.insert(row.name).second) << row.name << " was already in the last week's group";
}

} // namespace
