#pragma once

#include "shared/prefs/Pref.h"

namespace Prefs {

extern const Pref<std::string> LastRatingTimeStamp; // yyyy-MM-dd

extern const PrefTable ratingRows;

} // namespace Prefs
