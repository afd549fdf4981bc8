#pragma once

#include "shared/prefs/PrefsRow.h"

// Voice calls in a match.
// clang-format off
PREF_TABLE(VoicePrefs, rows,
    (bool, IsVoiceActive, "IsVoiceActive", false)
    (int, RingingCount, "RingingCount", 3) // rings that a device may send in a match
    (int, silentCallingCount, "silentCallingCount", 5) // attempts to call
    (int, VoiceChatReconnectCount, "VoiceChatReconnectCount", 8) // from this attempt on none is answered
)
// clang-format on
