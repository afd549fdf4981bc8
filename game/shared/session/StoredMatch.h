#pragma once

#include "shared/prefs/Pref.h"

// What leads back into an online match after a restart, and a few marks of the player's own.
namespace StoredMatch {

extern const Pref<std::string> PsNodeData; // PlayerStatus; empty when no match waits
extern const Pref<std::string> LastGameId;
extern const Pref<int> LastServerId;      // of the match's database, or the one that sign-in found
extern const Pref<std::string> PlayerKey; // own seat, "i" to "l"
extern const Pref<int> C_from_NODE_M;     // counters of the last move and the last board seen
extern const Pref<int> C_from_NODE_T;
extern const Pref<int> i_from_NODE_P; // status of each seat
extern const Pref<int> j_from_NODE_P;
extern const Pref<int> k_from_NODE_P;
extern const Pref<int> l_from_NODE_P;
extern const Pref<int> m_node_exists;
extern const Pref<float> LastGameCoinsValue; // entry fee
extern const Pref<int> Me_StrikerID;
extern const Pref<int> LastFakeBetId;
extern const Pref<std::string> StartDateTime; // first visit to the home screen, date and time
extern const Pref<int> D1EventLogged;         // 1 once the event of players who came back that day is counted
extern const Pref<int> D7EventLogged;
extern const Pref<int> D15EventLogged;
extern const Pref<int> D30EventLogged;

extern const PrefTable rows;

} // namespace StoredMatch
