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

double pointsBarFill(const RewardGroup& rewards) {
    static constexpr double FillAtChest[] = {0, 0.25, 0.625, 1};
    int64_t previousGoal = 0;
    for (int i = 0; i < RewardGroup::Chests; ++i) {
        auto goal = rewards.chests[size_t(i)].neededPoints;
        if (rewards.points < goal)
            return FillAtChest[i] + (FillAtChest[i + 1] - FillAtChest[i]) *
                                        double(std::max<int64_t>(0, rewards.points - previousGoal)) /
                                        double(goal - previousGoal);
        previousGoal = goal;
    }
    return 1;
}

} // namespace

TaskSceneUI::TaskSceneUI() : Screen("TaskSceneUI", Layer::Scene) {
    backBtn.onClick = [this] { back(); };
    feast.goOn.onClick = [this] { skipStage(); };
    feast.hide();
    taskManager().onChanged.connect(this, [this] { refresh(); });
}

void TaskSceneUI::started() {
    constexpr double LookSeconds = 0.7;
    if (auto* overlay = find<LoadingOverlay>()) overlay->Hide();
    if (auto* analytics = find<Analytics>()) analytics->logScreen("Daily Task");
    playClip(Clip::Swoosh);
    taskManager().AssignTask();
    if (auto* seen = taskManager().seenTasks()) showTasks(*seen);
    later("CheckForUpdate", LookSeconds, [this] { refresh(); });
    waitForTasks();
}

bool TaskSceneUI::back() {
    if (feast.shown()) {
        skipStage();
        return true;
    }
    userPrefs().TabNumber = TabNumber::Reward;
    sceneManager().GoToMainMenu();
    return true;
}

// --- Showing the tasks

void TaskSceneUI::refresh() {
    auto* current = taskManager().tasks();
    if (!current || isPending("CheckForUpdate") || feast.shown()) return;
    showTasks(*current);
    taskManager().setSeen();
}

void TaskSceneUI::showTasks(const TasksPojo& current) {
    auto tasks = current.day.tasks();
    if (day != current.day.firstSecond) {
        taskItems.clear();
        rewardItems.clear();
        for (auto& task : tasks) {
            auto& item = taskItems.add(task);
            item.collectBtn.onClick = [this, &item] { OnCollect(item); };
        }
        for (auto& chest : current.rewards.chests) {
            auto& item = rewardItems.add(chest);
            item.collectBtn.onClick = [this, &item] { OnClickCollect(item); };
        }
    }
    day = current.day.firstSecond;
    for (size_t i = 0; i < taskItems.size(); ++i) taskItems[i].UpdateTask(tasks[i]);
    for (size_t i = 0; i < rewardItems.size(); ++i) rewardItems[i].UpdateReward(current.rewards.chests[i]);
    points = int(current.rewards.points);
    filled = pointsBarFill(current.rewards);
    isWaiting = false;
    showTimers();
}

void TaskSceneUI::frame() {
    if (!secondHand.isNewSecond()) return;
    if (taskManager().tasks())
        showTimers();
    else if (!isWaiting)
        waitForTasks();
}

void TaskSceneUI::showTimers() {
    auto* current = taskManager().tasks();
    if (!current) return;
    auto timeLeft = [](int64_t lastSecond) { return (lastSecond + 1) * 1000 - serverNow(); };
    taskTimer = timeLeftText(timeLeft(current->day.lastSecond), TimeForms::Tasks);
    if (auto chestTimeLeft = timeLeft(current->lastSecond); chestTimeLeft < Span::Day)
        rewardTimer = timeLeftText(chestTimeLeft, TimeForms::Tasks);
    else
        rewardTimer.term("days_left_X", {{"X", std::to_string(chestTimeLeft / Span::Day)}});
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
    taskManager().ClaimTask(taskItems.indexOf(item) + 1, {this, [this](bool isGranted) {
                                                              isClaiming = false;
                                                              if (isGranted) playClip(Clip::ScoreReceived);
                                                          }});
}

void TaskSceneUI::OnClickCollect(RewardItemUI& item) {
    int number = rewardItems.indexOf(item) + 1;
    if (item.state != RewardItemUI::State::Reached || isClaiming) return;
    if (!taskManager().CanClaimReward(number)) return showToast("Claim_Previous_Rewards");
    isClaiming = true;
    for (auto* balance : {&coins, &gems}) balance->setFrozen(true);
    taskManager().ClaimGroup(number, {this, [this, number](bool isGranted) {
                                          isClaiming = false;
                                          if (isGranted) return openChest(rewardItems[size_t(number - 1)]);
                                          for (auto* balance : {&coins, &gems}) balance->setFrozen(false);
                                      }});
}

void TaskSceneUI::openChest(RewardItemUI& item) {
    auto& reward = item.reward;
    feast.chest = rewardItems.indexOf(item);
    feast.amount = Formatter::FullNumber(reward.amount);
    feast.currency = reward.type;
    feast.show();
    page.interactable = false;
    enterStage(Feast::Stage::Drop);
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

void TaskSceneUI::enterStage(Feast::Stage stage) {
    constexpr double DropSeconds = 0.9, OpenSeconds = 0.5, RewardSeconds = 2;
    cancel("NextStage");
    feast.stage = stage;
    if (stage == Feast::Stage::Drop) {
        playClip(Clip::TaskChestDrop);
        later("NextStage", DropSeconds, [this] { enterStage(Feast::Stage::Open); });
    } else if (stage == Feast::Stage::Open) {
        playClip(Clip::TaskChestOpen);
        later("NextStage", OpenSeconds, [this] { enterStage(Feast::Stage::Reward); });
    } else if (stage == Feast::Stage::Reward) {
        playClip(Clip::TaskChestReward);
        playCoinsAppear(*this);
        later("NextStage", RewardSeconds, [this] { skipStage(); });
    }
}

/// Skips to the reward of the opened chest. If the reward is already visible, closes the animation.
void TaskSceneUI::skipStage() {
    if (feast.stage != Feast::Stage::Reward) return enterStage(Feast::Stage::Reward);
    cancel("NextStage");
    feast.stage = Feast::Stage::None;
    feast.hide();
    playClip(Clip::CoinFlip);
    page.interactable = true;
    for (auto* balance : {&coins, &gems}) balance->setFrozen(false);
    refresh();
}
