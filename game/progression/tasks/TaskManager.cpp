#include "progression/tasks/TaskManager.h"

#include "backend/claims/RewardClaims.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/StatsSync.h"
#include "platform/Json.h"
#include "platform/PreferenceStore.h"
#include "progression/notices/InGameNotifier.h"
#include "progression/tasks/TaskText.h"
#include "records/MultiplayerStats_Node.h"
#include "shared/CommonUtill.h"
#include "shared/prefs/TaskPrefs.h"
#include "shared/session/PlayerStats.h"
#include "time/Spans.h"
#include "time/TimeZones.h"

namespace {

constexpr int Success = 200;

/// `seenKey` returns the preference key for the tasks as the player last saw them, `unseenKey` the key for
/// their latest version. The latter exists only if there is progress that the player hasn't seen yet.
std::string seenKey(const std::string& player) { return player + "_task"; }
std::string unseenKey(const std::string& player) { return player + "_task_updated"; }

std::optional<TasksPojo> storedTasks(const std::string& key) {
    return readRecordText<TasksPojo>(app().preferences().getText(key));
}

Json arguments(Json extraFields = Json::object()) {
    extraFields["v"] = CommonUtill::GetVersionCode();
    extraFields["tz"] = TimeZones::getTimeZone();
    return extraFields;
}

bool isSuccess(const Snapshot& reply) {
    return reply.ok() && reply.exists() && reply.value().value("m", 0) == Success;
}

/// Claims a reward from the server. `done` gets false if the server refuses or doesn't answer in time.
void claim(const char* function, Json&& more, const Reply<bool>& done) {
    auto onReply = [done](const Snapshot& reply) { done(isSuccess(reply)); };
    auto onTimeout = [done] { done(false); };
    claimReward(function, arguments(std::move(more)), onReply, {.seconds = 8, .overlay = true}, onTimeout);
}

bool isToday(const std::optional<TasksPojo>& tasks) {
    return tasks && serverNow() / Span::Second <= tasks->day.lastSecond;
}

} // namespace

bool TaskManager::IsEligible() {
    return Prefs::IsDailyTaskActive && onlineStats().level >= Prefs::DTLevelLock;
}

// --- Data from the server

/// Requests the daily tasks as soon as the player has reached the required level.
void TaskManager::started() {
    statsSync().set_Coin_Event.connect(this, [this] { AssignTask(); });
}

void TaskManager::changePlayer() {
    tasksListener.stop();
    player = hub().getCurrentUserId();
    freshState.setExpiry(0); // the end of the last player's tasks no longer matters
    seen = storedTasks(seenKey(player));
    newest = storedTasks(unseenKey(player));
    if (!newest) newest = seen; // there is no unseen progress
    onChanged();
    AssignTask();
}

void TaskManager::AssignTask() {
    bool hasTodaysTasks = tasksListener && isToday(newest);
    if (!hasTodaysTasks) requestTasks();
}

/// Requests the daily tasks. The request has the player's time zone, which decides when the tasks end. The
/// server chooses new tasks if a new day has begun.
void TaskManager::requestTasks() {
    bool isSignedIn = !player.empty() && player == hub().getCurrentUserId();
    if (!isSignedIn || !IsEligible() || isAssigning) return;
    isAssigning = true;
    auto onReply = [this, requestedFor = player](const Snapshot& reply) {
        isAssigning = false;
        if (requestedFor != player) return AssignTask(); // another player has signed in meanwhile
        if (isSuccess(reply)) listen();
    };
    cloud().call("AssignTask", arguments(), {this, onReply});
}

void TaskManager::listen() {
    tasksListener = hub().ownRecord(addresses().TasksUrl, "U").listen(this, [this](const Snapshot& value) {
        if (auto newTasks = value.as<TasksPojo>()) UpdateData(std::move(*newTasks));
    });
}

void TaskManager::UpdateData(TasksPojo newTasks) {
    if (newTasks.day.tasks().empty()) return;
    freshState.setExpiry((newTasks.day.lastSecond + 1) * Span::Second); // then requests the next day's tasks
    auto previous = std::exchange(newest, std::move(newTasks));
    bool isNewDay = !previous || previous->day.firstSecond != newest->day.firstSecond;
    if (isNewDay) {
        setSeen(); // new tasks have no progress that the screen could animate
    } else {
        app().preferences().setText(unseenKey(player), recordText(*newest)); // until the screen animates it
        announceFinished(*previous);
    }
    onChanged();
}

/// Shows a banner for each task that was finished since `previous`, on whatever screen the player is.
void TaskManager::announceFinished(const TasksPojo& previous) const {
    auto oldTasks = previous.day.tasks(), newTasks = newest->day.tasks();
    for (size_t i = 0; i < std::min(oldTasks.size(), newTasks.size()); ++i)
        if (newTasks[i].isCompleted && !newTasks[i].isCollected && !oldTasks[i].isCompleted)
            inGameNotifier().Show({.image = giftImage(newTasks[i]),
                                   .text = textOf(newTasks[i]).fullText(),
                                   .points = newTasks[i].points});
}

// --- Current values

const TasksPojo* TaskManager::tasks() const { return isToday(newest) ? &*newest : nullptr; }

const TasksPojo* TaskManager::seenTasks() const {
    bool isSameDay = tasks() && seen && seen->day.firstSecond == newest->day.firstSecond;
    return isSameDay ? &*seen : tasks();
}

void TaskManager::setSeen() {
    if (!newest) return;
    seen = newest;
    app().preferences().setText(seenKey(player), recordText(*seen));
    app().preferences().remove(unseenKey(player));
}

int TaskManager::unfinishedTasks() const {
    int count = 0;
    if (auto* current = tasks())
        for (auto& task : current->day.tasks()) count += !task.isCompleted;
    return count;
}

int TaskManager::rewardsToCollect() const {
    auto* current = tasks();
    if (!current) return 0;
    int count = 0;
    for (auto& task : current->day.tasks()) count += task.isCompleted && !task.isCollected;
    for (auto& chest : current->rewards.chests) count += chest.isUnlocked && !chest.isCollected;
    return count;
}

// --- Collecting rewards

void TaskManager::ClaimTask(int number, Reply<bool> done) {
    auto* current = tasks();
    auto dayTasks = current ? current->day.tasks() : std::vector<TaskEntity>();
    if (number < 1 || size_t(number) > dayTasks.size()) return done(false);
    auto& task = dayTasks[size_t(number - 1)];
    // "t1" is the first task of the day. The player collects one task at a time, so "claimAll" is 0.
    claim("ClaimTask",
          {{"taskId", "t" + std::to_string(number)},
           {"day", current->day.firstSecond},
           {"action", task.kind},
           {"subAction", task.subKind()},
           {"claimAll", 0}},
          done);
}

void TaskManager::ClaimGroup(int number, Reply<bool> done) {
    claim("ClaimGroup", {{"group", number}, {"claimAll", 0}}, done);
}

bool TaskManager::CanClaimReward(int number) const {
    auto* current = tasks();
    if (!current) return false;
    if (number == 1) return true;
    auto& previousChest = current->rewards.chests[size_t(number - 2)]; // chests are counted from 1
    return previousChest.isCollected;
}
