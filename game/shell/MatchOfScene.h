#pragma once

#include "shell/SceneManager.h"

/// Adapts a match to a scene that is opened by its name, for developer tools. Returns the match with the
/// first `GameType` that the scene can play. Returns `match` unchanged if the scene can play it already, or
/// if the scene plays no matches.
inline ChosenMatch matchOfScene(const std::string& scene, const ChosenMatch& match) {
    if (SceneManager::sceneOf(match) == scene) return match;
    for (auto kind : membersOf<GameTypeEnum>()) {
        auto other = match;
        other.GameType = kind;
        if (SceneManager::sceneOf(other) == scene) return other;
    }
    return match;
}
