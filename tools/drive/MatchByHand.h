#pragma once

#include "shared/session/ChosenMatch.h"

/// Returns the settings of the current match. Tests and tools use this function to change them without
/// opening a scene. The app itself starts a match with `SceneManager::begin`.
inline ChosenMatch& matchByHand() { return app().the<ChosenMatch>(); }
