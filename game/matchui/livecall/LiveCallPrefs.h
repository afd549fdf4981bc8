#pragma once

#include "shared/prefs/Pref.h"

// Preferences for the card that invites offline players to an online match.
namespace Prefs {

extern const Pref<std::string> OfflineToOnline;
extern const Pref<std::string> LastNotificationShownTime; // date and time; empty if never shown
extern const Pref<bool> IsOnlineNotifactionUsersEventLogged;
extern const Pref<int> InitialSpriteIndex; // images of the card
extern const Pref<int> CurrentSpriteIndex;

extern const PrefTable liveCallRows;

} // namespace Prefs
