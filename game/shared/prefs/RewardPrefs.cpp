#include "shared/prefs/RewardPrefs.h"

#include "shared/prefs/PrefsRow.h"

// clang-format off
PREF_TABLE(Prefs, rewardRows,
    (std::string, RewardConfig, "reward_config_u1",
     R"({"r1":"500~c~1~1","r2":"1500~c~1~2","r3":"2000~c~1~3","r4":"5~g~1~7",)"
     R"("r5":"2500~c~1~4","r6":"5000~c~1~5","r7":"15~g~1~8","r8":"10000~c~1~6"})")
    (std::string, LastDateAds, "lastDateAds", "0,0", {.perServer = true, .lifetime = Until::NewProvider})
    (int, Daily_Reward_Limit, "daily_reward_no", 8)
    (std::string, Daily_Bonus, "daily_bonus", "", {.perServer = true, .lifetime = Until::NewProvider})
    (std::string, RewardBonus, "RewardBonus")
    (int, Daily_Bonus_Coin, "daily_bonus_coin", 0)
    (int, Reward_Ads_Coin, "Reward_Ads_Coin", 0)
    (int, VideoWatch, "ad_watched", 0)
    (int, SpinType, "spintype", 1)
    (std::string, DailyBonusInfo, "daily_bonusInfo",
     R"({"di":[750,12500,2500,750,750,87500,1500,6250,750,20000,1500,750,375,2500,750,8750,2500,750,750,375,)"
     R"(1500,6250,375,750,2500,162500,750,1500,750,375],)"
     R"("si":[750,12500,375,750,75,87500,125,3750,750,3750,50,125,375,5000,750,11250,3750,750,50,375,750,)"
     R"(3750,125,7500,75,50,750,375,125,5000],)"
     R"("bi":[390000,1950,11700,3900,97500,1950,7800,31200,3900,390000,62400,3900,3900,1950,780000,1950,)"
     R"(1950,7800,31200,3900,35100,42900,31200,3900,1950,7800,31200,3900,1950,7800,31200,3900,780000],)"
     R"("f":{"2":100,"10":500,"15":1000,"20":2000,"25":2500},"s":[250,500,1250,2500,5000],)"
     R"("dwval":[750,375,2500,750,20000,375,1500,6250,750,7500,8750,87500,750,375,162500,12500],)"
     R"("swval":[375,11250,3750,750,3750,125,12500,50,87500,3750,750,3750,125,75,50,5000],)"
     R"("bwval":[3900,1950,11700,3900,97500,1950,7800,31200,3900,35100,42900,390000,3900,1950,780000,62400],)"
     R"("t":240,"nv":2})")
    (std::string, DailyAndLuckySpin_AB, "dailyAndLuckSpin_AB", "A")
    (int, FriendsCounForFb, "fbcount", 0, {.perServer = true})
    (int, FB_Login_Gem, "fbgem", 30)
    (std::string, Recieved_FB_Gem, "R_FB_Gem", "0", {.perServer = true, .lifetime = Until::SignOut})
    (std::string, GameLaunchRewardClaimDate, "GLRDate")
    (std::string, TimelinePopupRewardDate, "TRPDate")
    (std::string, SevenDayRewardData, "sevenDayRewardData")
    (std::vector<bool>, RewardDayClaim, "rewardDayClaim")
    (std::string, SevenDayRewardClaimDate, "seven_day_reward_claim_date")
    (bool, IsAll7RewardCollected, "isAll7RewardCollected", false)
    (bool, Is7DayRewardCompleted, "is7DaysRewardCompleted", false)
    (std::string, SavedLockedDealsData, "locked_deals_data", "", {.perServer = true})
    (std::string, SavedPiggyBankData, "pgy_bnk_data", "", {.perServer = true})
    (std::string, BumperSpinPrize, "bsPrize")

    (int, IsDailyNotifyMe, "dailynotify", 0)
    (int, IsLuckyNotifyMe, "luckynotify", 0)
    (int, IsRewardNotifyMe, "rewardnotify", 0)
    (int, IsSuperShotNotifyMe, "IsSuperShotNotifyMe", 0)
    (int, IsSevenDayRewardNotify, "isSevenDayNotify", 0)
    (int, IsSevenDayRewardMissNotify, "IsSevenDayRewardMissNotify", 0)
    (int, Is7DaysRewardNotify, "is7DaysRewardNotify", 0)
    (int, IsLeaugeOverNotifyMe1, "leagueovernotify1", 0)
    (int, IsLeaugeEndNotifyMe1, "leagueendnotify1", 0)
    (std::string, LastLeagueEndTime, "LstLeagueNotfyTm")
    (std::string, LocalNotificationConfig, "localNotif", R"({"g":0,"b":0,"db":0,"lo":0,"le":0,"rt":0,"ls":0})")
)
// clang-format on
