#pragma once

#include "shared/prefs/Pref.h"

// Rewards, and the reminders of them.
namespace Prefs {

extern const Pref<std::string> RewardConfig; // "amount~currency~status~picture" of each step
extern const Pref<std::string> LastDateAds;  // "server day,videos watched that day"
extern const Pref<int> Daily_Reward_Limit;
extern const Pref<std::string> Daily_Bonus; // when the next one is due, Unix milliseconds
extern const Pref<std::string> RewardBonus;
extern const Pref<int> Daily_Bonus_Coin;
extern const Pref<int> Reward_Ads_Coin;
extern const Pref<int> VideoWatch; // for lucky spins, today
extern const Pref<int> SpinType;
extern const Pref<std::string> DailyBonusInfo; // results in their order, bonuses and segments of the wheels
extern const Pref<std::string> DailyAndLuckySpin_AB;
extern const Pref<int> FriendsCounForFb;
extern const Pref<int> FB_Login_Gem;
extern const Pref<std::string> Recieved_FB_Gem;           // "0" until the gems of the first login are granted
extern const Pref<std::string> GameLaunchRewardClaimDate; // server days
extern const Pref<std::string> TimelinePopupRewardDate;
extern const Pref<std::string> SevenDayRewardData;
extern const Pref<std::vector<bool>> RewardDayClaim; // one flag for each of the seven days
extern const Pref<std::string> SevenDayRewardClaimDate;
extern const Pref<bool> IsAll7RewardCollected;
extern const Pref<bool> Is7DayRewardCompleted;
extern const Pref<std::string> SavedLockedDealsData; // LockedDealsData
extern const Pref<std::string> SavedPiggyBankData;   // PiggyBankResponseData
extern const Pref<std::string> BumperSpinPrize;

// --- Reminders: the id of the scheduled notification, 0 when there is none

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
