#pragma once

#include "shell/SceneManager.h"

/// Returns `match` with a `GameType` that the scene can play. If the scene plays no matches, returns `match`
/// unchanged. Developer tools use this function to open any scene by its name.
inline ChosenMatch matchOfScene(const std::string& scene, const ChosenMatch& match) {
    if (SceneManager::sceneOf(match) == scene) return match;
    for (auto gameType : membersOf<GameTypeEnum>()) {
        auto candidate = match;
        candidate.GameType = gameType;
        if (SceneManager::sceneOf(candidate) == scene) return candidate;
    }
    return match;
}
