#pragma once

#include "records/TasksPojo.h"

/// The description of a task in the player's language.
struct TaskText {
    std::string description; ///< for example "Win matches: 2"
    std::string conditions;  ///< for example "Online · players: 4"

    std::string fullText() const {
        return conditions.empty() ? description : description + " · " + conditions;
    }
};
TaskText textOf(const TaskEntity& task);

/// Returns the path of a task's image in `assets/art`.
std::string taskImage(const TaskEntity& task);
/// Returns the image of the gift or emoji that the task requires. Empty for other tasks.
std::string giftImage(const TaskEntity& task);
