#include "shared/prefs/LeaguePrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(LeaguePrefs, rows,
    (bool, LeagueIsOn, "League_Is_On", true)
    (int, RequiredLeagueLevel, "Required_League_Level", 4)
    (std::string, League_config_data, "League_config_data",
     R"({"badge":3,"top":20,"same":60,"bottom":20,"c":{"1":600,"2-5":300,"6-10":100},)"
     R"("d":{"1":400,"2-5":200,"6-10":60},"e":{"1":200,"2-5":120,"6-10":50},"g":{"1":140,"2-5":60,"6-10":30},)"
     R"("s":{"1":80,"2-5":40,"6-10":20},"b":{"1":40,"2-5":20,"6-10":10}})")
    (std::string, LeagueStatusJson, "LeagueStatus_json", "", {.perServer = true})
    (int, LeagueClearId, "LeagueClearId_u", 0, {.perServer = true})
    (std::string, LeagueCurrentData, "LeagueCurrentData_u", "", {.perServer = true})
    (std::string, LastLeagueRewarded, "LastLeagueRewarded", "", {.perServer = true})
)
// clang-format on
