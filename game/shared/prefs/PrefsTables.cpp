#include "shared/prefs/PrefsTables.h"

#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/CompetitionPrefs.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/HomePrefs.h"
#include "shared/prefs/HotWheelPrefs.h"
#include "shared/prefs/LeaguePrefs.h"
#include "shared/prefs/LevelPrefs.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/PrefsRow.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/prefs/SocialPrefs.h"
#include "shared/prefs/TaskPrefs.h"
#include "shared/prefs/VoicePrefs.h"
#include "shared/session/StoredMatch.h"

#include <algorithm>

PrefsTables::PrefsTables() {
    add(Prefs::accountRows);
    add(Prefs::settingsRows);
    add(Prefs::firstGamesRows);
    add(Prefs::onlineRows);
    add(Prefs::roomRows);
    add(Prefs::shopRows);
    add(Prefs::rewardRows);
    add(Prefs::socialRows);
    add(Prefs::levelRows);
    add(Prefs::homeRows);
    add(Prefs::competitionRows);
    add(Prefs::taskRows);
    add(Prefs::hotWheelRows);
    add(LeaguePrefs::rows);
    add(VoicePrefs::rows);
    add(Prefs_LeaderBoard::rows);
    add(SocialClass::rows);
    add(StoredMatch::rows);
}

const PrefRow* PrefsTables::find(std::string_view nameOrKey) const {
    auto findFirst = [&](auto&& matches) {
        auto it = std::find_if(allRows.begin(), allRows.end(), matches);
        return it == allRows.end() ? nullptr : *it;
    };
    if (auto* row = findFirst([&](auto* row) { return row->name == nameOrKey; })) return row;
    return findFirst([&](auto* row) { return row->storeKey() == nameOrKey; });
}

bool PrefsTables::setOverride(const PrefRow& row, std::string_view text) {
    if (!row.parseAndStore(text)) return false;
    if (!isOverridden(row)) overridden.push_back(&row);
    return true;
}

bool PrefsTables::isOverridden(const PrefRow& row) const { return std::ranges::count(overridden, &row) > 0; }
