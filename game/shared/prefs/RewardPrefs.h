#pragma once

#include "shared/prefs/Pref.h"

// Preferences for rewards, and for notifications that remind the player of them.
namespace Prefs {

extern const Pref<std::string> RewardConfig; // "amount~currency~status~picture" for each reward step
extern const Pref<std::string> LastDateAds;  // "server day,number of videos watched on that day"
extern const Pref<int> Daily_Reward_Limit;
extern const Pref<std::string> Daily_Bonus; // time of the next daily bonus in Unix milliseconds
extern const Pref<std::string> RewardBonus;
extern const Pref<int> Daily_Bonus_Coin;
extern const Pref<int> Reward_Ads_Coin;
extern const Pref<int> VideoWatch; // videos watched today for lucky spins
extern const Pref<int> SpinType;
extern const Pref<std::string> DailyBonusInfo; // results in order, bonuses, and segments of the reward wheels
extern const Pref<std::string> DailyAndLuckySpin_AB;
extern const Pref<int> FriendsCounForFb;
extern const Pref<int> FB_Login_Gem;
extern const Pref<std::string> Recieved_FB_Gem;           // "0" until the sign-in gems are granted
extern const Pref<std::string> GameLaunchRewardClaimDate; // this date and the next one are server days
extern const Pref<std::string> TimelinePopupRewardDate;
extern const Pref<std::string> SevenDayRewardData;
extern const Pref<std::vector<bool>> RewardDayClaim; // one flag for each of the seven days
extern const Pref<std::string> SevenDayRewardClaimDate;
extern const Pref<bool> IsAll7RewardCollected;
extern const Pref<bool> Is7DayRewardCompleted;
extern const Pref<std::string> SavedLockedDealsData; // `LockedDealsData` record
extern const Pref<std::string> SavedPiggyBankData;   // `PiggyBankResponseData` record
extern const Pref<std::string> BumperSpinPrize;

// --- Reminders: each value is the id of the scheduled notification, or 0 if none is scheduled

extern const Pref<int> IsDailyNotifyMe;
extern const Pref<int> IsLuckyNotifyMe;
extern const Pref<int> IsRewardNotifyMe;
extern const Pref<int> IsSuperShotNotifyMe;
extern const Pref<int> IsSevenDayRewardNotify;
extern const Pref<int> IsSevenDayRewardMissNotify;
extern const Pref<int> Is7DaysRewardNotify;
extern const Pref<int> IsLeaugeOverNotifyMe1;
extern const Pref<int> IsLeaugeEndNotifyMe1;
extern const Pref<std::string> LastLeagueEndTime; // date and time
extern const Pref<std::string> LocalNotificationConfig;

extern const PrefTable rewardRows;

} // namespace Prefs
