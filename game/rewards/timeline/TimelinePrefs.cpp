#include "rewards/timeline/TimelinePrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, timelineRows,
    (std::string, OwedStep, "owed_timeline_step", "", {.perUser = true})
)
// clang-format on
