#pragma once

#include "shell/SceneManager.h"

/// Adapts a match to a scene that a developer tool opens by its name. If the scene can't play `match`,
/// returns the match with another `GameType` that the scene can play. If the scene plays no matches, returns
/// `match` unchanged.
inline ChosenMatch matchOfScene(const std::string& scene, const ChosenMatch& match) {
    if (SceneManager::sceneOf(match) == scene) return match;
    for (auto kind : membersOf<GameTypeEnum>()) {
        auto other = match;
        other.GameType = kind;
        if (SceneManager::sceneOf(other) == scene) return other;
    }
    return match;
}
