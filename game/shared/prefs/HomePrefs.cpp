#include "shared/prefs/HomePrefs.h"

#include "shared/Constants.h"
#include "shared/prefs/PrefsDefaults.h"
#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, homeRows,
    (std::string, HomeScreenAB, "HomeScreenAB", "A")
    (std::string, Home_UI_AB, "home_ui_ab", "A")
    (std::string, Home_Player_count_AB, "Home_Player_count_AB", "0")
    (std::string, player_count_display_interval, "player_count_display_interval", "1")
    (std::string, FloatingIconPrefs, "FloatingPrefs", 
     R"({"s":0,"i":"https://carrom-zelvar.example/icons/whatsnew.png","t":"whatsnew","at":1,"ac":"fc"})")
    (std::string, PopupQueueData, "popup_queue_data", DefaultPopupQueue)
    (std::string, Rating_go, "rating_go", R"({"emoji":50,"gp_rate":50,"daysgap":6})")
    (bool, Reviewed, "Reviewed_u", false)
    (bool, HasSelectedNegativeRating, "hasSelectedNegativeRating", false)
    (int, WhatsNewPopupData, "whatsNewPopupData", 0)
    (std::string, MinVersion, "minVersion", R"({"U":0,"V":0})")
    (std::string, BuildType, "BUILD_TYPE")
    (std::string, ShowQueenCallouts, "QueenCallout")
    (int, FirstLaunch, "firstLaunch", 1)
    (int, LaunchCounter, "LaunchCounter", 0)
    (std::string, player_count_display_run_nextTime, "player_count_display_run_nextTime")
    (std::string, online_users_data, "online_users_data")
)
// clang-format on
