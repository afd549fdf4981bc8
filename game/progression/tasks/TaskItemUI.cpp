#include "progression/tasks/TaskItemUI.h"

#include "progression/tasks/TaskText.h"
#include "shared/Formatter.h"

#include <algorithm>

TaskItemUI::TaskItemUI(const TaskEntity& task) : task(task) {
    sign.source = signOf(task);
    points = task.p;
    UpdateTask(task);
}

void TaskItemUI::UpdateTask(const TaskEntity& newer) {
    task = newer;
    state = task.z ? State::Claimed : task.y ? State::Done : State::Running;
    collectBtn.show(state == State::Done);
    filled = task.y || task.c <= 0 ? 1 : std::clamp(double(task.e) / task.c, 0.0, 1.0);
    progress = Formatter::AbbreviateNumber(task.e) + "/" + Formatter::AbbreviateNumber(task.c);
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
    state = reward.c ? State::Collected : reward.s ? State::Reached : State::Locked;
    collectBtn.interactable = state != State::Collected;
    points = Formatter::AbbreviateNumber(reward.p);
    amount = Formatter::AbbreviateNumber(reward.r);
    currency = reward.t;
}
