#include "progression/tasks/TaskManager.h"

#include "duel/Duel.h"
#include "platform/Scenes.h"
#include "progression/notices/InGameNotifier.h"
#include "progression/tasks/TaskSceneUI.h"
#include "rules/Seats.h"
#include "server/World.h"
#include "server/records/Change.h"
#include "server/requests/Functions.h"
#include "shared/session/LocalStorage.h"
#include "shell/SceneManager.h"

namespace {

using Task = TaskEntity;

/// Fixture with a complete app and the server that stores the player's tasks.
struct TaskManagerTest : World {
    Game& me = guest(true);
    const std::string uid = me.uid();

    TaskManagerTest() {
        setServerValue("default/Y/" + uid + "/m/l", 2);
        wait(1);
    }
    TasksPojo serverValue() { return readRecord<TasksPojo>(World::serverValue("tasks/U/" + uid)).value(); }
    int64_t purse(const char* which) {
        return World::serverValue("default/Y/" + uid + "/m/" + which).get<int64_t>();
    }
    /// Marks one of today's tasks as done in the server's record.
    void finish(int number) {
        auto document = serverValue();
        auto tasks = document.day.tasks();
        tasks[size_t(number - 1)].progress = tasks[size_t(number - 1)].goal;
        tasks[size_t(number - 1)].isCompleted = 1;
        document.day.setTasks(tasks);
        setServerValue("tasks/U/" + uid, recordJson(document));
        wait(0.5);
    }
    TaskSceneUI& open(Game& game) {
        Game::In in(game);
        game.app->scenes().load("DailyTask");
        wait(2);
        return page(game);
    }
    static TaskSceneUI& page(Game& game) {
        for (auto* screen : game.app->screens())
            if (auto* page = dynamic_cast<TaskSceneUI*>(screen)) return *page;
        throw std::runtime_error("the page isn't open");
    }
    static int banners(Game& game) {
        return int(std::ranges::count_if(game.app->screens(),
                                         [](auto* screen) { return dynamic_cast<NoticeBanner*>(screen); }));
    }
};

TEST_F(TaskManagerTest, AutomaticPaymentIsAnnouncedOnce) {
    Game::In in(me);
    sceneManager().GoToMainMenu();
    wait(1);
    setServerValue("event/E/" + uid + "/r", {{"c", 1500}, {"g", 20}});
    wait(1);
    ASSERT_EQ(banners(me), 1);
    auto& news = *std::ranges::find_if(me.app->screens(),
                                       [](auto* screen) { return dynamic_cast<NoticeBanner*>(screen); });
    EXPECT_EQ(dynamic_cast<NoticeBanner&>(*news).text.text(), "Saved for you: Coins 1500 · Gems 20");
    wait(6);
    EXPECT_EQ(banners(me), 0);
    EXPECT_TRUE(World::serverValue("event/E/" + uid).is_null());
}

TEST_F(TaskManagerTest, FinishedTaskHasABannerAndIsCollectedOnThePage) {
    Game::In in(me);
    EXPECT_EQ(taskManager().unfinishedTasks(), 5) << "tasks are assigned when the player reaches the level";
    sceneManager().startMatch({.GameType = GameTypeEnum::LOCAL});
    wait(1);
    finish(2);
    EXPECT_EQ(banners(me), 1);
    wait(6);
    EXPECT_EQ(banners(me), 0);
    finish(1);
    finish(3);
    EXPECT_EQ(banners(me), 1) << "only one banner at a time";
    EXPECT_EQ(taskManager().unfinishedTasks(), 2);
    EXPECT_EQ(taskManager().rewardsToCollect(), 3);

    auto& page = open(me);
    auto& row = page.taskItems[1];
    EXPECT_EQ(row.state, TaskItemUI::State::Done);
    EXPECT_TRUE(row.collectBtn.press());
    wait(1);
    EXPECT_EQ(row.state, TaskItemUI::State::Claimed);
    EXPECT_EQ(page.points, serverValue().day.tasks()[1].points);

    // When the page opens, it shows the tasks as the player last saw them. A moment later, it shows their
    // current state.
    page.back();
    wait(1);
    finish(4);
    me.app->scenes().load("DailyTask");
    wait(0.4);
    EXPECT_EQ(TaskManagerTest::page(me).taskItems[3].state, TaskItemUI::State::Running);
    wait(1);
    EXPECT_EQ(TaskManagerTest::page(me).taskItems[3].state, TaskItemUI::State::Done);
}

TEST_F(TaskManagerTest, OfflineStartShowsTheLastKnownTasks) {
    finish(1);
    finish(2);
    restart(me);
    me.connector().isOffline = true;
    signIn(me);
    Game::In in(me);
    EXPECT_EQ(taskManager().unfinishedTasks(), 3);
    EXPECT_EQ(open(me).taskItems[1].state, TaskItemUI::State::Done);
    me.connector().isOffline = false;
    finish(3);
    wait(10);
    EXPECT_EQ(taskManager().unfinishedTasks(), 2);
}

TEST_F(TaskManagerTest, TwoDevicesOpenAChestOnce) {
    auto document = serverValue();
    document.rewards.points = document.rewards.chests[1].neededPoints;
    for (int i : {0, 1}) document.rewards.chests[size_t(i)].isUnlocked = 1;
    setServerValue("tasks/U/" + uid, recordJson(document));
    // A copy of the device, with the same account.
    std::filesystem::copy(me.folder, scratch.path / "2", std::filesystem::copy_options::recursive);
    auto& other = games.emplace_back();
    other.folder = scratch.path / "2";
    restart(other);
    signIn(other);
    ASSERT_EQ(other.uid(), uid);

    auto coins = purse("c"), gems = purse("u");
    auto &mine = open(me), &theirs = open(other);
    for (auto [game, page] : {std::pair(&me, &mine), {&other, &theirs}}) {
        Game::In in(*game);
        EXPECT_TRUE(page->rewardItems[1].collectBtn.press());
        EXPECT_FALSE(page->feast.shown()) << "the previous chest must be opened first";
        EXPECT_TRUE(page->rewardItems[0].collectBtn.press());
    }
    wait(3);
    EXPECT_EQ(purse("c") - coins, document.rewards.chests[0].amount);
    EXPECT_EQ(purse("u"), gems);
    EXPECT_NE(mine.feast.shown(), theirs.feast.shown());
    for (auto* page : {&mine, &theirs}) EXPECT_EQ(page->rewardItems.size(), 3u);
}

TEST_F(TaskManagerTest, TasksAreReplacedAtMidnightOnTheOpenPage) {
    finish(1);
    auto& page = open(me);
    auto before = serverValue();
    utc = before.day.lastSecond * 1000 - 1500;
    wait(1);
    Game::In in(me);
    EXPECT_EQ(page.taskTimer.text(), "0m 2s");
    EXPECT_EQ(page.taskItems[0].state, TaskItemUI::State::Done);
    wait(1.5); // until after midnight
    page.taskItems[0].collectBtn.press();
    wait(2);
    EXPECT_GT(serverValue().day.firstSecond, before.day.lastSecond);
    EXPECT_EQ(serverValue().rewards.points, before.day.tasks()[0].points)
        << "yesterday's task is counted once";
    EXPECT_FALSE(page.isWaiting);
    EXPECT_EQ(page.taskItems[0].state, TaskItemUI::State::Running);

    utc = serverValue().day.lastSecond * 1000 - 500; // at the next midnight, the player presses nothing
    wait(3);
    EXPECT_FALSE(page.isWaiting);

    // Without a server, the tasks of the next day can't be loaded. So the page closes after a timeout.
    utc = serverValue().day.lastSecond * 1000 + 2000;
    waitWithoutServer(30);
    EXPECT_EQ(SceneManager::GetCurrentSceneName(), SceneManager::maineMenuSceneName2);
}

/// Plays matches between two complete apps, and checks the players' tasks after them.
TEST(TasksInAMatchTest, TokensCountAfterEachShotAndMatchesAtTheirEnd) {
    auto data = std::make_shared<ServerData>(ServerData::read("server/data"));
    int told = 0, counted = 0;
    for (uint64_t seed : {3, 4, 5, 6}) {
        SCOPED_TRACE(seed);
        Duel duel({.seed = seed}, data);
        auto isReady = [&] {
            return std::ranges::all_of(duel.players, [](auto& one) { return !one.uid().empty(); });
        };
        while (!isReady()) duel.runFrame();
        duel.server->change([&](Change& change) {
            for (auto& player : duel.players) {
                change.set({"default", "Y", player.uid(), "m", "l"}, 2);
                findFunction("AssignTask")(change, {player.uid()}, {{"tz", "Africa/Abidjan"}});
                auto document = change.read<TasksPojo>({"tasks", "U", player.uid()});
                document.day.setTasks(
                    {{.kind = Task::Tokens, .goal = 100},
                     {.kind = Task::Matches, .goal = 1, .details = {{.subtype = Task::Play}}},
                     {.kind = Task::Matches, .goal = 1, .details = {{.subtype = Task::Win}}}});
                change.set({"tasks", "U", player.uid()}, recordJson(document));
            }
        });
        EXPECT_EQ(duel.play().fault, "");
        int wins = 0, most = 0;
        for (auto& player : duel.players) {
            auto tasks = readRecord<TasksPojo>(duel.server->read({"tasks", "U", player.uid()}))->day.tasks();
            App::Enter in(player.app);
            auto& storage = localStorage();
            auto key = Seats::getPlayerId_ToString(storage.online_me_playerIndex, false);
            // Number of pocketed tokens, as counted by the player's app.
            auto tally = duel.server->read({"default", "A", storage.getLastGameId(), "DT", "T", key});
            counted += tally.is_null() ? 0 : tally.get<int>();
            told += tasks[0].progress;
            EXPECT_EQ(tasks[1].isCompleted, 1);
            wins += tasks[2].isCompleted;
            most = std::max(most, tasks[0].progress);
        }
        EXPECT_EQ(wins, 1);
        EXPECT_GE(most, 4);
    }
    EXPECT_NEAR(told, counted, 8) << "only queens without a cover may differ";
}

} // namespace
