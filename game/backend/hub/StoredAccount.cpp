#include "backend/hub/StoredAccount.h"

#include "backend/hub/HubPrefs.h"
#include "backend/hub/SharedStats.h"
#include "platform/Connection.h"
#include "platform/PreferenceStore.h"
#include "platform/Record.h"
#include "platform/TextMap.h"
#include "records/ChallengeStats_Node.h"
#include "records/SoloStats_Node.h"
#include "records/UserStats_Node.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/PrefsRow.h"
#include "shared/prefs/PrefsTables.h"
#include "shared/session/PlayerStats.h"

namespace {

/// Returns the preferences whose values are valid only for one server, such as the player's friends.
std::vector<const PrefRow*> serverPreferences() {
    std::vector<const PrefRow*> rows;
    for (auto* row : prefsTables().rows())
        if (row->traits.perServer) rows.push_back(row);
    return rows;
}

std::string textOf(const PrefRow::Value& value) {
    return std::visit(
        []<class T>(const T& plain) {
            if constexpr (std::is_same_v<T, std::string>)
                return plain;
            else if constexpr (std::is_same_v<T, bool>)
                return std::string(plain ? "true" : "false");
            else
                return std::to_string(plain);
        },
        value);
}

} // namespace

void StoredAccount::keepOnlyOfflinePlay() {
    auto oldStats = PlayerStats();
    for (auto* row : serverPreferences()) row->remove();
    SetPlayerStats({}); // clears the cache, so that `soloStats()` begins with default values
    soloStats() = oldStats.soloStats;
    campaignStats() = oldStats.challengeStats;
    StorePlayerStats();
}

void StoredAccount::handleServerChange() {
    auto* connector = find<ServerConnector>();
    if (!connector) return;
    std::string oldServer = Prefs::LastServer, newServer = connector->address();
    Prefs::LastServer = newServer;
    if (oldServer.empty() || oldServer == newServer) return;

    auto& store = app().preferences();
    TextMap<std::string> savedValues;
    // Puts aside the preferences that are valid only for the old server, such as the player's friends.
    for (auto* row : serverPreferences()) savedValues[row->name] = textOf(row->value());
    store.setSecret("account@" + oldServer, recordText(savedValues));
    keepOnlyOfflinePlay(); // deletes these preferences, except the results of offline play
    auto restoredValues = readRecordText<TextMap<std::string>>(store.getText("account@" + newServer));
    if (!restoredValues) return;
    const auto offlineStats = PlayerStats();
    for (auto* row : serverPreferences())
        if (auto* value = restoredValues->find(row->name)) row->parseAndStore(*value);
    SetPlayerStats({}); // clears the cache, so that the restored statistics are read
    mergeOfflinePlay(PlayerStats(), offlineStats); // these results count on both servers
    StorePlayerStats();
}

void StoredAccount::moveSettingsTo(const std::string& uid) {
    auto& store = app().preferences();
    for (auto* row : prefsTables().rows()) {
        // Moves only numbers, such as the strength of the computer players.
        auto* initialValue = std::get_if<int>(&row->defaultValue);
        std::string key(row->key);
        if (!row->traits.perUser || !initialValue || !store.has(key) || store.has(uid + key)) continue;
        // Keys of settings that each account has separately begin with the account's id.
        store.setInt(uid + key, store.getInt(key, *initialValue));
        store.remove(key);
    }
}
