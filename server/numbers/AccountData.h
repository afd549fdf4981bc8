#pragma once

#include "records/PurchaseableItems.h"

/// account.json: what a new player has.
struct AccountData {
    int64_t coins = 0, gems = 0;
    SocialBuddies slots;

    template <class Me>
    static inline const Field<Me> fields[] = {{"coins", &Me::coins}, {"gems", &Me::gems}, {"sf", &Me::slots}};
};
