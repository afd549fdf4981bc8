#include "progression/tasks/TaskManager.h"

#include "OpenScreen.h"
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
#include "store/ads/AdPanels.h"

namespace {

using Task = TaskEntity;
using TaskState = TaskItemUI::State;

constexpr int FirstLevelWithTasks = 2;

/// Fixture with a complete app and the server that stores the player's tasks. The player has reached the
/// level from which on they get tasks.
struct TaskManagerTest : World {
    Game& me = guest(StoresData); // so that the app can be restarted
    const std::string uid = me.uid();

    TaskManagerTest() {
        setServerValue("default/Y/" + uid + "/m/l", FirstLevelWithTasks);
        wait(1);
    }
    int64_t coins() { return coinsOnServer(uid); }
    int64_t gems() { return gemsOnServer(uid); }
    TasksPojo tasksOnServer() { return readRecord<TasksPojo>(serverValue("tasks/U/" + uid)).value(); }
    void setTasksOnServer(const TasksPojo& tasks) { setServerValue("tasks/U/" + uid, recordJson(tasks)); }
    /// Completes one of today's five tasks, counted from 0, as if the player had reached its goal.
    void completeTask(size_t index) {
        auto record = tasksOnServer();
        auto tasks = record.day.tasks();
        tasks[index].progress = tasks[index].goal;
        tasks[index].isCompleted = 1;
        record.day.setTasks(tasks);
        setTasksOnServer(record);
        wait(0.5);
    }
    TaskSceneUI& openTasksPage(Game& game) {
        Game::In in(game);
        game.app->scenes().load("DailyTask");
        wait(2);
        return tasksPage(game);
    }
    static TaskSceneUI& tasksPage(Game& game) { return openScreen<TaskSceneUI>(game); }
    std::vector<NoticeBanner*> banners() const {
        std::vector<NoticeBanner*> all;
        for (auto* screen : me.app->screens())
            if (auto* banner = dynamic_cast<NoticeBanner*>(screen)) all.push_back(banner);
        return all;
    }
};

TEST_F(TaskManagerTest, AutomaticPaymentIsAnnouncedOnce) {
    Game::In in(me);
    sceneManager().GoToMainMenu();
    app().make<AdBanner>(); // at the lower edge, so it doesn't cover the announcement
    wait(1);
    // The server has paid rewards that the player hadn't collected in time: 1,500 coins and 20 gems.
    setServerValue("event/E/" + uid + "/r", {{"c", 1500}, {"g", 20}});
    wait(1);
    ASSERT_EQ(banners().size(), 1);
    EXPECT_EQ(banners()[0]->text.text(), "Saved for you: Coins 1500 · Gems 20");
    wait(6);
    EXPECT_EQ(banners().size(), 0);
    EXPECT_TRUE(serverValue("event/E/" + uid).is_null()) << "so that it isn't announced again";
}

TEST_F(TaskManagerTest, FinishedTaskHasABannerAndIsCollectedOnThePage) {
    Game::In in(me);
    EXPECT_EQ(taskManager().unfinishedTasks(), 5) << "tasks are assigned when the player reaches the level";
    sceneManager().startMatch({.GameType = GameTypeEnum::LOCAL});
    wait(1);
    completeTask(1);
    EXPECT_EQ(banners().size(), 1);
    wait(6);
    EXPECT_EQ(banners().size(), 0);
    completeTask(0);
    completeTask(2);
    EXPECT_EQ(banners().size(), 1) << "only one banner at a time";
    EXPECT_EQ(taskManager().unfinishedTasks(), 2) << "three of five tasks are completed";
    EXPECT_EQ(taskManager().rewardsToCollect(), 3);

    auto& page = openTasksPage(me);
    auto& task = page.taskItems[1];
    EXPECT_EQ(task.state, TaskState::Done);
    EXPECT_TRUE(task.collectBtn.press());
    wait(1);
    EXPECT_EQ(task.state, TaskState::Claimed);
    EXPECT_EQ(page.points, tasksOnServer().day.tasks()[1].points);

    // When the page opens, it shows the tasks as the player last saw them. A moment later, it shows their
    // current state.
    page.back();
    wait(1);
    completeTask(3);
    me.app->scenes().load("DailyTask");
    wait(0.4);
    EXPECT_EQ(tasksPage(me).taskItems[3].state, TaskState::Running);
    wait(1);
    EXPECT_EQ(tasksPage(me).taskItems[3].state, TaskState::Done);
}

TEST_F(TaskManagerTest, OfflineStartShowsTheLastKnownTasks) {
    completeTask(0);
    completeTask(1);
    restart(me);
    me.connector().isOffline = true;
    signIn(me);
    Game::In in(me);
    EXPECT_EQ(taskManager().unfinishedTasks(), 3) << "two of five tasks are completed";
    EXPECT_EQ(openTasksPage(me).taskItems[1].state, TaskState::Done);

    me.connector().isOffline = false;
    completeTask(2);
    wait(10); // until the app has connected again
    EXPECT_EQ(taskManager().unfinishedTasks(), 2);
}

TEST_F(TaskManagerTest, TasksEndAtMidnightWhereThePlayerHasTravelled) {
    constexpr int HoursEast = 5;
    Game::In in(me);
    auto endBeforeFlight = taskManager().tasks()->day.lastSecond;
    app().device().utcOffset = app().device().utcOffsetNow = HoursEast * 3600;
    wait(3);
    EXPECT_EQ(endBeforeFlight - taskManager().tasks()->day.lastSecond, HoursEast * 3600);
}

TEST_F(TaskManagerTest, TwoDevicesOpenAChestOnce) {
    // The player has enough points for the first two chests.
    auto record = tasksOnServer();
    auto& chests = record.rewards.chests;
    record.rewards.points = chests[1].neededPoints;
    for (int i : {0, 1}) chests[size_t(i)].isUnlocked = 1;
    setTasksOnServer(record);
    // The second device is a copy of the first, so it has the same account.
    std::filesystem::copy(me.folder, scratch.path / "2", std::filesystem::copy_options::recursive);
    auto& secondDevice = games.emplace_back();
    secondDevice.folder = scratch.path / "2";
    restart(secondDevice);
    signIn(secondDevice);
    ASSERT_EQ(secondDevice.uid(), uid);

    // On both devices, the player presses the second chest, and then the first.
    auto coinsBefore = coins(), gemsBefore = gems();
    auto &firstPage = openTasksPage(me), &secondPage = openTasksPage(secondDevice);
    for (auto [game, page] : {std::pair(&me, &firstPage), {&secondDevice, &secondPage}}) {
        Game::In in(*game);
        EXPECT_TRUE(page->rewardItems[1].collectBtn.press());
        EXPECT_FALSE(page->feast.shown()) << "the previous chest must be opened first";
        EXPECT_TRUE(page->rewardItems[0].collectBtn.press());
    }
    wait(3);
    EXPECT_EQ(coins() - coinsBefore, chests[0].amount);
    EXPECT_EQ(gems(), gemsBefore) << "the second chest, which contains gems, is closed";
    EXPECT_NE(firstPage.feast.shown(), secondPage.feast.shown()) << "only one device shows the reward";
    for (auto* page : {&firstPage, &secondPage})
        EXPECT_EQ(page->rewardItems.size(), 3u) << "an opened chest stays on the page";
}

TEST_F(TaskManagerTest, TasksAreReplacedAtMidnightOnTheOpenPage) {
    auto setTimeToMidnight = [this](int64_t milliseconds) {
        utc = tasksOnServer().day.lastSecond * 1000 - milliseconds;
    };
    completeTask(0);
    auto& page = openTasksPage(me);
    auto yesterday = tasksOnServer().day;
    setTimeToMidnight(1500);
    wait(1);
    Game::In in(me);
    EXPECT_EQ(page.taskTimer.text(), "0m 2s") << "1.5 s until the day's last second is over, rounded up";
    EXPECT_EQ(page.taskItems[0].state, TaskState::Done);
    wait(1.5); // until after midnight
    page.taskItems[0].collectBtn.press();
    wait(2);
    EXPECT_GT(tasksOnServer().day.firstSecond, yesterday.lastSecond);
    EXPECT_EQ(tasksOnServer().rewards.points, yesterday.tasks()[0].points)
        << "yesterday's task is counted once";
    EXPECT_FALSE(page.isWaiting) << "the new tasks have been loaded";
    EXPECT_EQ(page.taskItems[0].state, TaskState::Running);

    // At the next midnight, the player presses nothing.
    setTimeToMidnight(500);
    wait(3);
    EXPECT_FALSE(page.isWaiting);

    // Without a server, the tasks of the next day can't be loaded. So the page closes after a timeout.
    setTimeToMidnight(-2000);
    waitWithoutServer(30);
    EXPECT_EQ(SceneManager::GetCurrentSceneName(), SceneManager::maineMenuSceneName2);
}

/// Plays matches between two complete apps, and checks the players' tasks after them.
TEST(TasksInAMatchTest, TokensCountAfterEachShotAndMatchesAtTheirEnd) {
    auto data = std::make_shared<ServerData>(ServerData::read("server/data"));
    int tokensInTasks = 0, tokensInMatches = 0;
    for (uint64_t seed : {3, 4, 5, 6}) {
        SCOPED_TRACE(seed);
        Duel duel({.seed = seed}, data);
        auto areSignedIn = [&] {
            return std::ranges::all_of(duel.players, [](auto& player) { return !player.uid().empty(); });
        };
        while (!areSignedIn()) duel.runFrame();

        // Gives both players the same three tasks.
        duel.server->change([&](Change& change) {
            for (auto& player : duel.players) {
                change.set({"default", "Y", player.uid(), "m", "l"}, FirstLevelWithTasks);
                findFunction("AssignTask")(change, {player.uid()}, {{"tz", "Africa/Abidjan"}});
                auto record = change.read<TasksPojo>({"tasks", "U", player.uid()});
                record.day.setTasks(
                    {{.kind = Task::Tokens, .goal = 100},
                     {.kind = Task::Matches, .goal = 1, .details = {{.subtype = Task::Play}}},
                     {.kind = Task::Matches, .goal = 1, .details = {{.subtype = Task::Win}}}});
                change.set({"tasks", "U", player.uid()}, recordJson(record));
            }
        });
        EXPECT_EQ(duel.play().fault, "");

        int completedWins = 0, mostTokens = 0;
        for (auto& player : duel.players) {
            auto tasks = readRecord<TasksPojo>(duel.server->read({"tasks", "U", player.uid()}))->day.tasks();
            auto &tokensTask = tasks[0], &playTask = tasks[1], &winTask = tasks[2];
            EXPECT_EQ(playTask.isCompleted, 1);
            completedWins += winTask.isCompleted;
            tokensInTasks += tokensTask.progress;
            mostTokens = std::max(mostTokens, tokensTask.progress);

            // The player's app has also counted the pocketed tokens, in the record of the match.
            App::Enter in(player.app);
            auto& storage = localStorage();
            auto seat = Seats::getPlayerId_ToString(storage.online_me_playerIndex, false);
            auto counted = duel.server->read({"default", "A", storage.getLastGameId(), "DT", "T", seat});
            tokensInMatches += counted.is_null() ? 0 : counted.get<int>();
        }
        EXPECT_EQ(completedWins, 1) << "only the winner's task is completed";
        EXPECT_GE(mostTokens, 5) << "together, the players have pocketed at least the winner's nine tokens";
    }
    EXPECT_NEAR(tokensInTasks, tokensInMatches, 8) << "only queens without a cover may differ";
}

} // namespace
