#pragma once

#include "shared/prefs/Pref.h"

// The sales that the signed-in player has been offered. Older versions stored one sale for the whole device.
// Those values are never read.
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
