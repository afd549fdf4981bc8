#include "server/competition/Boards.h"
#include "records/AuthUser.h"
#include "records/LeaderBoardRecords.h"
#include "server/Players.h"
#include "server/records/Change.h"
#include "time/Spans.h"

#include <map>

using testing::ElementsAre, testing::IsEmpty, testing::SizeIs;

namespace {

/// The paths of the leaderboards on the server.
constexpr const char *Today = "win?call=d_ldb", *ThisWeek = "win?call=w_ldb", *ThisMonth = "win?call=m_ldb",
                     *AllTime = "win?call=a_ldb", *Friends = "fof";

struct BoardsTest : Players {
    void winCoins(const std::string& uid, int64_t coins) {
        server->change([&](Change& change) { Boards::addWin(change, uid, coins); });
    }
    HttpResponse send(Player& who, HttpRequest request) {
        Game::In in(*who.game);
        Replies<HttpResponse> reply;
        request.url = "server:/ldb/" + request.url;
        cloud().send(request, reply);
        return waitForReply(reply);
    }
    /// Returns a leaderboard as this player sees it.
    LeaderBoardResponse leaderboard(Player& who, const char* path) {
        return readRecordText<LeaderBoardResponse>(send(who, {.url = path}).body).value();
    }
};

// The server stores exact ranks only for the first hundred players. It estimates the others from the number
// of players with similar winnings.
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
    auto who = player();
    /// Returns the player's coins in the leaderboards of the day, the week, the month, and all time.
    auto coinsInLeaderboards = [&] {
        std::vector<int64_t> coins;
        for (auto* path : {Today, ThisWeek, ThisMonth, AllTime}) {
            auto list = leaderboard(who, path);
            bool hasWon = list.user->coins > 0;
            EXPECT_EQ(list.user->rank, hasWon ? 1 : -1);
            EXPECT_EQ(list.data.size(), hasWon ? 1u : 0u);
            coins.push_back(list.user->coins);
        }
        return coins;
    };
    auto waitDays = [&](int days) {
        utc += days * Span::Day;
        wait(1);
    };
    winCoins(who.uid, 10); // on Thursday, 1 January
    EXPECT_THAT(coinsInLeaderboards(), ElementsAre(10, 10, 10, 10));
    waitDays(1);
    winCoins(who.uid, 1);
    EXPECT_THAT(coinsInLeaderboards(), ElementsAre(1, 11, 11, 11)) << "on Friday";
    waitDays(3);
    EXPECT_THAT(coinsInLeaderboards(), ElementsAre(0, 0, 11, 11)) << "on Monday";
    waitDays(27);
    EXPECT_THAT(coinsInLeaderboards(), ElementsAre(0, 0, 0, 11)) << "on 1 February";
}

TEST_F(BoardsTest, PlayersCanSetOnlyTheirOwnFriends) {
    auto who = player(), poorFriend = player(), richFriend = player();
    // Only players who are signed in at the social network can have friends there.
    setServerValue(
        "system/accounts/" + who.uid,
        {{"uid", who.uid}, {"providers", {{{"provider", AuthUser::SocialNetwork}, {"id", "17"}}}}});
    winCoins(richFriend.uid, 300);
    winCoins(who.uid, 200);
    /// Sends a list of friends on behalf of `who`. Returns the HTTP status.
    auto setFriendsOf = [&](const std::string& uid, std::vector<std::string> friends) {
        auto body = recordText(FOF_Record{uid, std::move(friends)});
        return send(who, {.url = Friends, .method = "POST", .body = body}).status;
    };
    EXPECT_THAT(leaderboard(who, Friends).data, IsEmpty());
    EXPECT_EQ(setFriendsOf(who.uid, {poorFriend.uid, richFriend.uid, "deleted", "a/b", who.uid}), 200);
    EXPECT_EQ(setFriendsOf(poorFriend.uid, {}), 403) << "the request must come from this player";

    auto friends = leaderboard(who, Friends);
    ASSERT_THAT(friends.data, SizeIs(3)) << "with the player, and without invalid ids";
    EXPECT_EQ(friends.data[0].uid, richFriend.uid);
    EXPECT_EQ(friends.data[2].uid, poorFriend.uid);
    EXPECT_EQ(friends.user->rank, 2);
    EXPECT_THAT(leaderboard(poorFriend, Friends).data, IsEmpty()) << "this player has sent no friends";
}

TEST_F(BoardsTest, AutomaticPlayersFillEmptyLeaderboards) {
    data->hasRivals = true;
    utc += Span::Day / 2; // they win coins in the course of the day
    auto who = player();
    for (auto* path : {Today, ThisWeek, ThisMonth, AllTime}) {
        auto list = leaderboard(who, path);
        EXPECT_THAT(list.data, SizeIs(100)) << path;
        EXPECT_TRUE(std::ranges::is_sorted(list.data, std::greater(), &LeaderBoardUserInfo::coins));
        EXPECT_EQ(list.user->rank, -1) << "the player has won nothing yet";
    }
    winCoins(who.uid, 1);
    EXPECT_GT(leaderboard(who, Today).user->rank, 100) << "all automatic players have won more than one coin";
    winCoins(who.uid, 1'000'000'000'000);
    auto allTime = leaderboard(who, AllTime);
    EXPECT_EQ(allTime.data[0].uid, who.uid);
    EXPECT_EQ(allTime.user->rank, 1);

    // From month to month, the winnings of automatic players must never fall.
    for (int month = 0; month < 12; ++month) {
        auto before = leaderboard(who, AllTime).data;
        utc += 31 * Span::Day;
        wait(0.2);
        auto after = leaderboard(who, AllTime).data;
        for (size_t i = 0; i < 50; ++i) {
            auto samePlayer = std::ranges::find(after, before[i].uid, &LeaderBoardUserInfo::uid);
            ASSERT_TRUE(samePlayer != after.end() && samePlayer->coins >= before[i].coins)
                << "rank " << i + 1 << " in month " << month;
        }
    }
}

} // namespace
