#pragma once

#include "shared/prefs/Pref.h"

// How the board of the next match is laid out and dressed.
namespace Prefs {

// --- Developer screen

extern const Pref<int> TokenSetNoOnline;
extern const Pref<int> TokenRotaionOnline;
extern const Pref<int> TokenSetNoOffline;
extern const Pref<int> TokenRotaionOffline;

// --- Chosen for it

extern const Pref<std::string> AssetsInUse; // of offline matches: {kind: asset id}

extern const PrefTable boardRows;

} // namespace Prefs
