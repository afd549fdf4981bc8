#include "server/competition/Boards.h"
#include "records/LeaderBoardRecords.h"
#include "server/Players.h"
#include "server/records/Change.h"
#include "time/Spans.h"

#include <map>

using testing::ElementsAre, testing::IsEmpty, testing::SizeIs;

namespace {

struct BoardsTest : Players {
    void win(const std::string& uid, int64_t coins) {
        server->change([&](Change& change) { Boards::addWin(change, uid, coins); });
    }
    int64_t rank(const std::string& uid, Boards::Board board) {
        int64_t rank = 0;
        server->change([&](Change& change) { rank = Boards::rankOf(change, uid, board); });
        return rank;
    }
    HttpResponse send(Player& who, HttpRequest request) {
        Game::In in(*who.game);
        Replies<HttpResponse> reply;
        request.url = "server:/ldb/" + request.url;
        cloud().send(request, reply);
        return waitForReply(reply);
    }
    LeaderBoardResponse board(Player& who, const char* which) {
        return readRecordText<LeaderBoardResponse>(send(who, {.url = which}).body).value();
    }
};

TEST_F(BoardsTest, RanksFollowTheCoinsThatWereWon) {
    constexpr int Players = 400;
    std::map<std::string, int64_t> won;
    Random random(7);
    for (int i = 0; i < 2000; ++i) {
        auto uid = "player" + std::to_string(random.range(0, Players));
        auto coins = int64_t(std::exp(random.between(5, 25)));
        won[uid] += coins;
        win(uid, coins);
    }
    std::vector<std::pair<int64_t, std::string>> order;
    for (auto& [uid, coins] : won) order.emplace_back(-coins, uid);
    std::ranges::sort(order);
    int inexact = 0;
    for (size_t i = 0; i < order.size(); ++i) {
        auto told = rank(order[i].second, Boards::Day), right = int64_t(i) + 1;
        if (i < 100)
            EXPECT_EQ(told, right);
        else
            EXPECT_NEAR(double(told), double(right), 2);
        inexact += told != right;
    }
    EXPECT_LT(inexact, 10);
    EXPECT_EQ(rank("nobody", Boards::Day), -1);
}

TEST_F(BoardsTest, EachLeaderboardRestartsWithItsPeriod) {
    auto who = player();
    auto coins = [&] {
        std::vector<int64_t> coins;
        for (auto* call : {"win?call=d_ldb", "win?call=w_ldb", "win?call=m_ldb", "win?call=a_ldb"}) {
            auto reply = board(who, call);
            EXPECT_EQ(reply.user->rank, reply.user->coins ? 1 : -1);
            EXPECT_EQ(reply.data.size(), reply.user->coins ? 1u : 0u);
            coins.push_back(reply.user->coins);
        }
        return coins;
    };
    win(who.uid, 10);
    EXPECT_THAT(coins(), ElementsAre(10, 10, 10, 10));
    utc += Span::Day; // the test begins on Thursday, 1 January
    wait(1);
    win(who.uid, 1);
    EXPECT_THAT(coins(), ElementsAre(1, 11, 11, 11));
    utc += 3 * Span::Day;
    wait(1);
    EXPECT_THAT(coins(), ElementsAre(0, 0, 11, 11));
    utc += 27 * Span::Day;
    wait(1);
    EXPECT_THAT(coins(), ElementsAre(0, 0, 0, 11));
}

TEST_F(BoardsTest, PlayersCanSetOnlyTheirOwnFriends) {
    auto who = player(), close = player(), rich = player();
    setServerValue("system/accounts/" + who.uid,
                   {{"uid", who.uid}, {"providers", {{{"provider", "1"}, {"id", "17"}}}}});
    win(rich.uid, 300);
    win(who.uid, 200);
    auto tell = [&](const std::string& uid, std::vector<std::string> friends) {
        return send(who,
                    {.url = "fof", .method = "POST", .body = recordText(FOF_Record{uid, std::move(friends)})})
            .status;
    };
    EXPECT_THAT(board(who, "fof").data, IsEmpty());
    EXPECT_EQ(tell(who.uid, {close.uid, rich.uid, "gone", "a/b", who.uid}), 200);
    EXPECT_EQ(tell(close.uid, {}), 403);
    auto friends = board(who, "fof");
    ASSERT_THAT(friends.data, SizeIs(3));
    EXPECT_EQ(friends.data[0].uid, rich.uid);
    EXPECT_EQ(friends.data[2].uid, close.uid);
    EXPECT_EQ(friends.user->rank, 2);
    EXPECT_THAT(board(close, "fof").data, IsEmpty());
}

TEST_F(BoardsTest, AutomaticPlayersFillEmptyLeaderboards) {
    data->hasRivals = true;
    utc += Span::Day / 2;
    auto who = player();
    for (auto* call : {"win?call=d_ldb", "win?call=w_ldb", "win?call=m_ldb", "win?call=a_ldb"}) {
        auto reply = board(who, call);
        EXPECT_THAT(reply.data, SizeIs(100)) << call;
        EXPECT_TRUE(std::ranges::is_sorted(reply.data, std::greater(), &LeaderBoardUserInfo::coins));
        EXPECT_EQ(reply.user->rank, -1);
    }
    win(who.uid, 1);
    EXPECT_GT(board(who, "win?call=d_ldb").user->rank, 100);
    win(who.uid, 1'000'000'000'000);
    auto first = board(who, "win?call=a_ldb");
    EXPECT_EQ(first.data[0].uid, who.uid);
    EXPECT_EQ(first.user->rank, 1);

    // From month to month, the winnings of automatic players must never fall.
    for (int month = 0; month < 12; ++month) {
        auto before = board(who, "win?call=a_ldb").data;
        utc += 31 * Span::Day;
        wait(0.2);
        auto after = board(who, "win?call=a_ldb").data;
        for (size_t i = 0; i < 50; ++i) {
            auto same = std::ranges::find(after, before[i].uid, &LeaderBoardUserInfo::uid);
            ASSERT_TRUE(same != after.end() && same->coins >= before[i].coins)
                << month << " months on, place " << i;
        }
    }
}

} // namespace
