#pragma once

#include "shared/prefs/PrefsRow.h"

// What an account has been offered. Games before kept one sale for the whole device, with its end as a date
// in the device's own format; those rows have no player's name, and are never read.
// clang-format off
PREF_TABLE(Prefs, saleRows,
    (std::string, LimitedSaleData, "LimitedSaleData", "", {.perUser = true})
    (std::string, LimitedSaleEndTime, "LimitedSaleStartTime", "", {.perUser = true}) // Unix milliseconds
    (std::string, isSaleUsed, "isSaleUsed", "", {.perUser = true})
    (int, LimitedSaleLevel, "LimitedSaleLevel", 0, {.perUser = true}) // for which one has begun
    (std::string, OneTimeSaleShopDatastring, "OneTimeSaleShopData", "", {.perUser = true})
    (std::string, isOneTimeSaleUsed, "isOneTimeSaleUsed", "", {.perUser = true})
    (int, OneTimeSaleOffered, "OneTimeSaleOffered", 0, {.perUser = true}) // the catalogue that was
)
// clang-format on
