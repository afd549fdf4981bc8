#include "shared/session/StoredMatch.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(StoredMatch, rows,
    (std::string, PsNodeData, "PSnode", "", {.perServer = true})
    (std::string, LastGameId, "lastGameId")
    (std::string, SeenResult, "seenResult")
    (int, LastServerId, "lastServerId", 0)
    (std::string, PlayerKey, "pk")
    (int, C_from_NODE_M, "C_from_NODE_M", 0)
    (int, C_from_NODE_T, "C_from_NODE_T", 0)
    (int, i_from_NODE_P, "i_from_NODE_P", 0)
    (int, j_from_NODE_P, "j_from_NODE_P", 0)
    (int, k_from_NODE_P, "k_from_NODE_P", 0)
    (int, l_from_NODE_P, "l_from_NODE_P", 0)
    (int, m_node_exists, "m_node_exists", 0)
    (float, LastGameCoinsValue, "LastGameCoinsValue", 0)
    (int, Me_StrikerID, "strickerId", 1)
    (int, LastFakeBetId, "fakeBetId", -1)
    (std::string, StartDateTime, "STARTDT")
    (int, D1EventLogged, "DAY1", 0)
    (int, D7EventLogged, "DAY7", 0)
    (int, D15EventLogged, "DAY15", 0)
    (int, D30EventLogged, "DAY30", 0)
)
// clang-format on
