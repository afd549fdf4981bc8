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
#include "time/TimeZones.h"

namespace {

constexpr int Done = 200;

/// `seenKey` returns the preference key for the tasks as the player last saw them, `newerKey` the key for
/// their latest version.
std::string seenKey(const std::string& player) { return player + "_task"; }
std::string newerKey(const std::string& player) { return player + "_task_updated"; }

std::optional<TasksPojo> kept(const std::string& key) {
    return readRecordText<TasksPojo>(app().preferences().getText(key));
}

Json arguments(Json more = Json::object()) {
    more["v"] = CommonUtill::GetVersionCode();
    more["tz"] = TimeZones::getTimeZone();
    return more;
}

bool isDone(const Snapshot& reply) {
    return reply.ok() && reply.exists() && reply.value().value("m", 0) == Done;
}

void claim(const char* function, Json&& more, const Reply<bool>& done) {
    claimReward(
        function, arguments(std::move(more)), [done](const Snapshot& reply) { done(isDone(reply)); },
        {.seconds = 8, .overlay = true}, [done] { done(false); });
}

bool isToday(const std::optional<TasksPojo>& tasks) {
    return tasks && serverNow() / 1000 <= tasks->day.lastSecond;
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
    record.stop();
    player = hub().getCurrentUserId();
    freshDay.answered(0);
    seen = kept(seenKey(player));
    newest = kept(newerKey(player));
    if (!newest) newest = seen;
    onChanged();
    AssignTask();
}

void TaskManager::AssignTask() {
    if (player.empty() || player != hub().getCurrentUserId() || !IsEligible() || isAssigning ||
        (record && isToday(newest)))
        return;
    isAssigning = true;
    cloud().call("AssignTask", arguments(), {this, [this, asked = player](const Snapshot& reply) {
                                                 isAssigning = false;
                                                 if (asked != player) return AssignTask();
                                                 isDone(reply) ? follow() : freshDay.unanswered();
                                             }});
}

void TaskManager::follow() {
    record = hub().own(addresses().TasksUrl, "U").listen(this, [this](const Snapshot& value) {
        if (auto told = value.as<TasksPojo>()) UpdateData(std::move(*told));
    });
}

void TaskManager::UpdateData(TasksPojo told) {
    if (told.day.tasks().empty()) return;
    freshDay.answered((told.day.lastSecond + 1) * 1000);
    auto before = std::exchange(newest, std::move(told));
    if (!before || before->day.firstSecond != newest->day.firstSecond) {
        setSeen();
    } else {
        app().preferences().setText(newerKey(player), recordText(*newest));
        announce(*before);
    }
    onChanged();
}

/// Shows a banner for each task that was finished since `before`, on whatever screen the player is.
void TaskManager::announce(const TasksPojo& before) const {
    auto old = before.day.tasks(), now = newest->day.tasks();
    for (size_t i = 0; i < std::min(old.size(), now.size()); ++i)
        if (now[i].isCompleted && !now[i].isCollected && !old[i].isCompleted)
            inGameNotifier().Show(
                {.sign = giftOf(now[i]), .text = textOf(now[i]).whole(), .points = now[i].points});
}

// --- Current values

const TasksPojo* TaskManager::tasks() const { return isToday(newest) ? &*newest : nullptr; }

const TasksPojo* TaskManager::seenTasks() const {
    return tasks() && seen && seen->day.firstSecond == newest->day.firstSecond ? &*seen : tasks();
}

void TaskManager::setSeen() {
    if (!newest) return;
    seen = newest;
    app().preferences().setText(seenKey(player), recordText(*seen));
    app().preferences().remove(newerKey(player));
}

int TaskManager::openTasks() const {
    int open = 0;
    if (auto* now = tasks())
        for (auto& task : now->day.tasks()) open += !task.isCompleted;
    return open;
}

int TaskManager::toCollect() const {
    auto* now = tasks();
    if (!now) return 0;
    int waiting = 0;
    for (auto& task : now->day.tasks()) waiting += task.isCompleted && !task.isCollected;
    for (auto& chest : now->rewards.chests) waiting += chest.isUnlocked && !chest.isCollected;
    return waiting;
}

// --- Collecting rewards

void TaskManager::ClaimTask(int number, Reply<bool> done) {
    auto* now = tasks();
    auto all = now ? now->day.tasks() : std::vector<TaskEntity>();
    if (number < 1 || size_t(number) > all.size()) return done(false);
    auto& task = all[size_t(number - 1)];
    claim("ClaimTask",
          {{"taskId", "t" + std::to_string(number)},
           {"day", now->day.firstSecond},
           {"action", task.kind},
           {"subAction", task.subKind()},
           {"claimAll", 0}},
          done);
}

void TaskManager::ClaimGroup(int number, Reply<bool> done) {
    claim("ClaimGroup", {{"group", number}, {"claimAll", 0}}, done);
}

bool TaskManager::CanClaimReward(int number) const {
    auto* now = tasks();
    return now && (number == 1 || now->rewards.chests[size_t(number - 2)].isCollected);
}
