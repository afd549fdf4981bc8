#include "server/competition/Leagues.h"
#include "records/CurrentLeagueData.h"
#include "records/LeagueRecords.h"
#include "records/PublicRecord.h"
#include "records/WinnerNode.h"
#include "server/Players.h"
#include "server/account/Accounts.h"
#include "server/match/Matches.h"
#include "server/records/Change.h"
#include "server/requests/Functions.h"
#include "time/Spans.h"

#include <set>

using testing::IsEmpty, testing::SizeIs;

namespace {

constexpr int India = 5; // a bet of 2,500 coins
constexpr int64_t Prize = 4500;

struct LeaguesTest : Players {
    /// Midnight of the first Monday. The tests begin on the Thursday before.
    static constexpr int64_t Monday = 1767225600000 + 4 * Span::Day;

    LeaguesTest() { frame(); }

    // --- Accounts without games, for tests that need many players

    std::string account(int tier = 1) {
        std::string uid;
        server->change([&](Change& change) {
            uid = Accounts::signInAsGuest(change, {}).uid;
            change.set(league(uid) / "t", tier);
        });
        return uid;
    }
    Json ask(const std::string& uid, const char* what, const Json& arguments = Json::object()) {
        Json reply;
        server->change([&](Change& change) {
            reply = findFunction(std::string("leagueManagerFunc-") + what)(change, {uid}, arguments);
        });
        return reply;
    }
    JoinResponse enter(const std::string& uid) {
        return readRecord<JoinResponse>(ask(uid, "leagueJoin")).value();
    }
    int claim(const std::string& uid, int week) {
        return ask(uid, "leagueRewardClaim",
                   {{"week", week}, {"rank", 1}, {"league", 6}, {"currentLeague", 6}})["m"];
    }
    static Path league(const std::string& uid) { return Accounts::statsPath({uid}) / "Z"; }
    void race(const std::string& uid, int64_t coins) {
        server->change([&](Change& change) { Leagues::addWin(change, uid, coins, change.now); });
    }
    int64_t gems(const std::string& uid) { return serverValue("default/Y/" + uid + "/m/u").get<int64_t>(); }
    void goTo(int64_t moment) {
        utc = moment;
        frame();
    }

    // --- Players with running games

    std::string addresses[2] = {"192.0.2.1", "192.0.2.2"};

