#include "shared/prefs/VoicePrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(VoicePrefs, rows,
    (bool, IsVoiceActive, "IsVoiceActive", false)
    (int, RingingCount, "RingingCount", 3)
    (int, silentCallingCount, "silentCallingCount", 5)
    (int, VoiceChatReconnectCount, "VoiceChatReconnectCount", 8)
)
// clang-format on
