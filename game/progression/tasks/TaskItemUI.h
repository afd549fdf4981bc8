#pragma once

#include "platform/Controls.h"
#include "platform/List.h"
#include "records/TasksPojo.h"

/// A task's row.
class TaskItemUI : public Row {
public:
    explicit TaskItemUI(const TaskEntity& task);

    void UpdateTask(const TaskEntity& newer);

    enum class State { Running, Done, Claimed };
    Prop<State> state{*this, "state"};
    Text what{*this, "what"}, conditions{*this, "conditions"};
    Picture sign{*this, "sign"};
    Text progress{*this, "progress"};
    Prop<double> filled{*this, "filled"}; ///< 0 to 1
    Prop<int> points{*this, "points"};
    Button collectBtn{*this, "collectBtn"};
    Text collectText{*this, "collectText", "Collect"};

private:
    void languageChanged() override { write(); }
    void write();

    TaskEntity task;
};

/// A chest that the points of the period open.
class RewardItemUI : public Row {
public:
    explicit RewardItemUI(const RewardEntity& reward) { UpdateReward(reward); }

    void UpdateReward(const RewardEntity& newer);

    enum class State { Locked, Reached, Collected };
    Prop<State> state{*this, "state"};
    Text points{*this, "points"}, amount{*this, "amount"};
    /// What is in it: "c" coins, "g" gems, "b" bumper spins.
    Prop<std::string> currency{*this, "currency"};
    Button collectBtn{*this, "collectBtn"};

    RewardEntity reward;
};
