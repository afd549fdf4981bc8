#include "server/rewards/Tasks.h"

#include "platform/Numbers.h"
#include "records/DbSchema.h"
#include "records/GameTypes.h"
#include "records/PurchaseableItems.h"
#include "server/account/Accounts.h"
#include "server/account/Arrivals.h"
#include "server/numbers/CitiesData.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/RewardsData.h"
#include "server/numbers/ServerData.h"
#include "server/numbers/TasksData.h"
#include "server/records/Function.h"
#include "server/rewards/Rewards.h"
#include "time/Spans.h"

#include <algorithm>
#include <functional>

namespace {

/// The server's own data about a player's tasks.
struct TaskState {
    int64_t day = 0;               ///< day to which the current tasks belong
    int64_t firstDay = 0;          ///< first day of the current period
    std::string zone;              ///< the player's time zone, as their client has sent it
    int64_t lastPrize = 0;         ///< prize of the player's last match against strangers
    int64_t lastDayWithPeople = 0; ///< last day on which the player met a person, not only automatic players
    TextMap<std::string>
        lastMatchOf; ///< for each kind of message or gift, the last match in which it counted

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"day", &Me::day},         {"firstDay", &Me::firstDay},        {"zone", &Me::zone},
        {"prize", &Me::lastPrize}, {"people", &Me::lastDayWithPeople}, {"met", &Me::lastMatchOf}};
};

Path documentOf(const std::string& uid) { return {"tasks", "U", uid}; }
Path stateOf(const std::string& uid) { return Rewards::pathOf({uid}) / "tasks"; }

/// The tasks of one player. `renew` updates them to the current day.
class PlayerTasks {
public:
    PlayerTasks(Change& change, const std::string& uid)
        : change(change), uid(uid), state(change.read<TaskState>(stateOf(uid))),
          document(change.read<TasksPojo>(documentOf(uid))) {}

    /// If a new day has begun, chooses new tasks and returns true.
    bool renew();
    void save();
    void pay(const RewardEntity& chest);

    Change& change;
    const std::string uid;
    TaskState state;
    TasksPojo document;

private:
    int64_t today() const { return Days::today(change, data.midnight, state.zone); }
    /// Returns the start of a day in the player's time zone, in Unix seconds.
    int64_t startOf(int64_t day) const { return Days::startOf(day, data.midnight, state.zone) / 1000; }
    void openPeriod();
    void openDay();
    bool canDo(const TasksData::Wish& wish) const;
    void adapt(TaskEntity& task) const;
    int64_t balanceOf(const char* currency) const {
        return change.read<int64_t>(Accounts::statsOf({uid}) / "m" / currency);
    }

    const TasksData& data = *change.data.tasks;
};

void collectPoints(RewardGroup& rewards, int points) {
    rewards.points += points;
    for (auto& chest : rewards.chests) chest.isUnlocked = rewards.points >= chest.neededPoints;
}

bool PlayerTasks::renew() {
    bool isNewDay = today() > state.day;
    if (isNewDay) {
        for (auto& task : document.day.tasks())
            if (task.isCompleted && !task.isCollected) collectPoints(document.rewards, task.points);
        state.day = today();
        if (state.day >= state.firstDay + data.days) openPeriod();
        openDay();
    }
    // When the player travels, midnight moves. So the end times are computed again, but the day stays the
    // same.
    document.day.lastSecond = startOf(state.day + 1) - 1;
    document.lastSecond = startOf(state.firstDay + data.days) - 1;
    return isNewDay;
}

void PlayerTasks::openPeriod() {
    for (auto& chest : document.rewards.chests)
        if (chest.isUnlocked && !chest.isCollected) {
            pay(chest);
            noteArrival(change, uid, chest.type == "b" ? "b" : chest.type == "g" ? "g" : "c", chest.amount);
        }
    state.firstDay = state.day;
    document.firstSecond = startOf(state.day);
    document.rewards = {};
    for (size_t i = 0; i < data.chests.size(); ++i)
        document.rewards.chests[i] = {.neededPoints = data.chests[i].days * data.pointsOfADay(),
                                      .amount = data.chests[i].amount,
                                      .type = data.chests[i].type};
}

void PlayerTasks::pay(const RewardEntity& chest) {
    if (chest.type == "b")
        change.add(Rewards::bumperSpinsOf({uid}), chest.amount);
    else
        change.add(Accounts::statsOf({uid}) / "m" / (chest.type == "g" ? Accounts::Gems : Accounts::Coins),
                   chest.amount);
}

// --- Choosing tasks

