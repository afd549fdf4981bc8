#pragma once

#include "shared/prefs/Pref.h"

namespace Prefs {

extern const Pref<std::string> LastRatingTimeStamp; // date as yyyy-MM-dd

extern const PrefTable ratingRows;

} // namespace Prefs
