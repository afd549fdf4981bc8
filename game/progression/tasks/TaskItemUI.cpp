/*
 * Turns the records of tasks and chests into what their rows show. Each update stores the new
 * record first and derives state, button and texts from it, so a row can be updated repeatedly.
 */
#include "progression/tasks/TaskItemUI.h"

#include "progression/tasks/TaskText.h"
#include "shared/Formatter.h"

#include <algorithm>

TaskItemUI::TaskItemUI(const TaskEntity& task) : task(task) {
    sign.source = taskImage(task);
    points = task.points;
    UpdateTask(task);
}

void TaskItemUI::UpdateTask(const TaskEntity& newTask) {
    task = newTask;
    // Collected is checked first, because a collected task can also be completed.
    state = task.isCollected ? State::Claimed : task.isCompleted ? State::Done : State::Running;
    collectBtn.show(state == State::Done);
    // A goal of 0 counts as full, which avoids a division by zero. Otherwise, 3 of 4 gives 0.75.
    filled = task.isCompleted || task.goal <= 0 ? 1 : std::clamp(double(task.progress) / task.goal, 0.0, 1.0);
    progress = Formatter::AbbreviateNumber(task.progress) + "/" + Formatter::AbbreviateNumber(task.goal);
    showText();
}

// Also runs after a change of language, so it uses the stored task.
void TaskItemUI::showText() {
    auto [description, conditionsText] = textOf(task);
    what = description;
    conditions = conditionsText;
    conditions.show(!conditionsText.empty());
}

void RewardItemUI::UpdateReward(const RewardEntity& newReward) {
    reward = newReward;
    state = reward.isCollected ? State::Collected : reward.isUnlocked ? State::Reached : State::Locked;
    collectBtn.interactable = state != State::Collected;
    points = Formatter::AbbreviateNumber(reward.neededPoints);
    amount = Formatter::AbbreviateNumber(reward.amount);
    currency = reward.type;
}
