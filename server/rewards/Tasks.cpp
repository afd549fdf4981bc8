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
struct Book {
    int64_t day = 0;          ///< day to which the current tasks belong
    int64_t firstDay = 0;     ///< first day of the current period
    std::string zone;         ///< the player's time zone, as their client has sent it
    int64_t prize = 0;        ///< prize of the player's last match against strangers
    int64_t people = 0;       ///< last day on which the player met a person, not only automatic players
    TextMap<std::string> met; ///< for each kind of message or gift, the last match in which it counted

    template <class Me>
    static inline const Field<Me> fields[] = {{"day", &Me::day},       {"firstDay", &Me::firstDay},
                                              {"zone", &Me::zone},     {"prize", &Me::prize},
                                              {"people", &Me::people}, {"met", &Me::met}};
};

Path documentOf(const std::string& uid) { return {"tasks", "U", uid}; }
Path bookOf(const std::string& uid) { return Rewards::bookOf({uid}) / "tasks"; }

/// The tasks of one player. `renew` updates them to the current day.
class PlayerTasks {
public:
    PlayerTasks(Change& change, const std::string& uid)
        : change(change), uid(uid), book(change.read<Book>(bookOf(uid))),
          document(change.read<TasksPojo>(documentOf(uid))) {}

    /// If a new day has begun, chooses new tasks and returns true.
    bool renew();
    void keep();
    void pay(const RewardEntity& chest);

    Change& change;
    const std::string uid;
    Book book;
    TasksPojo document;

private:
    int64_t today() const { return Days::today(change, data.midnight, book.zone); }
    /// Returns the start of a day in the player's time zone, in Unix seconds.
    int64_t startOf(int64_t day) const { return Days::startOf(day, data.midnight, book.zone) / 1000; }
    void openPeriod();
    void openDay();
    bool canDo(const TasksData::Wish& wish) const;
    void adapt(TaskEntity& task) const;
    int64_t purse(const char* which) const {
        return change.read<int64_t>(Accounts::statsOf({uid}) / "m" / which);
    }

    const TasksData& data = *change.data.tasks;
};

void collectPoints(RewardGroup& rewards, int points) {
    rewards.p += points;
    for (auto& chest : rewards.chests) chest.s = rewards.p >= chest.p;
}

bool PlayerTasks::renew() {
    bool isOver = today() > book.day;
    if (isOver) {
        for (auto& task : document.T.tasks())
            if (task.y && !task.z) collectPoints(document.R, task.p);
        book.day = today();
        if (book.day >= book.firstDay + data.days) openPeriod();
        openDay();
    }
    // When the player travels, midnight moves. So the end times are computed again, but the day stays the
    // same.
    document.T.e = startOf(book.day + 1) - 1;
    document.e = startOf(book.firstDay + data.days) - 1;
    return isOver;
}

void PlayerTasks::openPeriod() {
    for (auto& chest : document.R.chests)
        if (chest.s && !chest.c) {
            pay(chest);
            noteArrival(change, uid, chest.t == "b" ? "b" : chest.t == "g" ? "g" : "c", chest.r);
        }
    book.firstDay = book.day;
    document.s = startOf(book.day);
    document.R = {};
    for (size_t i = 0; i < data.chests.size(); ++i)
        document.R.chests[i] = {.p = data.chests[i].days * data.pointsOfADay(),
                                .r = data.chests[i].amount,
                                .t = data.chests[i].type};
}

void PlayerTasks::pay(const RewardEntity& chest) {
    if (chest.t == "b")
        change.add(Rewards::bumperSpinsOf({uid}), chest.r);
    else
        change.add(Accounts::statsOf({uid}) / "m" / (chest.t == "g" ? Accounts::Gems : Accounts::Coins),
                   chest.r);
}

// --- Choosing tasks

