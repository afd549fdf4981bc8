#pragma once

#include "shared/prefs/Pref.h"

// Voice calls in a match.
namespace VoicePrefs {

extern const Pref<bool> IsVoiceActive;
extern const Pref<int> RingingCount;            // rings that a device may send in a match
extern const Pref<int> silentCallingCount;      // attempts to call
extern const Pref<int> VoiceChatReconnectCount; // from this attempt on none is answered

extern const PrefTable rows;

} // namespace VoicePrefs
