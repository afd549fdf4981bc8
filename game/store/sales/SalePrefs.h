#pragma once

#include "shared/prefs/Pref.h"

// The sales that an account has been offered.
//
// Older versions stored one sale for the whole device, with its end as a date in the device's own format.
// Their keys don't contain a player, so they are never read.
namespace Prefs {

extern const Pref<std::string> LimitedSaleData;
extern const Pref<std::string> LimitedSaleEndTime; // Unix milliseconds
extern const Pref<std::string> isSaleUsed;
extern const Pref<int> LimitedSaleLevel; // level of the last sale
extern const Pref<std::string> OneTimeSaleShopDatastring;
extern const Pref<std::string> isOneTimeSaleUsed;
extern const Pref<int> OneTimeSaleOffered; // catalogue of the last offer

extern const PrefTable saleRows;

} // namespace Prefs
