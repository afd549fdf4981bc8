#pragma once

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, testAdRows,
    // What the test adverts do: "" they work; "none" there is none; "slow" each takes 8 s to load; "broken" they
    // load, and then don't open
    (std::string, TestAdverts, "test_adverts")
)
// clang-format on
