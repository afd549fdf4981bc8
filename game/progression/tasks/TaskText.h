#pragma once

#include "records/TasksPojo.h"

/// The description of a task in the player's language.
struct TaskText {
    std::string what;       ///< for example "Win matches: 2"
    std::string conditions; ///< for example "Online · players: 4"

    std::string whole() const { return conditions.empty() ? what : what + " · " + conditions; }
};
TaskText textOf(const TaskEntity& task);

/// Returns the path of a task's image in `assets/art`.
std::string signOf(const TaskEntity& task);
/// Returns the image of the gift or emoji that the task requires. Empty for other tasks.
std::string giftOf(const TaskEntity& task);
