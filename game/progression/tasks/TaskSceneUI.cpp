#include "progression/tasks/TaskSceneUI.h"

#include "progression/tasks/TaskManager.h"
#include "rewards/spins/DailySpinManager.h"
#include "shared/Constants.h"
#include "shared/Formatter.h"
#include "shared/services/Analytics.h"
#include "shared/services/CoinBurst.h"
#include "shared/services/Toasts.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"
#include "shell/waiting/LoadingOverlay.h"
#include "time/Spans.h"

namespace {

double filledBy(const RewardGroup& rewards) {
    static constexpr double Marks[] = {0, 0.25, 0.625, 1};
    int64_t from = 0;
    for (int i = 0; i < RewardGroup::Chests; ++i) {
        auto to = rewards.chests[size_t(i)].neededPoints;
        if (rewards.points < to)
            return Marks[i] + (Marks[i + 1] - Marks[i]) *
                                  double(std::max<int64_t>(0, rewards.points - from)) / double(to - from);
        from = to;
    }
    return 1;
}

} // namespace

TaskSceneUI::TaskSceneUI() : Screen("TaskSceneUI", Layer::Scene) {
    backBtn.onClick = [this] { back(); };
    feast.goOn.onClick = [this] { goOn(); };
    feast.hide();
    taskManager().onChanged.connect(this, [this] { refresh(); });
}

void TaskSceneUI::started() {
    constexpr double Look = 0.7;
    if (auto* overlay = find<LoadingOverlay>()) overlay->Hide();
    if (auto* analytics = find<Analytics>()) analytics->logScreen("Daily Task");
    playClip(Clip::Swoosh);
    taskManager().AssignTask();
    if (auto* seen = taskManager().seenTasks()) showTasks(*seen);
    later("CheckForUpdate", Look, [this] { refresh(); });
    waitForTasks();
}

bool TaskSceneUI::back() {
    if (feast.shown()) {
        goOn();
        return true;
    }
    userPrefs().TabNumber = TabNumber::Reward;
    sceneManager().GoToMainMenu();
    return true;
}

// --- Showing the tasks

void TaskSceneUI::refresh() {
    auto* now = taskManager().tasks();
    if (!now || isPending("CheckForUpdate") || feast.shown()) return;
    showTasks(*now);
    taskManager().setSeen();
}

void TaskSceneUI::showTasks(const TasksPojo& now) {
    auto tasks = now.day.tasks();
    if (day != now.day.firstSecond) {
        taskItems.clear();
        rewardItems.clear();
        for (auto& task : tasks) {
            auto& item = taskItems.add(task);
            item.collectBtn.onClick = [this, &item] { OnCollect(item); };
        }
        for (auto& chest : now.rewards.chests) {
            auto& item = rewardItems.add(chest);
            item.collectBtn.onClick = [this, &item] { OnClickCollect(item); };
        }
    }
    day = now.day.firstSecond;
    for (size_t i = 0; i < taskItems.size(); ++i) taskItems[i].UpdateTask(tasks[i]);
    for (size_t i = 0; i < rewardItems.size(); ++i) rewardItems[i].UpdateReward(now.rewards.chests[i]);
    points = int(now.rewards.points);
    filled = filledBy(now.rewards);
    isWaiting = false;
    showTimers();
}

void TaskSceneUI::frame() {
    if (!secondHand.hasMoved()) return;
    if (taskManager().tasks())
        showTimers();
    else if (!isWaiting)
        waitForTasks();
}

void TaskSceneUI::showTimers() {
    auto* now = taskManager().tasks();
    if (!now) return;
    auto left = [](int64_t lastSecond) { return (lastSecond + 1) * 1000 - serverNow(); };
    taskTimer = timeLeftText(left(now->day.lastSecond), TimeForms::Tasks);
    if (auto period = left(now->lastSecond); period < Span::Day)
        rewardTimer = timeLeftText(period, TimeForms::Tasks);
    else
        rewardTimer.term("days_left_X", {{"X", std::to_string(period / Span::Day)}});
}

/// Waits until the server has sent today's tasks. If the server doesn't answer, closes the screen.
void TaskSceneUI::waitForTasks() {
    constexpr double noLoadTime = 20;
    isWaiting = !taskManager().tasks();
    if (!isWaiting) return;
    later("GiveUp", noLoadTime, [this] {
        if (!isWaiting) return;
        showToast("Try_After_sometime");
        back();
    });
}

// --- Collecting rewards

void TaskSceneUI::OnCollect(TaskItemUI& item) {
    if (std::exchange(isClaiming, true)) return;
    taskManager().ClaimTask(taskItems.indexOf(item) + 1, {this, [this](bool done) {
                                                              isClaiming = false;
                                                              if (done) playClip(Clip::ScoreReceived);
                                                          }});
}

void TaskSceneUI::OnClickCollect(RewardItemUI& item) {
    int number = rewardItems.indexOf(item) + 1;
    if (item.state != RewardItemUI::State::Reached || isClaiming) return;
    if (!taskManager().CanClaimReward(number)) return showToast("Claim_Previous_Rewards");
    isClaiming = true;
    for (auto* balance : {&coins, &gems}) balance->wait(true);
    taskManager().ClaimGroup(number, {this, [this, number](bool done) {
                                          isClaiming = false;
                                          if (done) return open(rewardItems[size_t(number - 1)]);
                                          for (auto* balance : {&coins, &gems}) balance->wait(false);
                                      }});
}

void TaskSceneUI::open(RewardItemUI& item) {
    auto& reward = item.reward;
    feast.chest = rewardItems.indexOf(item);
    feast.amount = Formatter::FullNumber(reward.amount);
    feast.currency = reward.type;
    feast.show();
    page.interactable = false;
    enter(Feast::Stage::Drop);
    if (auto* analytics = find<Analytics>())
        analytics->logEarnedVirtualCurrencyEvent(
            reward.type == "g"   ? Constants::CURRENCY_NAME::GEMS
            : reward.type == "b" ? "bumperspin"
                                 : Constants::CURRENCY_NAME::COINS,
            reward.amount,
            std::string(Constants::PLACEMENT_CURRENCY::DAILY_TASK_SCENE) + " R" + std::to_string(feast.chest),
            Constants::SOURCE_CURRENCY::FREE);
    if (reward.type == "b") dailySpins().isDailyBonusAvailable({});
}

void TaskSceneUI::enter(Feast::Stage stage) {
    constexpr double Drops = 0.9, Opens = 0.5, Shown = 2;
    cancel("NextStage");
    feast.stage = stage;
    if (stage == Feast::Stage::Drop) {
        playClip(Clip::TaskChestDrop);
        later("NextStage", Drops, [this] { enter(Feast::Stage::Open); });
    } else if (stage == Feast::Stage::Open) {
        playClip(Clip::TaskChestOpen);
        later("NextStage", Opens, [this] { enter(Feast::Stage::Reward); });
    } else if (stage == Feast::Stage::Reward) {
        playClip(Clip::TaskChestReward);
        hearCoinsAppear(*this);
        later("NextStage", Shown, [this] { goOn(); });
    }
}

/// Skips to the reward of the opened chest. If the reward is already visible, closes the animation.
void TaskSceneUI::goOn() {
    if (feast.stage != Feast::Stage::Reward) return enter(Feast::Stage::Reward);
    cancel("NextStage");
    feast.stage = Feast::Stage::None;
    feast.hide();
    playClip(Clip::CoinFlip);
    page.interactable = true;
    for (auto* balance : {&coins, &gems}) balance->wait(false);
    refresh();
}
