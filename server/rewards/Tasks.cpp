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
    bool canDo(const TasksData::PossibleTask& option) const;
    bool canCollect(const TaskEntity& task) const;
    /// Returns whether the day is in the last week.
    bool isRecent(int64_t day) const { return day + 7 > today(); }
    void adaptToPlayer(TaskEntity& task) const;
    int64_t balanceOf(const char* currency) const {
        return change.read<int64_t>(Rewards::balancesOf({uid}) / currency);
    }

    const TasksData& data = *change.data.tasks;
};

/// Contents of a chest: coins, gems, or bumper spins. `notifyPayment` uses the same letters.
constexpr const char *CoinChest = "c", *GemChest = "g", *SpinChest = "b";

const char* paymentKindOf(const RewardEntity& chest) {
    if (chest.type == SpinChest) return SpinChest;
    return chest.type == GemChest ? GemChest : CoinChest;
}

/// Returns whether a player would hardly see a difference between the tasks.
bool areAlike(const TaskEntity& task, const TaskEntity& other) {
    if (task.kind != other.kind || task.subKind() != other.subKind()) return false;
    if (!task.details || !other.details) return true;
    bool needsBet = task.details->betId != 0, otherNeedsBet = other.details->betId != 0;
    return needsBet == otherNeedsBet && task.details->playerCount == other.details->playerCount;
}

void collectPoints(RewardGroup& rewards, int points) {
    rewards.points += points;
    for (auto& chest : rewards.chests) chest.isUnlocked = rewards.points >= chest.neededPoints;
}

