#pragma once

#include "shared/prefs/Pref.h"

// Preferences for the layout and appearance of the next match's board.
namespace Prefs {

// --- Developer screen

extern const Pref<int> TokenSetNoOnline;
extern const Pref<int> TokenRotaionOnline;
extern const Pref<int> TokenSetNoOffline;
extern const Pref<int> TokenRotaionOffline;

// --- Chosen by the player for the next match

extern const Pref<std::string> AssetsInUse; // for offline matches: {kind: asset id}

extern const PrefTable boardRows;

} // namespace Prefs
