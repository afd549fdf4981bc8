#pragma once

#include "shared/session/ChosenMatch.h"

/// Lets tests and tools change the current match directly. The app itself uses `SceneManager::startMatch`.
inline ChosenMatch& matchByHand() { return app().singleton<ChosenMatch>(); }
