/*
 * Combines a fixed table of adverts with a stored text configuration that can switch whole kinds
 * on or off and replace ad units. `AdConfig` reads that text once, in its constructor, so a later
 * change of the preference needs a new object. Each lookup tries the configured value first and
 * then a default, which belongs to the kind for switches and to the table row for ad units.
 */
#include "store/ads/AdTable.h"

#include "platform/Record.h"
#include "shared/prefs/PrefsRow.h"
#include "shared/prefs/ShopPrefs.h"

namespace {

using enum AdKind;

// clang-format off
constexpr AdRow table[] = {
    // Columns: name, kind, configuration key of the ad unit, default ad unit, `reloads`, `offersRemoval`
    {RewardedAd::HigheCpm, Video, "highecpm_reward", "", true},
    {RewardedAd::LevelGameOver, Video, "RewardId", "", true},
    {RewardedAd::PowerUpOnLevel, Video, "RewardPowerUp_OnLevel", "", true},
    {RewardedAd::PowerUpOnComputer, Video, "RewardPowerUp_OnComputer", "", true},
    {RewardedAd::PowerUpInterstitial, RewardedInterstitial, "InterstitialRewardIdPower"},
    {RewardedAd::RemoveAds, Video, "removeAdsReward", "test/removeAdsReward"},
    {RewardedAd::OfflineAssets, Video, "unlock_asset", "test/unlock_asset"},
    {RewardedAd::AssetPurchase, Video, "RewardAssetPurchaseId"},
    {RewardedAd::LuckySpin, Video, "RewardSpinId"},
    {RewardedAd::RewardTimeline, Video, "RewardIdTimeLine", "", true},
    {RewardedAd::RewardTimeline2, Video, "RewardIdTimeLine", "", true},
    {RewardedAd::TimelinePopup, Video, "popuptimelinereward", "", true},
    {RewardedAd::TimelinePopup2, Video, "popuptimelinereward", "", true},
    {RewardedAd::ChestTime, Video, "RewardReduceSlotTimeId"},
    {RewardedAd::GameLaunch, Video, "dailyvidreward"},
    {RewardedAd::LockedDeals, Video, "lockedDealRewardAdId", "test/lockedDealRewardAdId"},

    {InterstitialAd::Level, Interstitial, "InterstitialId", "", true, true},
    {InterstitialAd::LevelSuccess, Interstitial, "levelSuccessInterstitial", "test/levelSuccessInterstitial", true, true},
    {InterstitialAd::Home, Interstitial, "InterstitialHome2", "test/InterstitialHome2", true, true},
    {InterstitialAd::Exit, Interstitial, "InterstitialIdExit", "", true},
    {InterstitialAd::Local, Interstitial, "InterstitialIdLocal", "", true, true},
    {InterstitialAd::Computer, Interstitial, "InterstitialIdComputer", "", true, true},
    {InterstitialAd::LocalGameOver, Interstitial, "InterstitialIdLocalGO", "", true, true},
    {InterstitialAd::ComputerGameOver, Interstitial, "InterstitialIdComputerGO", "", true, true},

    {AdPanel::Banner, Banner, "BannerId"},
    {AdPanel::ExitScene, Rectangle, "RectangleId"},
    {AdPanel::ExitPopup, Rectangle, "RectangleIdExitPopup"},
    {AppOpenAd{}, AppOpen, "appOpenAd", "test/appOpenAd", true},
};
// clang-format on

/// The configuration key that enables a kind of advert. `isOnByDefault` applies if the configuration doesn't
/// have the key.
struct Switch {
    const char* key;
    bool isOnByDefault;
};

/// Returns which key of the adverts' configuration switches this kind on or off.
Switch switchOf(AdKind kind) {
    // Without configured values, rewarded and app-open adverts are on, while interstitials,
    // banners and rectangles are off.
    switch (kind) {
    case Video:
        return {"reward", /*isOnByDefault=*/true};
    case RewardedInterstitial:
        return {"rewardInterstitial", /*isOnByDefault=*/true};
    case Interstitial:
        return {"interstitial", /*isOnByDefault=*/false};
    case AppOpen:
        return {"showingAppOpenAd", /*isOnByDefault=*/true};
    case Banner:
        return {"banner", /*isOnByDefault=*/false};
    case Rectangle:
        return {"rectangle", /*isOnByDefault=*/false};
    }
    // Every `AdKind` returns above, so only a value outside the enumeration gets here.
    return {"", false};
}

using Values = TextMap<std::string>;
std::string_view builtInConfig() { return std::get<std::string_view>(Prefs::AdsStatus.row.defaultValue); }

} // namespace

// The table has static storage, so an `AdUnit` can keep a reference to its row for as long as the
// app runs.
std::span<const AdRow> adTable() { return table; }

// This compares texts, so a stored configuration that equals the default counts as built-in, too.
// `AdsManager` replaces its cached configuration only while `isBuiltIn` is true.
AdConfig::AdConfig() : isBuiltIn(Prefs::AdsStatus == builtInConfig()) {
    auto stored = readRecordText<Values>(Prefs::AdsStatus.get());
    if (!stored)
        logLine("the adverts' configuration can't be read, so the built-in one is used: " + stored.problem);
    // The built-in text has no further fallback, so it must stay readable. After this fallback
    // `isBuiltIn` can still be false, because it depends on the stored text and not on whether it
    // could be read.
    values = stored ? *stored : readRecordText<Values>(builtInConfig()).value();
}

bool AdConfig::isEnabled(AdKind kind) const {
    auto [key, isOnByDefault] = switchOf(kind);
    auto* value = values.find(key);
    // An empty value counts as missing. Any other text except exactly "1" or "true" means off:
    // "banner" set to "1" enables banners although their default is off, and "reward" set to
    // "TRUE" disables videos although their default is on.
    return value && !value->empty() ? *value == "1" || *value == "true" : isOnByDefault;
}

std::string AdConfig::unitOf(const AdRow& row) const {
    auto* unit = values.find(row.unitKey);
    // If the configuration has no "unlock_asset", for example, `OfflineAssets` gets
    // "test/unlock_asset".
    return unit && !unit->empty() ? *unit : row.defaultUnit;
}
