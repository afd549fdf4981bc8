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

/// A player whose daily tasks the tests can choose.
struct TasksTest : Players {
    Player me = player();

    TasksTest() { setServerValue("default/Y/" + me.uid + "/m/l", 2); }

    Json call(const char* name, const Json& arguments) { return Players::call(me, name, arguments); }
    int assign(const char* zone = "Africa/Abidjan") {
        return call("AssignTask", {{"tz", zone}})["m"].get<int>();
    }
    TasksPojo document() { return read<TasksPojo>("tasks/U/" + me.uid); }
    std::vector<TaskEntity> tasks() { return document().day.tasks(); }
    /// Replaces the tasks of today.
    void set(const std::vector<TaskEntity>& tasks) {
        auto changed = document();
        changed.day.setTasks(tasks);
        setServerValue("tasks/U/" + me.uid, recordJson(changed));
    }
    int claim(int task) {
        return call("ClaimTask",
                    {{"taskId", "t" + std::to_string(task)}, {"day", document().day.firstSecond}})["m"]
            .get<int>();
    }
    int open(int chest) { return call("ClaimGroup", {{"group", chest}})["m"].get<int>(); }
    std::pair<int64_t, int64_t> purses() {
        auto stats = serverValue("default/Y/" + me.uid + "/m");
        return {stats["c"].get<int64_t>(), stats["u"].get<int64_t>()};
    }
    void pass(int64_t milliseconds) {
        utc += milliseconds;
        wait(0.2);
    }
    /// Marks all tasks of today as done, but not as collected.
    void doAll() {
        auto all = tasks();
        for (auto& task : all) task.isCompleted = 1;
        set(all);
    }
};

TEST_F(TasksTest, PlayerGetsDifferentPossibleTasksEachDay) {
    setServerValue("default/Y/" + me.uid + "/m/l", 1);
    EXPECT_EQ(assign(), 403);
    EXPECT_TRUE(tasks().empty());

    setServerValue("default/Y/" + me.uid + "/m/l", 2);
    auto nameOf = [](const TaskEntity& task) {
        return task.kind * 100 + task.subKind() * 10 + (task.details ? task.details->playerCount : 0);
    };
    std::vector<int> before;
    std::set<int> all;
    for (int day = 0; day < 60; ++day) {
        bool isPoor = day % 2; // every second day, the player has spent nearly everything
        setServerValue("default/Y/" + me.uid + "/m/c", isPoor ? 100 : 1'000'000);
        setServerValue("default/Y/" + me.uid + "/m/u", isPoor ? 0 : 100);
        pass(Day);
        ASSERT_EQ(assign(), 200);
        std::vector<int> now;
        int points = 0;
        for (auto& task : tasks()) {
            now.push_back(nameOf(task));
            points += task.points;
            EXPECT_GT(task.goal, 0);
            EXPECT_NE(task.kind, TaskEntity::Buddies) << "the player has never met another player";
            if (isPoor) {
                EXPECT_NE(task.kind, TaskEntity::PowerAims);
            }
            EXPECT_FALSE(task.kind == TaskEntity::Talk && task.subKind() == TaskEntity::Gifts && isPoor);
            EXPECT_FALSE(task.kind == TaskEntity::Collect && task.subKind() == TaskEntity::CoinsForVideos)
                << "the player has never watched a video";
        }
        EXPECT_EQ(points, data->tasks->pointsPerDay());
        EXPECT_NE(now, before);
        all.insert(now.begin(), now.end());
        before = now;
    }
    EXPECT_GE(all.size(), 10u) << "the tasks use many parts of the game";
}

