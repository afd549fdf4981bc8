#include "store/sales/SalePrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, saleRows,
    (std::string, LimitedSaleData, "LimitedSaleData", "", {.perUser = true})
    (std::string, LimitedSaleEndTime, "LimitedSaleStartTime", "", {.perUser = true})
    (std::string, isSaleUsed, "isSaleUsed", "", {.perUser = true})
    (int, LimitedSaleLevel, "LimitedSaleLevel", 0, {.perUser = true})
    (std::string, OneTimeSaleShopDatastring, "OneTimeSaleShopData", "", {.perUser = true})
    (std::string, isOneTimeSaleUsed, "isOneTimeSaleUsed", "", {.perUser = true})
    (int, OneTimeSaleOffered, "OneTimeSaleOffered", 0, {.perUser = true})
)
// clang-format on
