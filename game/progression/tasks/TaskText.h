#pragma once

#include "records/TasksPojo.h"

/// What a task asks for, in the language of the player.
struct TaskText {
    std::string what;       ///< "Win matches: 2"
    std::string conditions; ///< "Online · players: 4"

    std::string whole() const { return conditions.empty() ? what : what + " · " + conditions; }
};
TaskText textOf(const TaskEntity& task);

/// A picture of assets/art that stands for it.
std::string signOf(const TaskEntity& task);
/// That of the gift or emoji that it asks for; empty for any other.
std::string giftOf(const TaskEntity& task);
