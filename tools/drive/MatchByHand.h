#pragma once

#include "shared/session/ChosenMatch.h"

/// Returns the match of the running game. Tests and tools use it to change settings of the match without
/// opening a scene. The game itself starts a match with `SceneManager::begin`.
inline ChosenMatch& matchByHand() { return app().the<ChosenMatch>(); }
