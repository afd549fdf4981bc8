#pragma once

#include "backend/cloud/Session.h"
#include "platform/App.h"
#include "platform/Reply.h"
#include "platform/Signal.h"
#include "records/TasksPojo.h"
#include "rewards/spins/FreshDay.h"

/// The player's tasks of the day. The server chooses, counts and pays them; here is how they stand, and how
/// they stood when the player last looked, so that their page can show what has moved since.
class TaskManager : public Object {
public:
    TaskManager() { provide(*this); }

    /// They are on, and the player has the level for them.
    static bool IsEligible();
    /// Has the server give him those of today, if he hasn't got them yet.
    void AssignTask();
    /// A new player sits here, or nobody.
    void changePlayer();
    /// The server tells how they stand.
    void UpdateData(TasksPojo told);

    /// How they stand. Null where none are known, or they are those of a day that is over.
    const TasksPojo* tasks() const;
    /// The same as the player has last seen them.
    const TasksPojo* seenTasks() const;
    void setSeen();
    /// Tasks that are still to do, and things that wait to be collected.
    int openTasks() const;
    int toCollect() const;
    Event<> onChanged;

    // Answered whether it was done.

    /// Collects the points of a task, by its number from 1.
    void ClaimTask(int number, Reply<bool> done);
    /// Opens a chest, by its number from 1. Those before it come first.
    void ClaimGroup(int number, Reply<bool> done);
    bool CanClaimReward(int number) const;

private:
    void started() override;
    void follow();
    void announce(const TasksPojo& before) const;

    std::optional<TasksPojo> seen, newest;
    std::string player;
    bool isAssigning = false;
    Listening record;
    FreshDay freshDay{*this, [this] { AssignTask(); }};
};

/// That of the running game.
inline TaskManager& taskManager() { return *find<TaskManager>(); }
