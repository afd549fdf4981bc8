#pragma once

#include "records/ChallengeStats_Node.h"
#include "records/CurrentLeagueData.h"
#include "records/MultiplayerStats_Node.h"
#include "records/PurchaseableItems.h"
#include "records/SoloStats_Node.h"

/// The stats record of a player.
struct UserStats_Node {
    MultiplayerStats_Node multiplayerStats;
    SoloStats_Node soloStats;
    ChallengeStats_Node challengeStats;
    TextMap<int> UserAssets; ///< ids of the equipped assets, "a0" striker to "a4" frame
    std::string l;           ///< not empty in records of the old layout, which the server must rewrite first
    std::string version;     ///< empty before the upgrade of old records, then "1"
    int whatsNew = 0;        ///< counts the what's-new popups
    std::optional<PurchaseableItems> P;
    std::optional<CurrentLeagueData> Z;

    /// Takes over what only the server writes, from a freshly loaded record: balances, offers, the league.
    /// Offline play and what is worn are changed by each device, and stay here. So do parts that the loaded
    /// record lacks.
    void merge(const UserStats_Node& loaded);

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"m", &Me::multiplayerStats},
        {"s", &Me::soloStats},
        {"c", &Me::challengeStats},
        {"a", &Me::UserAssets},
        {"l", &Me::l, WhenEmpty::LeftOut},
        {"v", &Me::version},
        {"wn", &Me::whatsNew},
        {"P", &Me::P},
        {"Z", &Me::Z},
    };
};
