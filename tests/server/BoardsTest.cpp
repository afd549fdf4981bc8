#include "server/competition/Boards.h"
#include "records/LeaderBoardRecords.h"
#include "server/Players.h"
#include "server/records/Change.h"
#include "time/Spans.h"

#include <map>

using testing::ElementsAre, testing::IsEmpty, testing::SizeIs;

namespace {

/// The paths of the leaderboards on the server.
constexpr const char *Today = "ldb/win?call=d_ldb", *ThisWeek = "ldb/win?call=w_ldb",
                     *ThisMonth = "ldb/win?call=m_ldb", *AllTime = "ldb/win?call=a_ldb", *Friends = "ldb/fof";

struct BoardsTest : Players {
    void winCoins(const std::string& uid, int64_t coins) {
        server->change([&](Change& change) { Boards::addWin(change, uid, coins); });
    }
    /// Returns a leaderboard as this player sees it.
    LeaderBoardResponse leaderboard(Player& player, const char* path) {
        return readRecordText<LeaderBoardResponse>(sendHttp(player, {.url = path}).body).value();
    }
};

// The server stores exact ranks only for the first hundred players. For the others, it only counts how many
// players have won about how much, so their ranks may be wrong by one or two.
TEST_F(BoardsTest, RanksFollowTheCoinsThatWereWon) {
    constexpr int PlayerCount = 400;
    std::map<std::string, int64_t> wonCoins;
    Random random(7);
    for (int wins = 0; wins < 2000; ++wins) {
        auto uid = "player" + std::to_string(random.range(0, PlayerCount));
        auto coins = int64_t(std::exp(random.between(5, 25)));
        wonCoins[uid] += coins;
        winCoins(uid, coins);
    }
    std::vector<std::pair<int64_t, std::string>> bestFirst;
    for (auto& [uid, coins] : wonCoins) bestFirst.emplace_back(-coins, uid);
    std::ranges::sort(bestFirst);

    auto rankOf = [&](const std::string& uid) {
        int64_t rank = 0;
        server->change([&](Change& change) { rank = Boards::rankOf(change, uid, Boards::Day); });
        return rank;
    };
    int inexactRanks = 0;
    for (size_t i = 0; i < bestFirst.size(); ++i) {
        auto rank = rankOf(bestFirst[i].second), exactRank = int64_t(i) + 1;
        if (exactRank <= 100)
            EXPECT_EQ(rank, exactRank);
        else
            EXPECT_NEAR(double(rank), double(exactRank), 2);
        inexactRanks += rank != exactRank;
    }
    EXPECT_LT(inexactRanks, 10);
    EXPECT_EQ(rankOf("nobody"), -1) << "a player who has won nothing has no rank";
}

TEST_F(BoardsTest, EachLeaderboardRestartsWithItsPeriod) {
    auto player = newPlayer();
    // Returns the player's coins in the leaderboards of the day, the week, the month, and all time.
    auto coinsInLeaderboards = [&] {
        std::vector<int64_t> coins;
        for (auto* path : {Today, ThisWeek, ThisMonth, AllTime}) {
            auto list = leaderboard(player, path);
            bool hasWon = list.user->coins > 0;
            EXPECT_EQ(list.user->rank, hasWon ? 1 : -1);
            EXPECT_EQ(list.data.size(), hasWon ? 1u : 0u);
            coins.push_back(list.user->coins);
        }
        return coins;
    };
    winCoins(player.uid, 10); // on Thursday, 1 January
    EXPECT_THAT(coinsInLeaderboards(), ElementsAre(10, 10, 10, 10));
    advanceClock(Span::Day);
    winCoins(player.uid, 1);
    EXPECT_THAT(coinsInLeaderboards(), ElementsAre(1, 11, 11, 11)) << "on Friday";
    advanceClock(3 * Span::Day);
    EXPECT_THAT(coinsInLeaderboards(), ElementsAre(0, 0, 11, 11)) << "on Monday";
    advanceClock(27 * Span::Day);
    EXPECT_THAT(coinsInLeaderboards(), ElementsAre(0, 0, 0, 11)) << "on 1 February";
}

TEST_F(BoardsTest, PlayersCanSetOnlyTheirOwnFriends) {
    auto player = newPlayer(), poorFriend = newPlayer(), richFriend = newPlayer();
    // The provider "1" is the social network. A player must be signed in there to have friends from it.
    setServerValue("system/accounts/" + player.uid,
                   {{"uid", player.uid}, {"providers", {{{"provider", "1"}, {"id", "17"}}}}});
    winCoins(richFriend.uid, 300);
    winCoins(player.uid, 200);
    // `player` sends a list of the friends of `uid`. Returns the HTTP status.
    auto setFriendsOf = [&](const std::string& uid, std::vector<std::string> friends) {
        auto body = recordText(FOF_Record{uid, std::move(friends)});
        return sendHttp(player, {.url = Friends, .method = "POST", .body = body}).status;
    };
    EXPECT_THAT(leaderboard(player, Friends).data, IsEmpty());
    EXPECT_EQ(setFriendsOf(player.uid, {poorFriend.uid, richFriend.uid, "deleted", "a/b", player.uid}), 200);
    EXPECT_EQ(setFriendsOf(poorFriend.uid, {}), 403) << "players can't change the friends of others";

    auto friends = leaderboard(player, Friends);
    ASSERT_THAT(friends.data, SizeIs(3)) << "the player and two friends; the other two ids have no account";
    EXPECT_EQ(friends.data[0].uid, richFriend.uid);
    EXPECT_EQ(friends.data[2].uid, poorFriend.uid);
    EXPECT_EQ(friends.user->rank, 2);
    EXPECT_THAT(leaderboard(poorFriend, Friends).data, IsEmpty()) << "this player has sent no friends";
}

TEST_F(BoardsTest, AutomaticPlayersFillEmptyLeaderboards) {
    data->hasRivals = true;
    utc += Span::Day / 2; // they win coins in the course of the day
    auto player = newPlayer();
    for (auto* path : {Today, ThisWeek, ThisMonth, AllTime}) {
        auto list = leaderboard(player, path);
        EXPECT_THAT(list.data, SizeIs(100)) << path;
        EXPECT_TRUE(std::ranges::is_sorted(list.data, std::greater(), &LeaderBoardUserInfo::coins));
        EXPECT_EQ(list.user->rank, -1) << "the player has won nothing yet";
    }
    winCoins(player.uid, 1);
    EXPECT_GT(leaderboard(player, Today).user->rank, 100)
        << "at least a hundred automatic players have won more than one coin";
    winCoins(player.uid, 1'000'000'000'000);
    auto allTime = leaderboard(player, AllTime);
    EXPECT_EQ(allTime.data[0].uid, player.uid);
    EXPECT_EQ(allTime.user->rank, 1);

    // From month to month, the winnings of automatic players must never fall.
    for (int month = 0; month < 12; ++month) {
        auto before = leaderboard(player, AllTime).data;
        advanceClock(31 * Span::Day);
        auto after = leaderboard(player, AllTime).data;
        for (size_t i = 0; i < 50; ++i) {
            auto samePlayer = std::ranges::find(after, before[i].uid, &LeaderBoardUserInfo::uid);
            ASSERT_TRUE(samePlayer != after.end() && samePlayer->coins >= before[i].coins)
                << "rank " << i + 1 << " in month " << month;
        }
    }
}

} // namespace
