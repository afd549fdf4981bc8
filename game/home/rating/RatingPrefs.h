#pragma once

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, ratingRows,
    (std::string, LastRatingTimeStamp, "lastRatingTimeStamp") // yyyy-MM-dd
)
// clang-format on