void PlayerTasks::openDay() {
    auto oldTasks = document.day.tasks();
    auto isRepeated = [&](const TaskEntity& task) {
        return std::ranges::any_of(oldTasks, [&](auto& old) {
            return old.kind == task.kind && old.subKind() == task.subKind() &&
                   (!task.details || !old.details ||
                    (old.details->playerCount == task.details->playerCount &&
                     !old.details->betId == !task.details->betId));
        });
    };
    std::vector<TaskEntity> tasks;
    for (auto& group : data.groups) {
        std::vector<const TaskEntity*> repeated, fresh;
        for (auto& wish : group.wishes)
            if (canDo(wish)) (isRepeated(wish.task) ? repeated : fresh).push_back(&wish.task);
        auto& candidates = fresh.empty() ? repeated : fresh;
        if (candidates.empty()) continue;
        auto& task = tasks.emplace_back(*candidates[size_t(change.random.range(0, int(candidates.size())))]);
        task.points = group.points;
        adapt(task);
    }
    // If the player has travelled, the previous day may have ended late. The new day must not begin before
    // that.
    document.day.firstSecond = std::max(startOf(state.day), document.day.lastSecond + 1);
    document.day.setTasks(tasks);
}

bool PlayerTasks::canDo(const TasksData::Wish& wish) const {
    constexpr int64_t RecentDays = 7; // in days
    auto& task = wish.task;
    if (balanceOf(Accounts::Coins) < wish.coins || balanceOf(Accounts::Gems) < wish.gems) return false;
    auto lastVideo = [&](const char* count) {
        return change.read<Days::Count>(Rewards::pathOf({uid}) / count).day;
    };
    switch (task.kind) {
    case TaskEntity::Matches:
        return task.details->playerCount != 4 || MatchKind{.seats = 4}.isOpen(change.data, change.now);
    case TaskEntity::Collect:
        if (task.subKind() == TaskEntity::DailySpin)
            return change.read<int64_t>(Rewards::pathOf({uid}) / "spins" / "day") <
                   Days::today(change, change.data.rewards->midnights.dailySpin, state.zone);
        if (task.subKind() == TaskEntity::BumperSpin)
            return change.read<int64_t>(Rewards::bumperSpinsOf({uid})) >= task.goal;
        // Some devices can't show videos, and the server doesn't know which. So only players who have watched
        // a video recently get a task that needs videos.
        return task.subKind() != TaskEntity::CoinsForVideos ||
               std::max(lastVideo("freeCoins"), lastVideo("timeline")) + RecentDays > today();
    case TaskEntity::Buddies: {
        auto slots = change.read<SocialBuddies>(Accounts::statsOf({uid}) / "P" / "sf");
        return state.lastDayWithPeople + RecentDays > today() &&
               int(change.get({"buddy", "B", uid}).size()) + task.goal <=
                   slots.freeBuddies + slots.extraBuddies;
    }
    default:
        return true;
    }
}

/// Adapts a task to the player: sets how many coins they must win, or a city that they can afford.
void PlayerTasks::adapt(TaskEntity& task) const {
    const BetRoom *cheapest = nullptr, *suited = nullptr;
    for (auto& city : change.data.cities) {
        auto* bet = findBet(change.data.bets, city.bet);
        if (!cheapest || bet->fee < cheapest->fee) cheapest = bet;
        if (bet->suits(balanceOf(Accounts::Coins)) && (!suited || bet->fee > suited->fee)) suited = bet;
    }
    if (task.kind == TaskEntity::Coins)
        task.goal = int(std::min<int64_t>(
            INT32_MAX, task.goal * (state.lastPrize ? state.lastPrize : cheapest->prize())));
    if (task.kind == TaskEntity::Matches && task.details->betId)
        task.details->betId = (suited ? suited : cheapest)->id;
}

void PlayerTasks::save() {
    change.set(stateOf(uid), recordJson(state));
    change.set(documentOf(uid), recordJson(document));
}

// --- Counting

/// Counts an event for all open tasks. `progressFor` returns how much the event adds to a task's progress.
void addProgress(PlayerTasks& player, const std::function<int64_t(const TaskEntity&)>& progressFor) {
    bool hasChanged = player.renew();
    auto tasks = player.document.day.tasks();
    for (auto& task : tasks) {
        auto progress = task.isCompleted ? 0 : progressFor(task);
        if (!progress) continue;
        hasChanged = true;
        task.progress = int(std::min<int64_t>(task.goal, task.progress + progress));
        task.isCompleted = task.progress >= task.goal;
    }
    if (!hasChanged) return;
    player.document.day.setTasks(tasks);
    player.save();
}

/// Returns whether the player has ever been given tasks.
bool hasTasks(Change& change, const std::string& uid) { return !change.get(documentOf(uid)).is_null(); }

bool mayHaveTasks(Change& change, const Caller& caller) {
    auto& configured = *change.data.configured;
    return configured.isDailyTaskActive &&
           change.read<int>(Accounts::statsOf(caller) / "m" / "l") >= configured.DTLevelLock &&
           !Accounts::isAutomatic(change, caller.uid);
}

} // namespace

void Tasks::count(Change& change, const std::string& uid, TaskEntity::Kind kind, int subKind, int times) {
    if (!hasTasks(change, uid)) return;
    PlayerTasks player(change, uid);
    addProgress(player,
                [&](auto& task) { return task.kind == kind && task.subKind() == subKind ? times : 0; });
}

