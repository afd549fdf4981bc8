/*
 * Defines the stored preferences of the shop, cosmetic items and adverts as table rows, each with
 * a type, a variable, a storage key and, in many rows, a default. Ownership of cues and tables has
 * no row, because its key depends on the item's id. The functions at the end build that key at run
 * time and go straight to the app's preference store through two shared helpers.
 */
#include "shared/prefs/ShopPrefs.h"

#include "platform/App.h"
#include "platform/PreferenceStore.h"
#include "shared/prefs/PrefsDefaults.h"
#include "shared/prefs/PrefsRow.h"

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
    (int, ShopType, "ShopType", 0)
    (std::string, BumperShop, "bshop", R"({"skuid":"","n":"3","p":"10"})")
    (std::string, BumperShot, "bshot", R"({"skuid":"","n":"2","p":"40"})")
    (std::string, BuyCoin, "buycoin")
    (std::string, ShopBundledSkus, "ShopBundledSkus1")
    (int, PurchaseState, "preferences_PurchaseState_u", 0)
    (float, CoinBalance, "CoinBalance", 0)

    (std::string, SaleRemoteConfigData, "SaleRemoteConfigData")
    (int, OneTimeSaleShopConfigId, "OneTimeSaleShopConfigId", 0)
    (int, isPurchaser, "isPurchaser_ots", 0)

    (bool, ActiveAssetStore, "active_asset", false)
    (bool, DirectAssetSaleActive, "active_das", false)
    (int, ThemeCardSelectedTheme, "ThemeCardSelectedTheme", -1)
    (std::string, NewlyAddedAssets, "NewlyAddedAssets")
    (std::string, DirectAssetSaleLastSeenTime, "DirectAssetSaleLastSeenTime")

    (std::string, AdsStatus, "ads_u8", DefaultAds)
    (int, AdsExpiry, "AdsExpiry", 45)
    (std::string, RemoveAdsTime, "isRemoveAds_u")
    (int, RemoveAdsHours, "rmAdHr_u", 4)
    (float, HOME_VIDEO2, "homevideo2", 0)
    (int, Ads_Freq_Home, "ads_Freq_Home", 2)
    (bool, IsReawrdsEnable, "hideReardAd", false)
    (bool, IsSmartAdEnable, "smart_ads", false)
)
// clang-format on

namespace {

// The key is `kind` directly followed by `id`, with no separator: "CueOwnStatus" and "7" give
// "CueOwnStatus7". Only a stored 1 counts as owned; any other number reads as not owned.
bool owned(std::string_view kind, std::string_view id) {
    return app().preferences().getInt(std::string(kind).append(id)) == 1;
}
void setOwned(std::string_view kind, std::string_view id, bool owned) {
    // The flag is stored as 1 or 0, which matches the comparison with 1 in `owned`. Taking an item
    // away writes 0 and keeps the key.
    app().preferences().setInt(std::string(kind).append(id), owned);
}

} // namespace

namespace Prefs {

// The prefix is part of the stored key, so it must be the same here and in the setter. Changing it
// would lose sight of ownership already saved on devices.
bool IsCueOwned(std::string_view id) { return owned("CueOwnStatus", id); }
void SetCueOwnStatus(std::string_view id, bool owned) { setOwned("CueOwnStatus", id, owned); }
// A prefix of its own keeps a table apart from a cue with the same id.
bool IsTableOwned(std::string_view id) { return owned("TableOwnStatus", id); }
void SetTableOwnStatus(std::string_view id, bool owned) { setOwned("TableOwnStatus", id, owned); }

} // namespace Prefs
