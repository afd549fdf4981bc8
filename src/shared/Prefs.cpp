/*
 * Defines the stored settings of two tables and the functions that work on several of them. Each
 * list of settings is included twice, with PREF standing first for a definition and then for a
 * table entry, so a row added to the list is both defined and found. Ownership of cues and tables
 * has no rows: its keys are put together at run time.
 */
#include "shared/Prefs.h"

#include "platform/App.h"
#include "platform/PreferenceStore.h"
#include "shared/Constants.h"
#include "shared/PrefsDefaults.h"
#include "shared/UserPrefs.h"
#include "shared/records/AuthUser.h"

namespace {

// The id follows the kind directly: "CueOwnStatus" and "7" make the key "CueOwnStatus7". Any
// number but 1 means not owned.
bool owned(std::string_view kind, std::string_view id) {
    return app().preferences().getInt(std::string(kind).append(id)) == 1;
}
void setOwned(std::string_view kind, std::string_view id, bool owned) {
    app().preferences().setInt(std::string(kind).append(id), owned);
}

} // namespace

namespace Prefs {

#define PREF PREF_DEFINE
#include "shared/Prefs.inc"
#undef PREF

void deleteData(std::string_view provider) {
    // This compares with the player still stored, so it has to run before a sign-in overwrites
    // PlayerInfo.
    auto user = readRecordText<AuthUser>(PlayerInfo.get());
    if (!user || user->provider != provider) deleteOldUserData();
}

void deleteOldUserData() {
    userPrefs().nodeY.reset();
    // Just these six rows go; the ownership flags and the other settings stay.
    for (const PrefRow* row : std::initializer_list<const PrefRow*>{
             &PlayerInfo, &PlayerStats, &PlayerName, &PlayerAvatarId, &Daily_Bonus, &LastDateAds}) {
        row->remove();
    }
}

std::string GetBetData() { return Bets; }

bool IsCueOwned(std::string_view id) { return owned("CueOwnStatus", id); }
void SetCueOwnStatus(std::string_view id, bool owned) { setOwned("CueOwnStatus", id, owned); }
bool IsTableOwned(std::string_view id) { return owned("TableOwnStatus", id); }
void SetTableOwnStatus(std::string_view id, bool owned) { setOwned("TableOwnStatus", id, owned); }

constexpr const PrefRow* list[] = {
#define PREF PREF_LIST
#include "shared/Prefs.inc"
#undef PREF
};
PrefTable rows() { return list; }

} // namespace Prefs

namespace Prefs_LeaderBoard {

#define PREF PREF_DEFINE
#include "shared/PrefsLeaderBoard.inc"
#undef PREF

constexpr const PrefRow* list[] = {
#define PREF PREF_LIST
#include "shared/PrefsLeaderBoard.inc"
#undef PREF
};
PrefTable rows() { return list; }

} // namespace Prefs_LeaderBoard
