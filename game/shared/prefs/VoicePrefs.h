#pragma once

#include "shared/prefs/Pref.h"

// Preferences for voice calls during a match.
namespace VoicePrefs {

extern const Pref<bool> IsVoiceActive;
extern const Pref<bool> IsVoiceChatActiveFromBetOrSetting; // true if the player has voice chat switched on
extern const Pref<int> RingingCount;                       // maximum number of rings sent in a match
extern const Pref<int> silentCallingCount;                 // maximum number of call attempts in a match
extern const Pref<int> VoiceChatReconnectCount; // call attempts from this number on aren't answered
extern const Pref<int> silentCallingTimer;      // seconds until a call must be answered
extern const Pref<int> MainCallTimer;           // seconds until both players must be connected

extern const PrefTable rows;

} // namespace VoicePrefs
