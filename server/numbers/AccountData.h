#pragma once

#include "records/PurchaseableItems.h"

/// account.json: what a new player has.
struct AccountData {
    int64_t coins = 0, gems = 0;
    SocialBuddies slots;
    int mostADay = 0; ///< guests from one address; further ones have less

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"coins", &Me::coins}, {"gems", &Me::gems}, {"sf", &Me::slots}, {"mostADay", &Me::mostADay}};
};
