#pragma once

#include "records/PurchaseableItems.h"

/// account.json: what a new player starts with.
struct AccountData {
    int64_t coins = 0, gems = 0;
    SocialBuddies slots;
    int mostADay = 0; ///< new guests a day from one address; further ones get fewer coins

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"coins", &Me::coins}, {"gems", &Me::gems}, {"sf", &Me::slots}, {"mostADay", &Me::mostADay}};
};
