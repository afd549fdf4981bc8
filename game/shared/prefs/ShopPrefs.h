#pragma once

#include "shared/prefs/Pref.h"

// Preferences for the shop, for cosmetic items and for adverts.
namespace Prefs {

extern const Pref<std::string> Shop;
extern const Pref<std::string> ShopGems;
extern const Pref<std::string> ShopBooster;
extern const Pref<std::string> ShopVoice;
extern const Pref<std::string> ShopSocialAddFriend;
extern const Pref<int> ShopConfigId;
extern const Pref<int> ShopConfigIdGems;
extern const Pref<int> ShopConfigIdBooster;
extern const Pref<int> ShopConfigIdVoice;
extern const Pref<int> ShopConfigIdSocialAddFriend;
extern const Pref<int> ShopType; // the `ShopPanel` that the shop opens with next time; -1 for any
extern const Pref<std::string> BumperShop;
extern const Pref<std::string> BumperShot;
extern const Pref<std::string> BuyCoin;
extern const Pref<std::string> ShopBundledSkus; // store ids of all products, separated by commas
extern const Pref<int> PurchaseState;
extern const Pref<float> CoinBalance;

// --- Sales, as configured by the developers

extern const Pref<std::string> SaleRemoteConfigData; // catalogue ids by player level
extern const Pref<int> OneTimeSaleShopConfigId;
extern const Pref<int> isPurchaser; // 1 if the one-time sale is offered to this player

// --- Cosmetic items

extern const Pref<bool> ActiveAssetStore;
extern const Pref<bool> DirectAssetSaleActive;
extern const Pref<int> ThemeCardSelectedTheme;
extern const Pref<std::string> NewlyAddedAssets; // JSON list of unlocked items that the player hasn't seen
extern const Pref<std::string> DirectAssetSaleLastSeenTime;

// --- Adverts

extern const Pref<std::string> AdsStatus;
extern const Pref<int> AdsExpiry; // minutes until a loaded advert expires
/// The time until which adverts are switched off, as date and time in UTC. Some versions of the app stored
/// Unix milliseconds instead.
extern const Pref<std::string> RemoveAdsTime;
extern const Pref<int> RemoveAdsHours;
/// How often the home screen shows the popup with rewards for watching videos. 0: never. 1: always. Other
/// values: half of the time.
extern const Pref<float> HOME_VIDEO2;
extern const Pref<int> Ads_Freq_Home;
extern const Pref<bool> IsReawrdsEnable;
extern const Pref<bool> IsSmartAdEnable;

extern const PrefTable shopRows;

bool IsCueOwned(std::string_view id);
void SetCueOwnStatus(std::string_view id, bool owned);
bool IsTableOwned(std::string_view id);
void SetTableOwnStatus(std::string_view id, bool owned);

} // namespace Prefs
