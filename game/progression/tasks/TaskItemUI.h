#pragma once

#include "platform/Controls.h"
#include "platform/List.h"
#include "records/TasksPojo.h"

/// The row of a daily task on the screen.
class TaskItemUI : public Row {
public:
    explicit TaskItemUI(const TaskEntity& task);

    void UpdateTask(const TaskEntity& newTask);

    enum class State { Running, Done, Claimed };
    Prop<State> state{*this, "state"};
    Text what{*this, "what"}, conditions{*this, "conditions"};
    Picture sign{*this, "sign"};
    Text progress{*this, "progress"};
    Prop<double> filled{*this, "filled"}; ///< the progress, from 0 to 1
    Prop<int> points{*this, "points"};
    Button collectBtn{*this, "collectBtn"};
    Text collectText{*this, "collectText", "Collect"};

private:
    void languageChanged() override { showText(); }
    void showText();

    TaskEntity task;
};

/// A chest on the screen of the daily tasks. The points of finished tasks open it.
class RewardItemUI : public Row {
public:
    explicit RewardItemUI(const RewardEntity& reward) { UpdateReward(reward); }

    void UpdateReward(const RewardEntity& newReward);

    enum class State { Locked, Reached, Collected };
    Prop<State> state{*this, "state"};
    Text points{*this, "points"}, amount{*this, "amount"};
    /// The kind of reward in the chest: "c" for coins, "g" for gems, "b" for bumper spins.
    Prop<std::string> currency{*this, "currency"};
    Button collectBtn{*this, "collectBtn"};

    RewardEntity reward;
};
