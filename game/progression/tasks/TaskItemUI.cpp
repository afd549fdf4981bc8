#include "progression/tasks/TaskItemUI.h"

#include "progression/tasks/TaskText.h"
#include "shared/Formatter.h"

#include <algorithm>

TaskItemUI::TaskItemUI(const TaskEntity& task) : task(task) {
    sign.source = signOf(task);
    points = task.points;
    UpdateTask(task);
}

void TaskItemUI::UpdateTask(const TaskEntity& newer) {
    task = newer;
    state = task.isCollected ? State::Claimed : task.isCompleted ? State::Done : State::Running;
    collectBtn.show(state == State::Done);
    filled = task.isCompleted || task.goal <= 0 ? 1 : std::clamp(double(task.progress) / task.goal, 0.0, 1.0);
    progress = Formatter::AbbreviateNumber(task.progress) + "/" + Formatter::AbbreviateNumber(task.goal);
    write();
}

void TaskItemUI::write() {
    auto [asked, narrowed] = textOf(task);
    what = asked;
    conditions = narrowed;
    conditions.show(!narrowed.empty());
}

void RewardItemUI::UpdateReward(const RewardEntity& newer) {
    reward = newer;
    state = reward.isCollected ? State::Collected : reward.isUnlocked ? State::Reached : State::Locked;
    collectBtn.interactable = state != State::Collected;
    points = Formatter::AbbreviateNumber(reward.neededPoints);
    amount = Formatter::AbbreviateNumber(reward.amount);
    currency = reward.type;
}
