#pragma once

#include "records/TasksPojo.h"

/// What a task asks for, in the language of the player.
struct TaskText {
    std::string what;       ///< "Win matches: 2"
    std::string conditions; ///< "Online · players: 4"
};
TaskText textOf(const TaskEntity& task);

/// A picture of assets/art that stands for it.
std::string signOf(const TaskEntity& task);
