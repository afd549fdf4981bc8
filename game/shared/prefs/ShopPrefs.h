#pragma once

#include "shared/prefs/Pref.h"

// The shop, cosmetics and adverts.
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
extern const Pref<int> ShopType; // panel that opens next, a ShopPanel; -1: any
extern const Pref<std::string> BumperShop;
extern const Pref<std::string> BumperShot;
extern const Pref<std::string> BuyCoin;
extern const Pref<std::string> ShopBundledSkus; // the store's ids of all products, with commas between
extern const Pref<int> PurchaseState;
extern const Pref<float> CoinBalance;

// --- Sales, as the makers have set them

extern const Pref<std::string> SaleRemoteConfigData; // catalogues by the level they are for
extern const Pref<int> OneTimeSaleShopConfigId;
extern const Pref<int> isPurchaser; // 1: the one-time offer is for this player

// --- Cosmetics

extern const Pref<bool> ActiveAssetStore;
extern const Pref<bool> DirectAssetSaleActive;
extern const Pref<int> ThemeCardSelectedTheme;
extern const Pref<std::string> NewlyAddedAssets; // ids unlocked but not seen yet, a JSON list
extern const Pref<std::string> DirectAssetSaleLastSeenTime;

// --- Adverts

extern const Pref<std::string> AdsStatus;
extern const Pref<int> AdsExpiry; // minutes
/// Date and time in UTC; some versions wrote Unix milliseconds
extern const Pref<std::string> RemoveAdsTime;
extern const Pref<int> RemoveAdsHours;
/// How often the series of videos greets: 0 never, 1 to below 2 always, else half the time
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