/// Updates the tasks to the current day. Returns true if a new day has begun.
bool PlayerTasks::renew() {
    bool isNewDay = today() > state.day;
    if (isNewDay) {
        // Collects the points that the player has earned but not collected.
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

/// Begins a new period, in which points open new chests. Pays the chests of the last period that the player
/// has unlocked but not opened.
void PlayerTasks::openPeriod() {
    for (auto& chest : document.rewards.chests)
        if (chest.isUnlocked && !chest.isCollected) {
            pay(chest);
            notifyPayment(change, uid, paymentKindOf(chest), chest.amount);
        }
    state.firstDay = state.day;
    document.firstSecond = startOf(state.day);
    document.rewards = {};
    for (size_t i = 0; i < data.chests.size(); ++i)
        document.rewards.chests[i] = {.neededPoints = data.chests[i].days * data.pointsPerDay(),
                                      .amount = data.chests[i].amount,
                                      .type = data.chests[i].type};
}

void PlayerTasks::pay(const RewardEntity& chest) {
    auto balances = Rewards::balancesOf({uid});
    Accounts::countChange(change, {uid}); // notifies the player's devices
    if (chest.type == SpinChest)
        change.add(Rewards::bumperSpinsOf({uid}), chest.amount);
    else if (chest.type == GemChest)
        change.add(balances / Accounts::Gems, chest.amount);
    else
        change.add(balances / Accounts::Coins, chest.amount);
}

// --- Choosing tasks

/// Chooses the player's tasks for a new day.
void PlayerTasks::openDay() {
    auto oldTasks = document.day.tasks();
    std::vector<TaskEntity> tasks;
    // Chooses one task from each group, preferably one that the player didn't have yesterday.
    for (auto& group : data.groups) {
        std::vector<const TaskEntity*> repeated, fresh;
        for (auto& option : group.possibleTasks) {
            if (!canDo(option)) continue;
            bool isRepeated =
                std::ranges::any_of(oldTasks, [&](auto& old) { return areAlike(old, option.task); });
            (isRepeated ? repeated : fresh).push_back(&option.task);
        }
        auto& candidates = fresh.empty() ? repeated : fresh;
        if (candidates.empty()) continue;
        auto choice = size_t(change.random.range(0, int(candidates.size())));
        auto& task = tasks.emplace_back(*candidates[choice]);
        task.points = group.points;
        adaptToPlayer(task);
    }
    // If the player has travelled, the previous day may have ended late. The new day must not begin before
    // that.
    document.day.firstSecond = std::max(startOf(state.day), document.day.lastSecond + 1);
    document.day.setTasks(tasks);
}

/// Returns whether the player can complete the task today.
bool PlayerTasks::canDo(const TasksData::PossibleTask& option) const {
    auto& task = option.task;
    bool isTooPoor = balanceOf(Accounts::Coins) < option.coins || balanceOf(Accounts::Gems) < option.gems;
    if (isTooPoor) return false;
    switch (task.kind) {
    case TaskEntity::Matches: // classic matches of two are always open
        return task.details->playerCount != 4 || MatchKind{.seats = 4}.isOpen(change.data, change.now);
    case TaskEntity::Collect:
        return canCollect(task);
    case TaskEntity::Buddies: {
        // A player needs strangers to make friends with, and free places in their list of friends.
        auto slots = change.read<SocialBuddies>(Accounts::friendSlotsOf({uid}));
        if (!isRecent(state.lastDayWithPeople)) return false;
        int buddies = int(change.get({"buddy", "B", uid}).size());
        return buddies + task.goal <= slots.freeBuddies + slots.extraBuddies;
    }
    default:
        return true;
    }
}

/// Returns whether the player can collect the rewards that the task asks for.
bool PlayerTasks::canCollect(const TaskEntity& task) const {
    auto rewards = Rewards::pathOf({uid});
    switch (task.subKind()) {
    case TaskEntity::DailySpin: {
        auto lastSpin = change.read<int64_t>(rewards / "spins" / "day");
        return lastSpin < Days::today(change, change.data.rewards->midnights.dailySpin, state.zone);
    }
    case TaskEntity::BumperSpin:
        return change.read<int64_t>(Rewards::bumperSpinsOf({uid})) >= task.goal;
    case TaskEntity::CoinsForVideos: {
        // Some devices can't show videos, and the server doesn't know which. So only players who have watched
        // a video recently get a task that needs videos.
        auto lastFreeCoins = change.read<Days::Count>(rewards / "freeCoins").day;
        auto lastTimeline = change.read<Days::Count>(rewards / "timeline").day;
        return isRecent(std::max(lastFreeCoins, lastTimeline));
    }
    default:
        return true;
    }
}

/// Adapts a task to the player: sets how many coins they must win, or a city that they can afford.
void PlayerTasks::adaptToPlayer(TaskEntity& task) const {
    // `suited` is the most expensive bet that the player can afford.
    const BetRoom *cheapest = nullptr, *suited = nullptr;
    for (auto& city : change.data.cities) {
        auto* bet = findBet(change.data.bets, city.betId);
        if (!cheapest || bet->fee < cheapest->fee) cheapest = bet;
        bool isAffordable = bet->suits(balanceOf(Accounts::Coins));
        if (isAffordable && (!suited || bet->fee > suited->fee)) suited = bet;
    }
    if (task.kind == TaskEntity::Coins) {
        // The goal is a number of prizes, and becomes a number of coins.
        int64_t usualPrize = state.lastPrize ? state.lastPrize : cheapest->prize();
        task.goal = int(std::min<int64_t>(INT32_MAX, task.goal * usualPrize));
    }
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
        int64_t progress = task.isCompleted ? 0 : progressFor(task);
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
    if (!configured.isDailyTaskActive) return false;
    constexpr const char* LevelKey = "l";
    int level = change.read<int>(Rewards::balancesOf(caller) / LevelKey);
    return level >= configured.DTLevelLock && !Accounts::isAutomatic(change, caller.uid);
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
    // Notes that this kind was sent in the match. Returns false if it was sent there before.
    auto noteFirst = [&](const std::string& kind) {
        auto& lastMatch = player.state.lastMatchOf[kind];
        auto matchId = match[2];
        if (lastMatch == matchId) return false;
        lastMatch = matchId;
        return true;
    };
    // In each match, a task counts only the first gift, message or emoji that fits the task.
    auto talkName = std::to_string(talkKind);
    bool isFirstOfAll = noteFirst(talkName);
    // A gift has one receiver. Emojis and messages go to all other players, who are three in a match of four.
    // Only such a match has a fourth user id, `USER[3]`.
    bool hasThreeReceivers =
        talkKind != TaskEntity::Gifts && !change.get(match.first(3) / DbSchema::Match::USER[3]).is_null();
    int receivers = hasThreeReceivers ? 3 : 1;
    addProgress(player, [&](const TaskEntity& task) {
        if (task.kind != TaskEntity::Talk || task.subKind() != talkKind) return 0;
        auto& wanted = task.details->giftOrEmoji; // empty if the player can send any
        if (wanted.empty()) return isFirstOfAll ? receivers : 0;
        if (task.details->giftOrEmojiNumber() != number) return 0;
        bool isFirstOfWanted = noteFirst(talkName + wanted);
        return isFirstOfWanted ? receivers : 0;
    });
}

void Tasks::countPurchase(Change& change, const std::string& uid, const std::string& product) {
    if (!hasTasks(change, uid)) return;
    PlayerTasks player(change, uid);
    addProgress(player, [&](const TaskEntity& task) {
        if (task.kind != TaskEntity::Purchase) return 0;
        bool counts = task.subKind() == TaskEntity::AnyPack || task.details->product == product;
        return counts ? 1 : 0;
    });
}

void Tasks::countMatch(Change& change, const std::string& uid, const MatchResult& match) {
    if (!hasTasks(change, uid)) return;
    PlayerTasks player(change, uid);
    auto& kind = match.kind;
    auto type = GameTypeEnum::MULTIPLAYER;
    if (kind.isPrivate)
        type = GameTypeEnum::PRIVATE;
    else if (kind.isGold)
        type = GameTypeEnum::GOLD;
    addProgress(player, [&](const TaskEntity& task) -> int64_t {
        if (task.kind == TaskEntity::Coins) return match.coins;
        if (task.kind != TaskEntity::Matches) return 0;
        auto& conditions = *task.details;
        // A task for `MULTIPLAYER` also counts matches in gold mode.
        bool isOfType = conditions.gameType == int(type) ||
                        (conditions.gameType == int(GameTypeEnum::MULTIPLAYER) && !kind.isPrivate);
        bool mustWin = conditions.subtype == TaskEntity::Win;
        bool hasResult = !mustWin || match.isWon;
        bool hasBet = !conditions.betId || conditions.betId == kind.betId;
        bool hasPlayers = !conditions.playerCount || conditions.playerCount == kind.seats;
        bool counts = isOfType && hasResult && hasBet && hasPlayers;
        return counts ? 1 : 0;
    });
    // `addProgress` has saved the progress. The rest describes only matches against strangers.
    if (kind.isPrivate) return;
    player.state.lastPrize = match.prize;
    if (match.metPeople) player.state.lastDayWithPeople = player.state.day;
    player.save();
}

// --- Functions for clients

/// Gives the player today's tasks. Players below a certain level and automatic players have none.
Json AssignTask(Change& change, const Caller& caller, const Json& arguments) {
    constexpr int NotAllowed = 403;
    if (!mayHaveTasks(change, caller)) return {{"s", false}, {"m", NotAllowed}};
    PlayerTasks player(change, caller.uid);
    constexpr size_t LongestZone = 64; // the text is stored, and a script can send any length
    player.state.zone = readOrRefuse<std::string>(Rewards::zoneIn(arguments)).substr(0, LongestZone);
    player.renew(); // chooses the tasks if a new day has begun
    player.save();
    return success();
}

/// Collects the points of a finished task. If the task's day is over, the server has already collected them.
Json ClaimTask(Change& change, const Caller& caller, const Json& arguments) {
    if (!hasTasks(change, caller.uid)) throw Refusal("the player has no tasks");
    PlayerTasks player(change, caller.uid);
    if (player.renew()) player.save(); // true if a new day has begun
    auto& day = player.document.day;
    auto tasks = day.tasks();
    auto id = readOrRefuse<std::string>(Tree::member(arguments, "taskId")); // "t1" or "1" for the first task
    if (id.starts_with('t')) id.erase(0, 1);
    auto number = numberOf<size_t>(id).value_or(0);
    if (number < 1 || number > tasks.size()) throw Refusal("there is no such task");
    auto& task = tasks[number - 1];
    bool isToday = Tree::member(arguments, "day") == day.firstSecond; // the client sends the start of the day
    if (!isToday || !task.isCompleted || task.isCollected) return Rewards::alreadyClaimed();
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
    if (player.renew()) player.save(); // true if a new day has begun
    auto number = readOrRefuse<int>(Tree::member(arguments, "group"));
    if (number < 1 || number > RewardGroup::Chests) throw Refusal("there is no such chest");
    auto& chest = player.document.rewards.chests[size_t(number - 1)];
    if (!chest.isUnlocked || chest.isCollected) return Rewards::alreadyClaimed();
    chest.isCollected = 1;
    player.pay(chest);
    player.save();
    return success();
}

/// Accepts a request that needs no work: tasks are never locked.
Json UnlockTask(Change&, const Caller&, const Json&) { return success(); }
