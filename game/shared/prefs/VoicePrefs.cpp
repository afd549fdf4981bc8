#include "shared/prefs/VoicePrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(VoicePrefs, rows,
    (bool, IsVoiceActive, "IsVoiceActive", false)
    (bool, IsVoiceChatActiveFromBetOrSetting, "IsVoiceChatActiveFromBetOrSetting", true)
    (int, RingingCount, "RingingCount", 3)
    (int, silentCallingCount, "silentCallingCount", 5)
    (int, VoiceChatReconnectCount, "VoiceChatReconnectCount", 8)
    (int, silentCallingTimer, "silentCallingTimer", 10)
    (int, MainCallTimer, "MainCallTimer", 20)
)
// clang-format on
