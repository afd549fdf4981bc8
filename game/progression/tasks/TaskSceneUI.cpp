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

/// Returns how far the bar of points is filled, from 0 to 1. The chests have fixed positions on the bar.
double pointsBarFill(const RewardGroup& rewards) {
    static constexpr double FillAtChest[] = {0, 0.25, 0.625, 1}; // at the start, and at each chest
    int64_t previousGoal = 0;
    for (int i = 0; i < RewardGroup::Chests; ++i) {
        auto goal = rewards.chests[size_t(i)].neededPoints;
        if (rewards.points < goal) {
            double barLength = FillAtChest[i + 1] - FillAtChest[i];
            auto reachedPoints = double(std::max<int64_t>(0, rewards.points - previousGoal));
            return FillAtChest[i] + barLength * reachedPoints / double(goal - previousGoal);
        }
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
    // At first, shows the tasks as the player last saw them. A moment later, shows their new progress.
    if (auto* seen = taskManager().seenTasks()) showTasks(*seen);
    later("CheckForUpdate", LookSeconds, [this] { refresh(); });
    waitForTasks();
}

bool TaskSceneUI::back() {
    // The back key first skips the animation of an opened chest.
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
    bool isShowingSeenTasks = isPending("CheckForUpdate");
    if (!current || isShowingSeenTasks || feast.shown()) return;
    showTasks(*current);
    taskManager().setSeen();
}

void TaskSceneUI::showTasks(const TasksPojo& current) {
    auto tasks = current.day.tasks();
    bool isNewDay = day != current.day.firstSecond;
    if (isNewDay) {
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
    if (!secondHand.updateSecond()) return;
    if (taskManager().tasks())
        showTimers();
    else if (!isWaiting)
        waitForTasks();
}

void TaskSceneUI::showTimers() {
    auto* current = taskManager().tasks();
    if (!current) return;
    auto timeLeft = [](int64_t lastSecond) { return (lastSecond + 1) * Span::Second - serverNow(); };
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
    if (isClaiming) return;
    isClaiming = true;
    auto onReply = [this](bool isGranted) {
        isClaiming = false;
        if (isGranted) playClip(Clip::ScoreReceived);
    };
    int number = taskItems.indexOf(item) + 1;
    taskManager().ClaimTask(number, {this, onReply});
}

void TaskSceneUI::OnClickCollect(RewardItemUI& item) {
    int number = rewardItems.indexOf(item) + 1;
    if (item.state != RewardItemUI::State::Reached || isClaiming) return;
    if (!taskManager().CanClaimReward(number)) return showToast("Claim_Previous_Rewards");
    isClaiming = true;
    for (auto* balance : {&coins, &gems}) balance->setFrozen(true); // until the chest has shown the reward
    auto onReply = [this, number](bool isGranted) {
        isClaiming = false;
        if (isGranted) return openChest(rewardItems[size_t(number - 1)]);
        for (auto* balance : {&coins, &gems}) balance->setFrozen(false);
    };
    taskManager().ClaimGroup(number, {this, onReply});
}

void TaskSceneUI::openChest(RewardItemUI& item) {
    auto& reward = item.reward;
    // `feast` shows the animation of the opened chest over the screen.
    feast.chest = rewardItems.indexOf(item);
    feast.amount = Formatter::FullNumber(reward.amount);
    feast.currency = reward.type;
    feast.show();
    page.interactable = false;
    enterStage(Feast::Stage::Drop);
    bool isGems = reward.type == "g", isBumperSpins = reward.type == "b";
    const char* currency = isGems          ? Constants::CURRENCY_NAME::GEMS
                           : isBumperSpins ? "bumperspin"
                                           : Constants::CURRENCY_NAME::COINS;
    auto placement =
        std::string(Constants::PLACEMENT_CURRENCY::DAILY_TASK_SCENE) + " R" + std::to_string(feast.chest);
    if (auto* analytics = find<Analytics>())
        analytics->logEarnedVirtualCurrencyEvent(currency, reward.amount, placement,
                                                 Constants::SOURCE_CURRENCY::FREE);
    if (isBumperSpins) dailySpins().refetchState(); // to show the new number of spins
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
        later("NextStage", RewardSeconds, [this] { skipStage(); }); // closes the animation
    }
}

/// Skips the animation of the opened chest (`feast`) to its reward. If the reward is already visible, closes
/// the animation.
void TaskSceneUI::skipStage() {
    if (feast.stage != Feast::Stage::Reward) return enterStage(Feast::Stage::Reward);
    cancel("NextStage"); // this timer closes the animation if the player doesn't tap
    feast.stage = Feast::Stage::None;
    feast.hide();
    playClip(Clip::CoinFlip);
    page.interactable = true;                                        // disabled during the animation
    for (auto* balance : {&coins, &gems}) balance->setFrozen(false); // now they include the reward
    refresh();
}
