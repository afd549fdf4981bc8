#include "home/rating/RatingPrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, ratingRows,
    (std::string, LastRatingTimeStamp, "lastRatingTimeStamp")
)
// clang-format on
