#pragma once

#include "shared/session/ChosenMatch.h"

/// The match of the running game, for tests and tools that set parts of it by hand, where no scene is to
/// open. What the game itself begins, it begins by `SceneManager::begin`.
inline ChosenMatch& matchByHand() { return app().the<ChosenMatch>(); }
