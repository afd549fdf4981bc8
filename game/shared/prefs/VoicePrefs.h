#pragma once

#include "shared/prefs/Pref.h"

// Voice calls in a match.
namespace VoicePrefs {

extern const Pref<bool> IsVoiceActive;
extern const Pref<bool> IsVoiceChatActiveFromBetOrSetting; // the player's own switch
extern const Pref<int> RingingCount;                       // rings that a device may send in a match
extern const Pref<int> silentCallingCount;                 // attempts to call
extern const Pref<int> VoiceChatReconnectCount;            // from this attempt on none is answered
extern const Pref<int> silentCallingTimer;                 // seconds until somebody has to answer
extern const Pref<int> MainCallTimer;                      // seconds until both have to be heard

extern const PrefTable rows;

} // namespace VoicePrefs