    /// Plays a match to its end, which the first player wins.
    WinnerNode play(Player& winner, Player& loser, MatchKind kind = {.seats = 2, .betId = India}) {
        begin(winner, loser, kind);
        return finish(winner);
    }
    void begin(Player& one, Player& other, MatchKind kind = {.seats = 2, .betId = India}) {
        server->change([&](Change& change) {
            Matches::create(change, kind,
                            {{.uid = one.uid, .searchStart = utc, .address = addresses[0]},
                             {.uid = other.uid, .searchStart = utc, .address = addresses[1]}});
        });
        for (auto* player : {&one, &other}) takeSeat(*player);
        for (auto* player : {&one, &other}) EXPECT_TRUE(join(*player));
    }
    WinnerNode finish(Player& winner) {
        server->change([&](Change& change) {
            Match match(change, Match::nodeOf(winner.match));
            int seat = match.playerOf(winner.key);
            match.data.shot = Match::Shot{.board = match.turn, .winner = seat};
            for (auto& one : match.data.players) one.shots = 3;
            Matches::finish(match, match.turn, seat);
        });
        return read<WinnerNode>(at(winner, "O/W"));
    }
    template <class R>
    R post(Player& who, const char* what, const JoinResponse& group, const std::string& uid) {
        Game::In in(*who.game);
        Replies<HttpResponse> reply;
        LeagueRequest asked{
            {.uid = uid, .week = group.week, .tier = group.tier, .group = group.group, .versionCode = "749"}};
        cloud().send(
            {.url = "server:/league/" + std::string(what), .method = "POST", .body = recordText(asked)},
            reply);
        return readRecordText<R>(waitForReply(reply).body).value();
    }
};

TEST_F(LeaguesTest, OnlyWinsInCityMatchesCount) {
    auto winner = player(), loser = player();
    EXPECT_EQ(play(winner, loser).leagueCoins, (std::array<long long, 4>{Prize, 0}))
        << "the first win enters the player into the league";
    play(winner, loser, {.seats = 2, .betId = India, .isPrivate = true});
    play(winner, loser, {.seats = 2, .betId = India, .isGold = true});
    addresses[1] = addresses[0];
    EXPECT_EQ(play(winner, loser).winAmount[0], Prize)
        << "players could win against their own second accounts";
    auto own = read<CurrentLeagueData>(league(winner.uid).text());
    EXPECT_EQ(own.coins, Prize);
    EXPECT_EQ(ask(winner.uid, "syncLeagueCoins")["e"], Prize);
}

TEST_F(LeaguesTest, RankDecidesTheNextLeagueAndTheGems) {
    constexpr int Gold = 3;
    std::vector<std::string> all;
    for (int i = 0; i < 51; ++i) all.push_back(account(Gold));
    for (int ghost = 0; ghost < 51; ++ghost)
        EXPECT_EQ(enter(account(Gold)).group, 1) << "players without a win take no place in a group";
    for (int i = 0; i < 51; ++i) race(all[size_t(i)], 1'000'000'000'000 - i);
    for (auto& uid : all) EXPECT_EQ(enter(uid).group, uid == all.back() ? 2 : 1);
    auto week = enter(all[0]);

    goTo(week.weekEnd + 1);
    EXPECT_EQ(enter(account()).subCode, LeagueSubCode::PREARING_RESULT);
    EXPECT_EQ(enter(all[0]).week, week.week);
    goTo(week.nextWeekStart);
    struct Place {
        int rank, tier, gems;
    };
    for (auto [rank, tier, won] : {Place{1, 4, 140},
                                   {2, 4, 60},
                                   {5, 4, 60},
                                   {6, 4, 30},
                                   {10, 4, 30},
                                   {11, 3, 0},
                                   {40, 3, 0},
                                   {41, 2, 0},
                                   {50, 2, 0}}) {
        SCOPED_TRACE(rank);
        auto& uid = all[size_t(rank - 1)];
        auto before = gems(uid);
        auto next = enter(uid);
        EXPECT_EQ(next.week, week.week + 1);
        EXPECT_EQ(next.lastGroup, std::to_string(week.week) + "_3_1");
        EXPECT_EQ(next.lastRank, rank);
        EXPECT_EQ(next.tier, tier);
        EXPECT_EQ(next.lastGems, won);
        EXPECT_EQ(claim(uid, week.week), won ? 200 : 201) << "the server ignores the rank in the request";
        EXPECT_EQ(claim(uid, week.week), 201);
        EXPECT_EQ(gems(uid), before + won);
    }
    auto alone = enter(all.back());
    EXPECT_EQ(alone.tier, Gold) << "the player was alone in the group";
    EXPECT_EQ(alone.lastGems, 0);
}

TEST_F(LeaguesTest, AbsentPlayerStillGetsTheLastResult) {
    std::vector<std::string> all;
    for (int i = 0; i < 12; ++i) all.push_back(account());
    for (auto& uid : all) enter(uid);
    auto week = enter(all[0]);
    for (auto& uid : all) race(uid, 5000);

    goTo(week.nextWeekStart + 3 * 7 * Span::Day);
    auto back = enter(all[0]);
    EXPECT_EQ(back.week, week.week + 4);
    EXPECT_EQ(back.lastRank, 1) << "of players with equal coins, this one was first";
    EXPECT_EQ(back.tier, 2);
    auto before = gems(all[0]);
    goTo(back.nextWeekStart);
    EXPECT_EQ(enter(all[0]).lastRank, 0) << "the player hasn't played in this week";
    EXPECT_EQ(gems(all[0]), before + 40) << "gems that weren't claimed are paid later";
    EXPECT_EQ(serverValue("event/E/" + all[0] + "/r/g"), 40) << "the game announces the gems";

    goTo(week.nextWeekStart + 100 * 7 * Span::Day);
    auto late = enter(all[1]);
    EXPECT_EQ(late.lastGroup, "");
    EXPECT_EQ(late.tier, 1);
}

TEST_F(LeaguesTest, AMatchThatRunsAtTheWeeksEndCounts) {
    auto winner = player(), loser = player();
    auto coins = [&] { return read<CurrentLeagueData>(league(winner.uid).text()).coins; };
    play(winner, loser);
    goTo(Monday - Span::Minute);
    begin(winner, loser);
    goTo(Monday + Span::Minute);
    finish(winner);
    EXPECT_EQ(coins(), 2 * Prize);
    play(winner, loser);
    EXPECT_EQ(coins(), 2 * Prize) << "nothing counts while the results are computed";
    begin(winner, loser);
    goTo(Monday + 11 * Span::Minute);
    EXPECT_EQ(ask(winner.uid, "syncLeagueCoins")["m"], 400);
    finish(winner);
    EXPECT_EQ(coins(), Prize) << "the win counts in the new week before the game has entered it";

    auto week = enter(winner.uid).week;
    goTo(Monday - 5 * Span::Day);
    EXPECT_EQ(enter(winner.uid).week, week) << "a clock that was set back must not change the week";
}

TEST_F(LeaguesTest, ServerKilledAtTheEndOfAWeekPaysOnce) {
    data->hasRivals = true;
    for (int frames = 1; frames < 6; ++frames) {
        SCOPED_TRACE(frames);
        auto who = player();
        auto week = enter(who.uid);
        race(who.uid, 900'000'000);
        auto before = gems(who.uid);
        goTo(week.nextWeekStart);
        {
            Game::In in(*who.game);
            Replies<Snapshot> joined, claimed;
            cloud().call("leagueManagerFunc-leagueJoin", Json::object(), joined);
            cloud().call("leagueManagerFunc-leagueRewardClaim", {{"week", week.week}}, claimed);
            for (int i = 0; i < frames; ++i) frame();
            server = makeServer(std::make_unique<MemoryStorage>(shelf));
            for (int i = 0; i < 200 && !claimed.count(); ++i) frame();
            EXPECT_EQ(joined.last().value()["lr"], 1);
            EXPECT_EQ(claimed.last().value()["m"], 200);
        }
        EXPECT_EQ(gems(who.uid), before + 40);
        EXPECT_EQ(claim(who.uid, week.week), 201) << "another device can't claim the gems again";
    }
}

TEST_F(LeaguesTest, OnlyMembersCanSeeTheirGroup) {
    auto member = player(), other = player(), stranger = player();
    play(member, other);
    play(other, member);
    play(member, other);
    setServerValue("default/Y/" + stranger.uid + "/Z/t", 2);
    auto group = enter(member.uid);
    auto list = post<LeaderboardResponse>(member, "Ldb", group, stranger.uid);
    ASSERT_THAT(list.list, SizeIs(2));
    EXPECT_EQ(list.list[0].uid, member.uid);
    EXPECT_EQ(list.list[0].coins, std::to_string(2 * Prize));
    EXPECT_EQ(list.endAt, group.weekEnd);
    EXPECT_EQ(post<LeaderboardRankResponse>(other, "LdbRank", group, member.uid).rank, 2);

    auto refused = post<LeaderboardResponse>(stranger, "Ldb", group, member.uid);
    EXPECT_EQ(refused.code, LeagueCode::NO_RECORD_OF_USER);
    EXPECT_THAT(refused.list, IsEmpty());
    EXPECT_FALSE(post<LeaderboardRankResponse>(stranger, "LdbRank", group, member.uid).status);

    setServerValue("configuration/league_status", {{"s", int(LeagueState::OFF)}});
    EXPECT_EQ(enter(stranger.uid).subCode, LeagueSubCode::OFF);
    EXPECT_EQ(post<LeaderboardResponse>(member, "Ldb", group, member.uid).subCode, LeagueSubCode::OFF);
}

TEST_F(LeaguesTest, AutomaticPlayersFillGroupsAndKeepWinning) {
    data->hasRivals = true;
    auto who = player();
    auto group = enter(who.uid);
    auto coins = [&] {
        std::map<std::string, int64_t> coins;
        for (auto& row : post<LeaderboardResponse>(who, "Ldb", group, "").list)
            coins[row.uid] = std::stoll(row.coins);
        return coins;
    };
    auto first = coins();
    server.reset();
    utc += 2 * Span::Day;
    server = makeServer(std::make_unique<MemoryStorage>(shelf));
    wait(5);
    auto later = coins();
    EXPECT_THAT(later, SizeIs(testing::Gt(40)));
    for (auto& [uid, before] : first) EXPECT_GE(later[uid], before) << uid;

    std::set<std::string> names;
    auto list = post<LeaderboardResponse>(who, "Ldb", group, "").list;
    for (auto& row : list) {
        auto card = readRecord<PublicRecord>(call(who, "getPublicRecord", {{"uid", row.uid}})).value();
        EXPECT_TRUE(card.isAutomatic && names.insert(row.name).second) << row.name;
        EXPECT_EQ(card.name, row.name);
        EXPECT_EQ(card.avatarId, row.avtaar);
        EXPECT_EQ(card.countryId, row.country);
        EXPECT_EQ(card.stats.league->tier, group.tier);
        EXPECT_GE(card.stats.multiplayerStats.totalWinAmount, std::stoll(row.coins));
        auto& levels = card.stats.challengeStats;
        EXPECT_LT(levels.level, 160) << "the campaign has no more";
        EXPECT_GT(levels.totalPottedToken, levels.totalStrikeHit / 3);
    }

    goTo(group.nextWeekStart);
    auto next = enter(who.uid);
    for (auto& row : post<LeaderboardResponse>(who, "Ldb", next, "").list)
        EXPECT_TRUE(names.insert(row.name).second) << row.name << " again";
}

} // namespace
