#pragma once

#include "shell/SceneManager.h"

/// The scenes between which the player moves: the home screen, the map of the levels, and a level's board.
inline constexpr const char *HomeScene = SceneManager::maineMenuSceneName2,
                            *MapScene = SceneManager::levelSceneName, *LevelScene = SceneManager::Game_Level;
