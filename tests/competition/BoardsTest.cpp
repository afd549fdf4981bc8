#include "competition/CompetitionWorld.h"

#include "shared/AvatarsList.h"

namespace {

using enum LeaderBoardType;

std::vector<RankEntry> players(int count) {
    std::vector<RankEntry> all;
    for (int i = 1; i <= count; ++i)
        all.push_back({.uid = "p" + std::to_string(i),
                       .name = "N" + std::to_string(i),
                       .avatarId = std::to_string(1 + i % 20),
                       .coins = 1000 - i,
                       .rank = i});
    return all;
}

struct RankListTest : CompetitionWorld {
    struct Page : Screen {
        Page() : Screen("Page", Layer::Scene) {}
        RankList list{*this, "list"};
    };
    RankList& list = app().make<Page>().list;
};

TEST_F(RankListTest, RowsAreReusedWithTheRightPlayer) {
    auto all = players(100);
    all[40].uid = hub().getCurrentUserId();
    list.set(all);
    wait(2);
    EXPECT_LT(list.rows.size(), 20u);
    for (double to : {0.0, 3000.0, 14000.0, 6000.0}) {
        list.scroll.slide(to);
        for (int frames = 0; frames < 30; ++frames) {
            frame();
            for (auto& row : list.rows) {
                if (!row.shown() || row.isOwn) continue;
                int number = row.rank;
                EXPECT_EQ(row.name.text(), "N" + std::to_string(number));
                EXPECT_EQ(row.portrait.source.get(), AvatarsList::getImage(std::to_string(1 + number % 20)));
            }
        }
        int inSight = 0;
        for (auto& row : list.rows)
            inSight += row.top + 152 > list.scroll.value && row.top < list.scroll.value + list.sight.value;
        EXPECT_GE(inSight, 8) << to;
    }
}

TEST_F(RankListTest, OwnRowSticksToTheEdgeWhenScrolledAway) {
    auto all = players(100);
    all[40].uid = hub().getCurrentUserId();
    list.set(all);
    using enum RankList::Edge;
    for (auto [to, edge] : {std::pair{0.0, Bottom}, {5500.0, None}, {9000.0, Top}}) {
        list.scroll.slide(to);
        EXPECT_EQ(list.edge, edge) << to;
    }
    EXPECT_EQ(list.own[0].rank, 41);
    list.set(players(100));
    EXPECT_EQ(list.edge, None);
    all.resize(2);
    list.set(all, true);
    wait(1);
    EXPECT_FALSE(list.empty());
    EXPECT_FALSE(list.topWinnerDatas[2].shown());
}

struct BoardsScreenTest : CompetitionWorld {};

TEST_F(BoardsScreenTest, LeaderboardIsCachedUntilAMatchChangesIt) {
    goTo(Monday + Span::Day + 12 * Span::Hour);
    auto& boards = look().boards;
    press(openScreen<LeagueAndLeaderCanvas>().leaderButton);
    EXPECT_EQ(boards.current_LeaderBoard, int(DailyLeaderBoard));
    ASSERT_FALSE(boards.list.empty());
    EXPECT_FALSE(leaderBoards().isExpired(DailyLeaderBoard));
    find<LeaderBoards>()->expire();
    EXPECT_TRUE(leaderBoards().isExpired(DailyLeaderBoard));

    waitWithoutServer(1);
    auto away = std::move(server);
    press(boards.tabs[int(WeeklyLeaderBoard)].btn, 12);
    EXPECT_TRUE(boards.message.shown() && !boards.loading.shown());
    press(boards.tabs[int(DailyLeaderBoard)].btn, 12);
    EXPECT_FALSE(boards.list.empty()) << "the cached list stays visible";
    server = std::move(away);
}

TEST_F(BoardsScreenTest, FriendsLeaderboardFillsAfterSignInOnItsPage) {
    signedInPlayer(Ravi);
    auto& boards = look().boards;
    press(openScreen<LeagueAndLeaderCanvas>().leaderButton);
    press(boards.tabs[int(FriendOfFriendBoard)].btn);
    EXPECT_TRUE(boards.list.empty() && !boards.invites.shown());
    press(boards.action, 0);
    pick(Asha, 8);
    EXPECT_FALSE(boards.message.shown());
    std::vector<std::string> names;
    for (auto& row : boards.list.rows)
        if (row.shown()) names.push_back(row.name.text() + " " + std::to_string(row.level));
    EXPECT_THAT(names, testing::UnorderedElementsAre("Asha 1", "Ravi 1"));
    EXPECT_TRUE(boards.invites.shown());
}

} // namespace
