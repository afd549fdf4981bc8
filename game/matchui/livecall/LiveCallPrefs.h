#pragma once

#include "shared/prefs/Pref.h"

// The prompt that leads from offline to online.
namespace Prefs {

extern const Pref<std::string> OfflineToOnline;
extern const Pref<std::string> LastNotificationShownTime; // the same prompt; date and time, empty: never
extern const Pref<bool> IsOnlineNotifactionUsersEventLogged;
extern const Pref<int> InitialSpriteIndex; // pictures of the prompt that leads from offline to online
extern const Pref<int> CurrentSpriteIndex;

extern const PrefTable liveCallRows;

} // namespace Prefs
