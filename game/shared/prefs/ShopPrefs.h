#pragma once

#include "shared/prefs/PrefsDefaults.h"
#include "shared/prefs/PrefsRow.h"

// The shop, cosmetics and adverts.
// clang-format off
PREF_TABLE(Prefs, shopRows,
    (std::string, Shop, "shop", DefaultShop)
    (std::string, ShopGems, "ShopGems", DefaultShopGems)
    (std::string, ShopBooster, "ShopBooster_u1", DefaultShopBooster)
    (std::string, ShopVoice, "ShopVoice_u", DefaultShopVoice)
    (std::string, ShopSocialAddFriend, "ShopSocialAddFriend_u", DefaultShopFriends)
    (int, ShopConfigId, "shopConfigCoins", 218)
    (int, ShopConfigIdGems, "shopConfigGems", 219)
    (int, ShopConfigIdBooster, "ShopConfigIdBooster1", 267)
    (int, ShopConfigIdVoice, "ShopConfigIdVoice", 265)
    (int, ShopConfigIdSocialAddFriend, "socialAddBuddy_config", 266)
    (int, ShopType, "ShopType", 0) // panel that opens next, a ShopPanel; -1: any
    (std::string, BumperShop, "bshop", R"({"skuid":"","n":"3","p":"10"})")
    (std::string, BumperShot, "bshot", R"({"skuid":"","n":"2","p":"40"})")
    (std::string, BuyCoin, "buycoin")
    (std::string, ShopBundledSkus, "ShopBundledSkus1") // the store's ids of all products, with commas between
    (int, PurchaseState, "preferences_PurchaseState_u", 0)
    (float, CoinBalance, "CoinBalance", 0)

    // --- Sales, as the makers have set them

    (std::string, SaleRemoteConfigData, "SaleRemoteConfigData") // catalogues by the level they are for
    (int, OneTimeSaleShopConfigId, "OneTimeSaleShopConfigId", 0)
    (int, isPurchaser, "isPurchaser_ots", 0) // 1: the one-time offer is for this player

    // --- Cosmetics

    (bool, ActiveAssetStore, "active_asset", false)
    (bool, DirectAssetSaleActive, "active_das", false)
    (int, ThemeCardSelectedTheme, "ThemeCardSelectedTheme", -1)
    (std::string, NewlyAddedAssets, "NewlyAddedAssets") // ids unlocked but not seen yet, a JSON list
    (std::string, DirectAssetSaleLastSeenTime, "DirectAssetSaleLastSeenTime")

    // --- Adverts

    (std::string, AdsStatus, "ads_u8", DefaultAds)
    (int, AdsExpiry, "AdsExpiry", 45) // minutes
    (std::string, RemoveAdsTime, "isRemoveAds_u") // Unix milliseconds; earlier versions wrote a date and time in UTC
    (int, RemoveAdsHours, "rmAdHr_u", 4)
    (float, HOME_VIDEO2, "homevideo2", 0) // launch reward: 0 never, from 1 to below 2 always, else half the time
    (int, Ads_Freq_Home, "ads_Freq_Home", 2)
    (bool, IsReawrdsEnable, "hideReardAd", false)
    (bool, IsSmartAdEnable, "smart_ads", false)
)
// clang-format on

namespace Prefs {

bool IsCueOwned(std::string_view id);
void SetCueOwnStatus(std::string_view id, bool owned);
bool IsTableOwned(std::string_view id);
void SetTableOwnStatus(std::string_view id, bool owned);

} // namespace Prefs
