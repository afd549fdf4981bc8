#pragma once

#include "shell/SceneManager.h"

/// For whoever names a scene by hand and not what is played there: the match with the first kind that fits.
/// It stays as it is if it fits already, or if no match is played in that scene.
inline ChosenMatch matchOfScene(const std::string& scene, const ChosenMatch& match) {
    if (SceneManager::sceneOf(match) == scene) return match;
    for (auto kind : membersOf<GameTypeEnum>()) {
        auto other = match;
        other.GameType = kind;
        if (SceneManager::sceneOf(other) == scene) return other;
    }
    return match;
}
