#pragma once

#include "shared/prefs/Pref.h"

// What an account has been offered. Games before kept one sale for the whole device, with its end as a date
// in the device's own format; those rows have no player's name, and are never read.
namespace Prefs {

extern const Pref<std::string> LimitedSaleData;
extern const Pref<std::string> LimitedSaleEndTime; // Unix milliseconds
extern const Pref<std::string> isSaleUsed;
extern const Pref<int> LimitedSaleLevel; // for which one has begun
extern const Pref<std::string> OneTimeSaleShopDatastring;
extern const Pref<std::string> isOneTimeSaleUsed;
extern const Pref<int> OneTimeSaleOffered; // the catalogue that was

extern const PrefTable saleRows;

} // namespace Prefs
