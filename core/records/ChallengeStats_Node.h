#pragma once

#include "platform/Record.h"

/// Statistics of the level campaign.
struct ChallengeStats_Node {
    int totalPottedToken = 0;
    int totalStrikeHit = 0;
    int level = 0; ///< highest level reached
    int starCollected = 0;
    int awsome = 0;
    std::vector<int> starList; ///< stars won in each level; levels beyond the end of the list have none

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"c", &Me::totalPottedToken}, {"s", &Me::totalStrikeHit}, {"l", &Me::level},
        {"sc", &Me::starCollected},   {"a", &Me::awsome},         {"m", &Me::starList},
    };
    bool operator==(const ChallengeStats_Node&) const = default;
};
