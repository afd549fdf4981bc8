#pragma once

#include "backend/hub/FreshState.h"
#include "platform/App.h"
#include "platform/Reply.h"
#include "platform/Signal.h"
#include "records/TasksPojo.h"

/// Receives the player's daily tasks from the server, and collects their rewards. Also stores the tasks as
/// the player saw them last, so that the screen can animate what is new.
class TaskManager : public Object {
public:
    TaskManager() { provide(*this); }

    /// True if daily tasks are enabled and the player has reached the required level.
    static bool IsEligible();
    /// Requests today's tasks from the server if they aren't known yet.
    void AssignTask();
    /// Loads the tasks of the player who is signed in now.
    void changePlayer();
    /// Stores a new version of the tasks that the server has sent.
    void UpdateData(TasksPojo newTasks);

    /// Returns the current tasks, or null if today's tasks aren't known.
    const TasksPojo* tasks() const;
    /// Returns the tasks as the player saw them last.
    const TasksPojo* seenTasks() const;
    /// Stores the current tasks as seen, so that the screen doesn't animate their progress again.
    void setSeen();
    /// `unfinishedTasks` returns the number of unfinished tasks, `rewardsToCollect` the number of rewards
    /// that the player can collect.
    int unfinishedTasks() const;
    int rewardsToCollect() const;
    Event<> onChanged;

    // Each of these functions returns through `done` whether the server has granted the reward.

    /// Collects the points of the task with this number, counted from 1.
    void ClaimTask(int number, Reply<bool> done);
    /// Opens the chest with this number, counted from 1. Chests must be opened in order.
    void ClaimGroup(int number, Reply<bool> done);
    bool CanClaimReward(int number) const;

private:
    void started() override;
    void requestTasks();
    void listen();
    void announceFinished(const TasksPojo& previous) const;

    std::optional<TasksPojo> seen, newest;
    std::string player;
    bool isAssigning = false;
    Subscription tasksListener;
    FreshState freshState{*this, [this] { requestTasks(); }};
};

inline TaskManager& taskManager() { return *find<TaskManager>(); }