void Tasks::countTalk(Change& change, const std::string& uid, const Path& match, TaskEntity::OfTalk talkKind,
                      int number) {
    if (!hasTasks(change, uid)) return;
    PlayerTasks player(change, uid);
    auto isFirst = [&](const std::string& kind) {
        return std::exchange(player.state.lastMatchOf[kind], match[2]) != match[2];
    };
    bool isFirstOfAll = isFirst(std::to_string(talkKind)),
         isToAll = talkKind != TaskEntity::Gifts &&
                   !change.get(match.first(3) / DbSchema::Match::USER[3]).is_null();
    addProgress(player, [&](const TaskEntity& task) {
        if (task.kind != TaskEntity::Talk || task.subKind() != talkKind) return 0;
        bool counts = task.details->giftOrEmoji.empty()
                          ? isFirstOfAll
                          : task.details->giftOrEmojiNumber() == number &&
                                isFirst(std::to_string(talkKind) + task.details->giftOrEmoji);
        return counts ? (isToAll ? 3 : 1) : 0;
    });
}

void Tasks::countPurchase(Change& change, const std::string& uid, const std::string& product) {
    if (!hasTasks(change, uid)) return;
    PlayerTasks player(change, uid);
    addProgress(player, [&](const TaskEntity& task) {
        return task.kind == TaskEntity::Purchase &&
               (task.subKind() == TaskEntity::AnyPack || task.details->product == product);
    });
}

void Tasks::countMatch(Change& change, const std::string& uid, const MatchResult& match) {
    if (!hasTasks(change, uid)) return;
    PlayerTasks player(change, uid);
    auto& kind = match.kind;
    auto type = kind.isPrivate ? GameTypeEnum::PRIVATE
                : kind.gold    ? GameTypeEnum::GOLD
                               : GameTypeEnum::MULTIPLAYER;
    addProgress(player, [&](const TaskEntity& task) -> int64_t {
        if (task.kind == TaskEntity::Coins) return match.coins;
        if (task.kind != TaskEntity::Matches) return 0;
        auto& conditions = *task.details;
        bool isOfType = conditions.gameType == int(type) ||
                        (conditions.gameType == int(GameTypeEnum::MULTIPLAYER) && !kind.isPrivate);
        return isOfType && (conditions.a != TaskEntity::Win || match.isWon) &&
               (!conditions.betId || conditions.betId == kind.bet) &&
               (!conditions.playerCount || conditions.playerCount == kind.seats);
    });
    if (kind.isPrivate) return;
    player.state.lastPrize = match.prize;
    if (match.metPeople) player.state.lastDayWithPeople = player.state.day;
    player.save();
}

// --- Functions for clients

/// Gives the player today's tasks.
Json AssignTask(Change& change, const Caller& caller, const Json& arguments) {
    if (!mayHaveTasks(change, caller)) return {{"s", false}, {"m", 403}};
    PlayerTasks player(change, caller.uid);
    constexpr size_t LongestZone = 64; // the text is stored, and a script can send any length
    player.state.zone = readOrRefuse<std::string>(Rewards::zoneIn(arguments)).substr(0, LongestZone);
    player.renew();
    player.save();
    return success();
}

/// Collects the points of a finished task. If the task's day is over, the server has already collected them.
Json ClaimTask(Change& change, const Caller& caller, const Json& arguments) {
    if (!hasTasks(change, caller.uid)) throw Refusal("the player has no tasks");
    PlayerTasks player(change, caller.uid);
    if (player.renew()) player.save();
    auto& day = player.document.day;
    auto tasks = day.tasks();
    auto id = readOrRefuse<std::string>(Tree::member(arguments, "taskId"));
    auto number = numberOf<size_t>(std::string_view(id).substr(id.starts_with('t'))).value_or(0);
    if (number < 1 || number > tasks.size()) throw Refusal("there is no such task");
    auto& task = tasks[number - 1];
    if (Tree::member(arguments, "day") != day.firstSecond || !task.isCompleted || task.isCollected)
        return Rewards::alreadyClaimed();
    task.isCollected = 1;
    collectPoints(player.document.rewards, task.points);
    day.setTasks(tasks);
    player.save();
    return success();
}

/// Opens a chest of the daily tasks. "group" is the chest's number, starting from 1.
Json ClaimGroup(Change& change, const Caller& caller, const Json& arguments) {
    if (!hasTasks(change, caller.uid)) throw Refusal("the player has no tasks");
    PlayerTasks player(change, caller.uid);
    if (player.renew()) player.save();
    auto number = readOrRefuse<int>(Tree::member(arguments, "group"));
    if (number < 1 || number > RewardGroup::Chests) throw Refusal("there is no such chest");
    auto& chest = player.document.rewards.chests[size_t(number - 1)];
    if (!chest.isUnlocked || chest.isCollected) return Rewards::alreadyClaimed();
    chest.isCollected = 1;
    player.pay(chest);
    player.save();
    return success();
}

Json UnlockTask(Change&, const Caller&, const Json&) { return success(); }
