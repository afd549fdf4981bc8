#include "match/board/BoardPrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, boardRows,
    (int, TokenSetNoOnline, "TokenSetNoOnline", 0)
    (int, TokenRotaionOnline, "TokenRotaionOnline", 0)
    (int, TokenSetNoOffline, "TokenSetNoOffline", 0)
    (int, TokenRotaionOffline, "TokenRotaionOffline", 0)

    (std::string, AssetsInUse, "_assetInUse")
)
// clang-format on
