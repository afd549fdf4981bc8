#include "shared/prefs/RoomPrefs.h"

#include "shared/Constants.h"
#include "shared/prefs/PrefsDefaults.h"
#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, roomRows,
    (std::string, Bets, "bets_new", DefaultBets)
    (std::string, BetsCityActive, "bets_City_active", DefaultCities)
    (std::string, BetsCityActive2VS2, "bets_City_active_2vs2", DefaultCities)
    (std::string, BetsCityActiveFreestyle, "bets_City_active_f", DefaultVariantCity)
    (std::string, BetsCityActiveFreestyle2VS2, "bets_City_active_2vs2_f", DefaultVariantCity)
    (std::string, BetsCityActiveDiscpool, "bets_City_active_d", DefaultVariantCity)
    (std::string, BetsCityActiveDiscpool2VS2, "bets_City_active_2vs2_d", DefaultVariantCity)
    (std::string, Bets_Private_Active, "bet_private_active", DefaultPrivateBets)
    (std::string, Bets_Private_Active_2VS2, "bet_private_active_2vs2", DefaultPrivateBets)
    (std::string, Bets_Private_Freestyle_Active, "bet_freestyle_active", DefaultPrivateBets)
    (std::string, Bets_Private_Freestyle_Active_2VS2, "bet_freestyle_active_2vs2", DefaultPrivateBets)
    (std::string, Bets_Private_Discpool_Active, "bet_discpool_active", DefaultPrivateBets)
    (std::string, Bets_Private_Discpool_Active_2VS2, "bet_discpool_active_2vs2", DefaultPrivateBets)
    (std::string, Bets_2_Active, "bet_2", "4,6,7,10,11")
    (std::string, BetCities, "bets_cities", DefaultBetCities)
    (bool, IsCityBetActive, "is_bet_city", false)
    (bool, IsBetRoomActive, "bet_room_active", true)
    (bool, IsMultiplayerActive, "multiplayer_active", true)
    (bool, IsPrivateActive, "private_active", true)
    (bool, Is2VS2Active, "is2VS2Active", false)
    (bool, IsTeamUPActive, "isTeamUPActive", false)
    (bool, IsPrivateModeJoined, "IsPrivateModeJoined", false)
    (std::string, OldRoom, "oldRoom")
    (bool, backFromShareCode, "backFromShareCode", false)
    (int, IsComingFromBetRoom, "IsComingFromBetRoom", 0)

    (std::string, GoldModePrefs, "GoldModePrefs", DefaultGoldMode)
    (std::string, FreestyleConfig, "FreestyleConfig", DefaultLiveSlot)
    (std::string, FreestyleConfig2, "FreestyleConfig2", DefaultLiveSlot2)
    (std::string, CarromConfig2, "CarromConfig2", DefaultLiveSlot2)
    (std::string, DiscpoolConfig, "DiscpoolConfig", DefaultLiveSlot)
    (std::string, DiscpoolConfig2, "DiscpoolConfig2", DefaultLiveSlot2)
    (std::string, IsGoldModeNotifyMe, "goldnotify")
    (std::string, GoldModeChannelList, "G_m_channelid")
    (std::string, GoldModePopupShownLastDate, "goldModePopupShownLastDate")
    (std::string, GoldModeLimitedStartTime, "preferences_GoldModeLimtedStartTime", "", {.neverEmpty = true})
    (std::string, GoldModeLimitedEndTime, "preferences_GoldModeLimtedEndTime", "", {.neverEmpty = true})
    (bool, IsGoldActive, "preferences_GoldActive", true)
    (int, GoldUnlockLevel, "preferences_GoldUnlockLevel", 10, {.neverEmpty = true})
)
// clang-format on
