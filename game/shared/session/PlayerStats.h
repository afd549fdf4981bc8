#pragma once

#include "platform/TextMap.h"

#include <optional>

struct ChallengeStats_Node;
struct MultiplayerStats_Node;
struct SoloStats_Node;
struct UserStats_Node;

// The player's statistics: decoded once, and stored whenever somebody says so. Who needs one part of the
// record asks for that part, and includes no other.

/// The record. A new player's where none is stored, or an unreadable one.
UserStats_Node& PlayerStats();
/// The same, but null as long as nobody has asked for it or set it.
const UserStats_Node* decodedStats();

MultiplayerStats_Node& onlineStats();
SoloStats_Node& soloStats();
ChallengeStats_Node& campaignStats();
TextMap<int>& equippedAssets();

/// He holds a booster, which doubles the experience of a win.
bool hasBooster();

/// Stores the record and keeps it. With nothing, the stored one is decoded anew next time.
void SetPlayerStats(std::optional<UserStats_Node> stats);
/// Stores it as it is, after a change in place.
void StorePlayerStats();

/// Experience that each level needs, by its number as text. The built-in table where the one received
/// can't be read.
TextMap<int> XpList();