void PlayerTasks::openDay() {
    auto before = document.T.tasks();
    auto isRepeated = [&](const TaskEntity& task) {
        return std::ranges::any_of(before, [&](auto& old) {
            return old.a == task.a && old.subKind() == task.subKind() &&
                   (!task.s || !old.s || (old.s->p == task.s->p && !old.s->b == !task.s->b));
        });
    };
    std::vector<TaskEntity> tasks;
    for (auto& group : data.groups) {
        std::vector<const TaskEntity*> known, fresh;
        for (auto& wish : group.wishes)
            if (canDo(wish)) (isRepeated(wish.task) ? known : fresh).push_back(&wish.task);
        auto& choice = fresh.empty() ? known : fresh;
        if (choice.empty()) continue;
        auto& task = tasks.emplace_back(*choice[size_t(change.random.range(0, int(choice.size())))]);
        task.p = group.points;
        adapt(task);
    }
    // If the player has travelled, the previous day may have ended late. The new day must not begin before
    // that.
    document.T.s = std::max(startOf(book.day), document.T.e + 1);
    document.T.setTasks(tasks);
}

bool PlayerTasks::canDo(const TasksData::Wish& wish) const {
    constexpr int64_t Lately = 7; // in days
    auto& task = wish.task;
    if (purse(Accounts::Coins) < wish.coins || purse(Accounts::Gems) < wish.gems) return false;
    auto lastVideo = [&](const char* count) {
        return change.read<Days::Count>(Rewards::bookOf({uid}) / count).day;
    };
    switch (task.a) {
    case TaskEntity::Matches:
        return task.s->p != 4 || MatchKind{.seats = 4}.isOpen(change.data, change.now);
    case TaskEntity::Collect:
        if (task.subKind() == TaskEntity::DailySpin)
            return change.read<int64_t>(Rewards::bookOf({uid}) / "spins" / "day") <
                   Days::today(change, change.data.rewards->midnights.dailySpin, book.zone);
        if (task.subKind() == TaskEntity::BumperSpin)
            return change.read<int64_t>(Rewards::bumperSpinsOf({uid})) >= task.c;
        // Some devices can't show videos, and the server doesn't know which. So only players who have watched
        // a video recently get a task that needs videos.
        return task.subKind() != TaskEntity::CoinsForVideos ||
               std::max(lastVideo("freeCoins"), lastVideo("timeline")) + Lately > today();
    case TaskEntity::Buddies: {
        auto slots = change.read<SocialBuddies>(Accounts::statsOf({uid}) / "P" / "sf");
        return book.people + Lately > today() &&
               int(change.get({"buddy", "B", uid}).size()) + task.c <= slots.fb + slots.bb;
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
        if (!cheapest || bet->a < cheapest->a) cheapest = bet;
        if (bet->suits(purse(Accounts::Coins)) && (!suited || bet->a > suited->a)) suited = bet;
    }
    if (task.a == TaskEntity::Coins)
        task.c = int(std::min<int64_t>(INT32_MAX, task.c * (book.prize ? book.prize : cheapest->prize())));
    if (task.a == TaskEntity::Matches && task.s->b) task.s->b = (suited ? suited : cheapest)->i;
}

void PlayerTasks::keep() {
    change.set(bookOf(uid), recordJson(book));
    change.set(documentOf(uid), recordJson(document));
}

// --- Counting

/// Counts an event for all open tasks. `done` returns how much the event adds to a task's progress.
void countOn(PlayerTasks& player, const std::function<int64_t(const TaskEntity&)>& done) {
    bool hasChanged = player.renew();
    auto tasks = player.document.T.tasks();
    for (auto& task : tasks) {
        auto more = task.y ? 0 : done(task);
        if (!more) continue;
        hasChanged = true;
        task.e = int(std::min<int64_t>(task.c, task.e + more));
        task.y = task.e >= task.c;
    }
    if (!hasChanged) return;
    player.document.T.setTasks(tasks);
    player.keep();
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
    countOn(player, [&](auto& task) { return task.a == kind && task.subKind() == subKind ? times : 0; });
}

void Tasks::countTalk(Change& change, const std::string& uid, const Path& match, TaskEntity::OfTalk what,
                      int number) {
    if (!hasTasks(change, uid)) return;
    PlayerTasks player(change, uid);
    auto isFirst = [&](const std::string& kind) {
        return std::exchange(player.book.met[kind], match[2]) != match[2];
    };
    bool isFirstOfAll = isFirst(std::to_string(what)),
         isToAll =
             what != TaskEntity::Gifts && !change.get(match.first(3) / DbSchema::Match::USER[3]).is_null();
    countOn(player, [&](const TaskEntity& task) {
        if (task.a != TaskEntity::Talk || task.subKind() != what) return 0;
        bool counts = task.s->g.empty()
                          ? isFirstOfAll
                          : task.s->numberOfG() == number && isFirst(std::to_string(what) + task.s->g);
        return counts ? (isToAll ? 3 : 1) : 0;
    });
}

void Tasks::countPurchase(Change& change, const std::string& uid, const std::string& product) {
    if (!hasTasks(change, uid)) return;
    PlayerTasks player(change, uid);
    countOn(player, [&](const TaskEntity& task) {
        return task.a == TaskEntity::Purchase &&
               (task.subKind() == TaskEntity::AnyPack || task.s->s == product);
    });
}

void Tasks::countMatch(Change& change, const std::string& uid, const Played& match) {
    if (!hasTasks(change, uid)) return;
    PlayerTasks player(change, uid);
    auto& kind = match.kind;
    auto type = kind.isPrivate ? GameTypeEnum::PRIVATE
                : kind.gold    ? GameTypeEnum::GOLD
                               : GameTypeEnum::MULTIPLAYER;
    countOn(player, [&](const TaskEntity& task) -> int64_t {
        if (task.a == TaskEntity::Coins) return match.coins;
        if (task.a != TaskEntity::Matches) return 0;
        auto& asked = *task.s;
        bool isOfType =
            asked.m == int(type) || (asked.m == int(GameTypeEnum::MULTIPLAYER) && !kind.isPrivate);
        return isOfType && (asked.a != TaskEntity::Win || match.isWon) && (!asked.b || asked.b == kind.bet) &&
               (!asked.p || asked.p == kind.seats);
    });
    if (kind.isPrivate) return;
    player.book.prize = match.prize;
    if (match.metPeople) player.book.people = player.book.day;
    player.keep();
}

// --- Functions for clients

/// Gives the player today's tasks.
Json AssignTask(Change& change, const Caller& caller, const Json& arguments) {
    if (!mayHaveTasks(change, caller)) return {{"s", false}, {"m", 403}};
    PlayerTasks player(change, caller.uid);
    constexpr size_t LongestZone = 64; // the text is stored, and a script can send any length
    player.book.zone = readOrRefuse<std::string>(Rewards::zoneIn(arguments)).substr(0, LongestZone);
    player.renew();
    player.keep();
    return success();
}

/// Collects the points of a finished task. If the task's day is over, the server has already collected them.
Json ClaimTask(Change& change, const Caller& caller, const Json& arguments) {
    if (!hasTasks(change, caller.uid)) throw Refusal("the player has no tasks");
    PlayerTasks player(change, caller.uid);
    if (player.renew()) player.keep();
    auto& day = player.document.T;
    auto tasks = day.tasks();
    auto id = readOrRefuse<std::string>(Tree::member(arguments, "taskId"));
    auto number = numberOf<size_t>(std::string_view(id).substr(id.starts_with('t'))).value_or(0);
    if (number < 1 || number > tasks.size()) throw Refusal("there is no such task");
    auto& task = tasks[number - 1];
    if (Tree::member(arguments, "day") != day.s || !task.y || task.z) return Rewards::doneBefore();
    task.z = 1;
    collectPoints(player.document.R, task.p);
    day.setTasks(tasks);
    player.keep();
    return success();
}

/// Opens a chest of the daily tasks. "group" is the chest's number, starting from 1.
Json ClaimGroup(Change& change, const Caller& caller, const Json& arguments) {
    if (!hasTasks(change, caller.uid)) throw Refusal("the player has no tasks");
    PlayerTasks player(change, caller.uid);
    if (player.renew()) player.keep();
    auto number = readOrRefuse<int>(Tree::member(arguments, "group"));
    if (number < 1 || number > RewardGroup::Chests) throw Refusal("there is no such chest");
    auto& chest = player.document.R.chests[size_t(number - 1)];
    if (!chest.s || chest.c) return Rewards::doneBefore();
    chest.c = 1;
    player.pay(chest);
    player.keep();
    return success();
}

Json UnlockTask(Change&, const Caller&, const Json&) { return success(); }
