#pragma once

#include "records/ChallengeStats_Node.h"
#include "records/CurrentLeagueData.h"
#include "records/MultiplayerStats_Node.h"
#include "records/PurchaseableItems.h"
#include "records/SoloStats_Node.h"

/// A player's statistics, balances and equipped assets.
struct UserStats_Node {
    MultiplayerStats_Node multiplayerStats;
    SoloStats_Node soloStats;
    ChallengeStats_Node challengeStats;
    TextMap<int> UserAssets; ///< ids of the equipped assets, "a0" striker to "a4" frame
    std::string
        oldLayout;       ///< not empty if the record has the old layout, which the server must convert first
    std::string version; ///< empty before the upgrade of old records, then "1"
    int whatsNew = 0;    ///< the latest what's-new popup that the player has seen
    std::optional<PurchaseableItems> extras;
    std::optional<CurrentLeagueData> league;

    /// Copies balances, offers and the league from a freshly loaded record. Results of offline play and
    /// equipped assets stay, because the device changes them itself.
    void merge(const UserStats_Node& loaded);

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"m", &Me::multiplayerStats},
        {"s", &Me::soloStats},
        {"c", &Me::challengeStats},
        {"a", &Me::UserAssets},
        {"l", &Me::oldLayout, WhenEmpty::LeftOut},
        {"v", &Me::version},
        {"wn", &Me::whatsNew},
        {"P", &Me::extras},
        {"Z", &Me::league},
    };
};
