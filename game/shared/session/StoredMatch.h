#pragma once

#include "shared/prefs/Pref.h"

// Preferences that let the player return to an online match after a restart of the app.
namespace StoredMatch {

extern const Pref<std::string> PsNodeData; // `PlayerStatus` record; empty if there is no match to return to
extern const Pref<std::string> LastGameId;
extern const Pref<std::string> SeenResult; // id of the last match whose result the player has seen
extern const Pref<int> LastServerId;       // number of the database that stores the match
extern const Pref<std::string> PlayerKey;  // seat letter of the player on this device, "i" to "l"
extern const Pref<int> C_from_NODE_M;      // turn counter; `C_from_NODE_T` has the same value
extern const Pref<int> C_from_NODE_T;
extern const Pref<int> i_from_NODE_P; // whether a person or a bot plays each seat
extern const Pref<int> j_from_NODE_P;
extern const Pref<int> k_from_NODE_P;
extern const Pref<int> l_from_NODE_P;
extern const Pref<int> m_node_exists;
extern const Pref<float> LastGameCoinsValue; // entry fee of the last match
extern const Pref<int> Me_StrikerID;
extern const Pref<int> LastFakeBetId;
extern const Pref<std::string> StartDateTime; // date and time of the first visit to the home screen
extern const Pref<int> D1EventLogged;         // 1 if the player's return on that day has been logged
extern const Pref<int> D7EventLogged;
extern const Pref<int> D15EventLogged;
extern const Pref<int> D30EventLogged;

extern const PrefTable rows;

} // namespace StoredMatch
