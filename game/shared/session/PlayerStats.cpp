#include "shared/session/PlayerStats.h"

#include "platform/App.h"
#include "records/UserStats_Node.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/DecodedPref.h"
#include "shared/prefs/PrefsRow.h"

namespace {

/// Returns the built-in default value of a preference.
template <class R> R defaultValue(const Pref<std::string>& pref) {
    return readRecordText<R>(std::get<std::string_view>(pref.row.defaultValue)).value();
}

struct Decoded {
    std::optional<UserStats_Node> nodeY;
};
/// The statistics in memory. Empty until they are first needed. The server stores them in its node "Y".
std::optional<UserStats_Node>& nodeY() { return app().singleton<Decoded>().nodeY; }

} // namespace

UserStats_Node& PlayerStats() {
    auto& stats = nodeY();
    // If no valid statistics are stored, uses those of a new player.
    if (!decodeOnce(stats, Prefs::PlayerStats)) stats = defaultValue<UserStats_Node>(Prefs::PlayerStats);
    return *stats;
}

// `nodeY` is empty while the statistics aren't in memory.
const UserStats_Node* decodedStats() { return nodeY() ? &*nodeY() : nullptr; }

MultiplayerStats_Node& onlineStats() { return PlayerStats().multiplayerStats; }
SoloStats_Node& soloStats() { return PlayerStats().soloStats; }
ChallengeStats_Node& campaignStats() { return PlayerStats().challengeStats; }
TextMap<int>& equippedAssets() { return PlayerStats().UserAssets; }

bool hasBooster() {
    auto& extras = PlayerStats().extras;
    return extras && extras->boosters && extras->boosters->count > 0;
}

void SetPlayerStats(std::optional<UserStats_Node> stats) {
    if (stats) Prefs::PlayerStats = recordText(*stats);
    nodeY() = std::move(stats);
}

void StorePlayerStats() { Prefs::PlayerStats = recordText(PlayerStats()); }

TextMap<int> XpList() {
    auto received = readRecordText<TextMap<int>>(Prefs::XpMap.get());
    return received ? *received : defaultValue<TextMap<int>>(Prefs::XpMap);
}
