#pragma once

#include "shared/prefs/PrefsRow.h"

// What leads back into an online match after a restart, and a few marks of the player's own.
// clang-format off
PREF_TABLE(StoredMatch, rows,
    (std::string, PsNodeData, "PSnode") // PlayerStatus; empty when no match waits
    (std::string, LastGameId, "lastGameId")
    (int, LastServerId, "lastServerId", 0) // of the match's database, or the one that sign-in found
    (std::string, PlayerKey, "pk") // own seat, "i" to "l"
    (int, C_from_NODE_M, "C_from_NODE_M", 0) // counters of the last move and the last board seen
    (int, C_from_NODE_T, "C_from_NODE_T", 0)
    (int, i_from_NODE_P, "i_from_NODE_P", 0) // status of each seat
    (int, j_from_NODE_P, "j_from_NODE_P", 0)
    (int, k_from_NODE_P, "k_from_NODE_P", 0)
    (int, l_from_NODE_P, "l_from_NODE_P", 0)
    (int, m_node_exists, "m_node_exists", 0)
    (float, LastGameCoinsValue, "LastGameCoinsValue", 0) // entry fee
    (int, Me_StrikerID, "strickerId", 1)
    (std::string, StartDateTime, "STARTDT") // first visit to the home screen, date and time
    (int, D1EventLogged, "DAY1", 0) // 1 once the event of players who came back that day is counted
    (int, D7EventLogged, "DAY7", 0)
    (int, D15EventLogged, "DAY15", 0)
    (int, D30EventLogged, "DAY30", 0)
)
// clang-format on
