#pragma once

#include "shared/prefs/PrefsRow.h"

// How the board of the next match is laid out and dressed.
// clang-format off
PREF_TABLE(Prefs, boardRows,
    // --- Developer screen

    (int, TokenSetNoOnline, "TokenSetNoOnline", 0)
    (int, TokenRotaionOnline, "TokenRotaionOnline", 0)
    (int, TokenSetNoOffline, "TokenSetNoOffline", 0)
    (int, TokenRotaionOffline, "TokenRotaionOffline", 0)

    // --- Chosen for it

    (std::string, AssetsInUse, "_assetInUse") // of offline matches: {kind: asset id}
)
// clang-format on
