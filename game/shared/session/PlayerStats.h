#pragma once

#include "platform/TextMap.h"

#include <optional>

struct ChallengeStats_Node;
struct MultiplayerStats_Node;
struct SoloStats_Node;
struct UserStats_Node;

// The player's statistics. They are decoded once, and stored only when the caller requests it. Code that
// needs one part of the record calls the function for that part, and so includes no header of the other
// parts.

/// Returns the player's statistics. If none are stored, or they can't be read, returns those of a new player.
UserStats_Node& PlayerStats();
/// Returns the player's statistics, or null if they aren't in memory yet.
const UserStats_Node* decodedStats();

MultiplayerStats_Node& onlineStats();
SoloStats_Node& soloStats();
ChallengeStats_Node& campaignStats();
TextMap<int>& equippedAssets();

/// Returns whether the player has a booster, which doubles the experience for a win.
bool hasBooster();

/// Replaces the player's statistics in memory and in storage. If `stats` is empty, only clears the memory, so
/// that `PlayerStats` reads the stored statistics again.
void SetPlayerStats(std::optional<UserStats_Node> stats);
/// Stores the player's statistics after the caller has changed them through a reference.
void StorePlayerStats();

/// Returns the experience needed for each level. The key is the level number as text. If the server's table
/// can't be read, returns the built-in one.
TextMap<int> XpList();