TEST_F(TasksTest, ServerCountsTheProgressOfTasks) {
    assign();
    using enum TaskEntity::Kind;
    using T = TaskEntity;
    auto prize = findBet(data->bets, Small)->prize();
    set({{.kind = Matches, .goal = 2, .points = 1, .details = {{.subtype = T::Play}}},
         {.kind = Matches, .goal = 1, .points = 1, .details = {{.subtype = T::Win, .playerCount = 4}}},
         {.kind = Coins, .goal = int(prize), .points = 1},
         {.kind = Talk, .goal = 2, .points = 1, .details = {{.subtype = T::Emoji}}},
         {.kind = Talk, .goal = 1, .points = 1, .details = {{.subtype = T::Chat}}},
         {.kind = Talk, .goal = 1, .points = 1, .details = {{.subtype = T::Gifts}}},
         {.kind = PowerAims, .goal = 1, .points = 1},
         {.kind = Collect, .goal = 1, .points = 1, .details = {{.subtype = T::DailySpin}}},
         {.kind = Collect, .goal = 1, .points = 1, .details = {{.subtype = T::LuckySpin}}},
         {.kind = Collect, .goal = 1, .points = 1, .details = {{.subtype = T::CoinsForVideos}}},
         {.kind = Buddies, .goal = 1, .points = 1},
         {.kind = Talk, .goal = 1, .points = 1, .details = {{.subtype = T::Emoji, .giftOrEmoji = "e4"}}},
         {.kind = Talk, .goal = 1, .points = 1, .details = {{.subtype = T::Gifts, .giftOrEmoji = "c5"}}},
         {.kind = Purchase, .goal = 2, .points = 1},
         {.kind = Purchase,
          .goal = 1,
          .points = 1,
          .details = {{.subtype = T::GemPack, .product = "gems"}}}});
    auto progress = [&] {
        std::vector<int> reached;
        for (auto& task : tasks()) reached.push_back(task.progress);
        return reached;
    };

    auto other = player();
    for (auto* who : {&me, &other}) search(*who);
    for (auto* who : {&me, &other}) {
        takeSeat(*who);
        join(*who);
    }
    auto say = [&](int index, int count) {
        write(me, "C/" + me.key, std::to_string(index) + "-" + std::to_string(count) + "-" + me.key);
    };
    say(3, 1);
    say(4, 2); // to the same player, so it doesn't count again
    say(14, 3);
    auto place = me.key == "i" ? std::pair("p1", "p2") : std::pair("p2", "p1");
    call("giftCoinsDeduction", {{"giftId", "c3"}, {"no", 1}});
    write(me, std::string("Gi/") + place.first, std::string(place.second) + "#0#c3");
    call("PowerupUsed", {{"attempt", 0}}); // reports a power aim that was already counted
    EXPECT_EQ(progress(), (std::vector{0, 0, 0, 1, 1, 1, 0, 0, 0, 0, 0, 1, 0, 0, 0}));
    call("PowerupUsed", {{"attempt", 1}});
    call("claimDailyBonusCoins", {{"tz", "Africa/Abidjan"}});
    call("claimDailyBonusCoins", {{"tz", "Africa/Abidjan"}});
    call("claimSpinsCoins", {});
    call("RewardDailyBonusFunctions-onRewardTimeLinePopup", {{"type", 0}});
    Players::call(other, "addNotications", {{"rUid", me.uid}});
    call("friendRequestAcceptedAndRejected", {{"sUid", other.uid}, {"s", 1}});
    for (auto* product : {"coins", "gems"})
        server->change([&](Change& change) { Tasks::countPurchase(change, me.uid, product); });
    recordEnoughShots(me);
    write(other, "P/T/" + other.key, 1); // the opponent gives up
    EXPECT_EQ(progress(), (std::vector{1, 0, int(prize), 1, 1, 1, 1, 1, 1, 1, 1, 1, 0, 2, 1}));
    EXPECT_EQ(tasks()[2].isCompleted, 1);
}

TEST_F(TasksTest, UncollectedRewardsArePaidAtTheEndOfThePeriod) {
    assign();
    auto& chests = data->tasks->chests;
    auto before = purses();
    EventData::PaidRewards told;
    Game::In(*me.game), serverEvents().EventCallback.connect(&hub(), [&](auto& event) {
        if (event.paidRewards) told = *event.paidRewards;
    });
    doAll();
    EXPECT_EQ(claim(1), 200);
    EXPECT_EQ(claim(1), 201);
    auto yesterday = document();
    EXPECT_EQ(yesterday.rewards.points, tasks()[0].points);

    // After midnight, the reward for yesterday's task can't be claimed.
    pass(Day);
    EXPECT_EQ(call("ClaimTask", {{"taskId", "t2"}, {"day", yesterday.day.firstSecond}})["m"], 201);
    EXPECT_EQ(document().rewards.points, data->tasks->pointsPerDay());
    EXPECT_GT(document().day.firstSecond, yesterday.day.lastSecond);
    EXPECT_GT(document().day.lastSecond * 1000, utc);

    for (int day = 1; day < data->tasks->days; ++day, pass(Day)) {
        assign();
        doAll();
        if (day != 2) continue;
        EXPECT_EQ(open(1), 200);
        EXPECT_EQ(open(1), 201);
        EXPECT_EQ(open(2), 201);
        EXPECT_EQ(purses().first - before.first, chests[0].amount);
    }
    EXPECT_EQ(open(2), 201) << "the reward was already paid";
    EXPECT_EQ(purses(), std::pair(before.first + chests[0].amount + chests[2].amount,
                                  before.second + chests[1].amount));
    EXPECT_TRUE(told.gems == chests[1].amount && told.coins == chests[2].amount)
        << "only for chests that the player hasn't opened";
    EXPECT_EQ(document().rewards.points, 0);
    assign();
    EXPECT_EQ(purses().first, before.first + chests[0].amount + chests[2].amount);
}

TEST_F(TasksTest, ChangedTimeZoneDoesNotRepeatADay) {
    assign("Etc/GMT-14");
    auto first = document();
    doAll();
    for (auto [zone, midnight] : {std::pair{"Etc/GMT+12", 12}, {"Africa/Abidjan", 0}, {"Etc/GMT-14", 10}}) {
        assign(zone);
        EXPECT_EQ(document().day.firstSecond, first.day.firstSecond) << zone;
        EXPECT_GT(document().day.lastSecond * 1000, utc) << zone;
        EXPECT_EQ((document().day.lastSecond + 1) * 1000 % Day / Hour, midnight) << zone;
    }
}

} // namespace
