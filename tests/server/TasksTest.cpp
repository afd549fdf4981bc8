#include "server/rewards/Tasks.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/ServerEvents.h"
#include "records/TasksPojo.h"
#include "server/Players.h"
#include "server/match/Matches.h"
#include "server/numbers/TasksData.h"
#include "time/Spans.h"

namespace {

using Span::Hour, Span::Day;

constexpr int LevelWithTasks = 2; ///< lowest level at which players get daily tasks

/// A player whose daily tasks the tests can choose.
struct TasksTest : Players {
    /// Status codes in the server's answers.
    static constexpr int Done = 200, AlreadyClaimed = 201, LevelTooLow = 403;

    Player me = newPlayer();

    TasksTest() { setLevel(LevelWithTasks); }

    void setLevel(int level) { setServerValue("default/Y/" + me.uid + "/m/l", level); }

    Json call(const char* name, const Json& arguments) { return Players::call(me, name, arguments); }
    /// Requests today's tasks. Returns the status code, like the next functions.
    int assignTasks(const char* zone = UtcZone) { return call("AssignTask", {{"tz", zone}})["m"].get<int>(); }
    /// Collects the points of a finished task. `day` is the day of this task.
    int collectPoints(int task, const TaskDay& day) {
        return call("ClaimTask", {{"taskId", "t" + std::to_string(task)}, {"day", day.firstSecond}})["m"]
            .get<int>();
    }
    int openChest(int number) { return call("ClaimGroup", {{"group", number}})["m"].get<int>(); }

