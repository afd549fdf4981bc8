#pragma once

#include "shared/PrefsRow.h"

/// The settings of the whole game, as they lie on the device. Later folders have tables of their own.
namespace Prefs {

#define PREF PREF_DECLARE
#include "shared/Prefs.inc"
#undef PREF
PrefTable rows();

/// Before a sign-in: clears the device unless its player signed in with that provider (`AuthUser::Apple`...).
/// A record that can't be read is nobody's.
void deleteData(std::string_view provider);
/// Removes what belongs to the player who leaves.
void deleteOldUserData();

/// The bet table's text.
std::string GetBetData();

bool IsCueOwned(std::string_view id);
void SetCueOwnStatus(std::string_view id, bool owned);
bool IsTableOwned(std::string_view id);
void SetTableOwnStatus(std::string_view id, bool owned);

} // namespace Prefs

namespace Prefs_LeaderBoard {

#define PREF PREF_DECLARE
#include "shared/PrefsLeaderBoard.inc"
#undef PREF
PrefTable rows();

} // namespace Prefs_LeaderBoard
