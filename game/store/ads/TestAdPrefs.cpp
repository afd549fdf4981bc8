#include "store/ads/TestAdPrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, testAdRows,
    (std::string, TestAdverts, "test_adverts")
)
// clang-format on