    /// Returns the player's tasks and chests.
    TasksPojo record() { return read<TasksPojo>("tasks/U/" + me.uid); }
    std::vector<TaskEntity> todaysTasks() { return record().day.tasks(); }
    void replaceTodaysTasks(const std::vector<TaskEntity>& tasks) {
        auto changed = record();
        changed.day.setTasks(tasks);
        setServerValue("tasks/U/" + me.uid, recordJson(changed));
    }
    /// Marks all tasks of today as done. Their points aren't collected yet.
    void completeTodaysTasks() {
        auto all = todaysTasks();
        for (auto& task : all) task.isCompleted = 1;
        replaceTodaysTasks(all);
    }
};

TEST_F(TasksTest, PlayerGetsDifferentPossibleTasksEachDay) {
    setLevel(LevelWithTasks - 1);
    EXPECT_EQ(assignTasks(), LevelTooLow);
    EXPECT_TRUE(todaysTasks().empty());

    setLevel(LevelWithTasks);
    using TaskType = std::tuple<int, int, int>; // kind, kind within this kind, number of players
    auto typeOf = [](const TaskEntity& task) {
        return TaskType(task.kind, task.subKind(), task.details ? task.details->playerCount : 0);
    };
    std::vector<TaskType> yesterday;
    std::set<TaskType> all;
    for (int day = 0; day < 60; ++day) {
        bool isPoor = day % 2; // every second day, the player has spent nearly everything
        setCoins(me, isPoor ? 100 : 1'000'000);
        setGems(me, isPoor ? 0 : 100);
        advanceClock(Day);
        ASSERT_EQ(assignTasks(), Done);
        std::vector<TaskType> today;
        int points = 0;
        for (auto& task : todaysTasks()) {
            today.push_back(typeOf(task));
            points += task.points;
            EXPECT_GT(task.goal, 0);
            EXPECT_NE(task.kind, TaskEntity::Buddies) << "the player has never met another player";
            bool needsGems = task.kind == TaskEntity::PowerAims;
            bool needsCoins = task.kind == TaskEntity::Talk && task.subKind() == TaskEntity::Gifts;
            EXPECT_FALSE(isPoor && (needsGems || needsCoins)) << "the player couldn't pay for this task";
            EXPECT_FALSE(task.kind == TaskEntity::Collect && task.subKind() == TaskEntity::CoinsForVideos)
                << "the player has never watched a video";
        }
        EXPECT_EQ(points, data->tasks->pointsPerDay());
        EXPECT_NE(today, yesterday);
        all.insert(today.begin(), today.end());
        yesterday = today;
    }
    EXPECT_GE(all.size(), 10u) << "the tasks use many parts of the game";
}

// In a match of two, the player sends the emojis 3 and 4, a quick message and gift 3. Then they do other
// things for which there are tasks, such as spins and two purchases, and win the match.
TEST_F(TasksTest, ServerCountsTheProgressOfTasks) {
    using enum TaskEntity::Kind;
    using T = TaskEntity;
    auto prize = int(findBet(data->bets, SmallBet)->prize());
    struct Case {
        const char* what;
        TaskEntity task;
        int afterTalk, atEnd; ///< expected progress
    };
    const TaskSubActions teamWin{.subtype = T::Win, .playerCount = 4},
        gemPack{.subtype = T::GemPack, .product = "gems"};
    const Case cases[] = {
        {"play", {.kind = Matches, .goal = 2, .details = {{.subtype = T::Play}}}, 0, 1},
        {"win a match of four", {.kind = Matches, .goal = 1, .details = teamWin}, 0, 0},
        {"win coins", {.kind = Coins, .goal = prize}, 0, prize},
        {"send emojis", {.kind = Talk, .goal = 2, .details = {{.subtype = T::Emoji}}}, 1, 1}, // one a match
        {"send a message", {.kind = Talk, .goal = 1, .details = {{.subtype = T::Chat}}}, 1, 1},
        {"send a gift", {.kind = Talk, .goal = 1, .details = {{.subtype = T::Gifts}}}, 1, 1},
        {"use a power aim", {.kind = PowerAims, .goal = 1}, 0, 1},
        {"daily spin", {.kind = Collect, .goal = 1, .details = {{.subtype = T::DailySpin}}}, 0, 1},
        {"lucky spin", {.kind = Collect, .goal = 1, .details = {{.subtype = T::LuckySpin}}}, 0, 1},
        {"watch a video", {.kind = Collect, .goal = 1, .details = {{.subtype = T::CoinsForVideos}}}, 0, 1},
        {"make a friend", {.kind = Buddies, .goal = 1}, 0, 1},
        {"emoji 4", {.kind = Talk, .goal = 1, .details = {{.subtype = T::Emoji, .giftOrEmoji = "e4"}}}, 1, 1},
        {"gift 5", {.kind = Talk, .goal = 1, .details = {{.subtype = T::Gifts, .giftOrEmoji = "c5"}}}, 0, 0},
        {"buy anything", {.kind = Purchase, .goal = 2}, 0, 2},
        {"buy gems", {.kind = Purchase, .goal = 1, .details = gemPack}, 0, 1},
    };
    assignTasks();
    std::vector<TaskEntity> tasks;
    for (auto& one : cases) tasks.push_back(one.task);
    replaceTodaysTasks(tasks);
    auto expectProgress = [&](int Case::*expected) {
        auto now = todaysTasks();
        for (size_t i = 0; i < std::size(cases); ++i)
            EXPECT_EQ(now.at(i).progress, cases[i].*expected) << cases[i].what;
    };

    auto other = newPlayer();
    for (auto* player : {&me, &other}) search(*player);
    for (auto* player : {&me, &other}) {
        takeSeat(*player);
        join(*player);
    }
    auto sendEmoji = [&](int index, int count) { // `count` makes each value different
        writeInMatch(me, "C/" + me.seat, std::to_string(index) + "-" + std::to_string(count) + "-" + me.seat);
    };
    sendEmoji(3, 1);
    sendEmoji(4, 2);
    sendEmoji(14, 3); // the numbers 13 to 30 are quick messages
    auto [sender, receiver] = me.seat == "i" ? std::pair("p1", "p2") : std::pair("p2", "p1");
    call("giftCoinsDeduction", {{"giftId", "c3"}, {"no", 1}});
    writeInMatch(me, std::string("Gi/") + sender, std::string(receiver) + "#0#c3");
    call("PowerupUsed", {{"attempt", 0}}); // reports a power aim that was already counted
    expectProgress(&Case::afterTalk);

    call("PowerupUsed", {{"attempt", 1}});
    for (int spins = 0; spins < 2; ++spins) call("claimDailyBonusCoins", {{"tz", UtcZone}});
    call("claimSpinsCoins", {});
    call("RewardDailyBonusFunctions-onRewardTimeLinePopup", {{"type", 0}}); // coins for a video
    Players::call(other, "addNotications", {{"rUid", me.uid}});             // asks to be friends
    call("friendRequestAcceptedAndRejected", {{"sUid", other.uid}, {"s", 1}});
    for (auto* product : {"coins", "gems"})
        server->change([&](Change& change) { Tasks::countPurchase(change, me.uid, product); });
    recordEnoughShots(me);
    leaveMatch(other); // so the player wins
    expectProgress(&Case::atEnd);
    EXPECT_EQ(todaysTasks()[2].isCompleted, 1) << cases[2].what;
}

// The points of the tasks open three chests. After a week, the points and the chests start again.
TEST_F(TasksTest, UncollectedRewardsArePaidAtTheEndOfThePeriod) {
    auto& chests = data->tasks->chests;
    auto firstCoins = chests[0].amount, gemsInChest = chests[1].amount, lastCoins = chests[2].amount;
    auto coinsBefore = coins(me), gemsBefore = gems(me);
    EventData::PaidRewards announced;
    {
        Game::In in(*me.game);
        serverEvents().EventCallback.connect(&hub(), [&](auto& event) {
            if (event.paidRewards) announced = *event.paidRewards;
        });
    }
    assignTasks();
    completeTodaysTasks();
    auto yesterday = record().day;
    EXPECT_EQ(collectPoints(1, yesterday), Done);
    EXPECT_EQ(collectPoints(1, yesterday), AlreadyClaimed);
    EXPECT_EQ(record().rewards.points, todaysTasks()[0].points);

    // After midnight, the reward for yesterday's task can't be claimed: the server has collected all points.
    advanceClock(Day);
    EXPECT_EQ(collectPoints(2, yesterday), AlreadyClaimed);
    EXPECT_EQ(record().rewards.points, data->tasks->pointsPerDay());
    EXPECT_GT(record().day.firstSecond, yesterday.lastSecond);
    EXPECT_GT(record().day.lastSecond * 1000, utc);

    // The player does all tasks of the week, but opens only the first chest.
    for (int day = 1; day < data->tasks->days; ++day, advanceClock(Day)) {
        assignTasks();
        completeTodaysTasks();
        if (day != 2) continue;
        EXPECT_EQ(openChest(1), Done);
        EXPECT_EQ(openChest(1), AlreadyClaimed);
        EXPECT_EQ(openChest(2), AlreadyClaimed) << "it needs more points";
        EXPECT_EQ(coins(me) - coinsBefore, firstCoins);
    }
    EXPECT_EQ(openChest(2), AlreadyClaimed) << "the reward was already paid";
    EXPECT_EQ(coins(me), coinsBefore + firstCoins + lastCoins)
        << "at the end of the week, the server opens the other two chests";
    EXPECT_EQ(gems(me), gemsBefore + gemsInChest);
    EXPECT_TRUE(announced.gems == gemsInChest && announced.coins == lastCoins)
        << "only for chests that the player hasn't opened";
    EXPECT_EQ(record().rewards.points, 0);
    assignTasks();
    EXPECT_EQ(coins(me), coinsBefore + firstCoins + lastCoins) << "nothing is paid twice";
}

// Tasks are valid until midnight in the player's time zone. If the time zone changes, the day only gets
// longer or shorter, and the player keeps its tasks.
TEST_F(TasksTest, ChangedTimeZoneDoesNotRepeatADay) {
    constexpr const char *FarEast = "Etc/GMT-14", *FarWest = "Etc/GMT+12"; // UTC+14 and UTC-12
    assignTasks(FarEast);
    auto first = record().day;
    completeTodaysTasks();
    struct Case {
        const char* zone;
        int utcHourOfMidnight;
    };
    for (auto [zone, utcHourOfMidnight] : {Case{FarWest, 12}, {UtcZone, 0}, {FarEast, 10}}) {
        assignTasks(zone);
        auto day = record().day;
        EXPECT_EQ(day.firstSecond, first.firstSecond) << zone;
        EXPECT_GT(day.lastSecond * 1000, utc) << zone;
        EXPECT_EQ((day.lastSecond + 1) * 1000 % Day / Hour, utcHourOfMidnight) << zone;
    }
}

} // namespace
