#pragma once

#include "shell/SceneManager.h"

/// Returns `match` with a `GameType` that the scene can play. If the scene plays no matches, returns `match`
/// unchanged. Developer tools use this function to open any scene by its name.
inline ChosenMatch matchOfScene(const std::string& scene, const ChosenMatch& match) {
    if (SceneManager::sceneOf(match) == scene) return match;
    for (auto kind : membersOf<GameTypeEnum>()) {
        auto other = match;
        other.GameType = kind;
        if (SceneManager::sceneOf(other) == scene) return other;
    }
    return match;
}
