#pragma once

#include "platform/TextMap.h"
#include "shared/services/Ads.h"
#include "store/ads/AdNetwork.h"

#include <span>
#include <variant>

/// Identifies the advert that is shown when the player returns to the app.
struct AppOpenAd {
    bool operator==(const AppOpenAd&) const = default;
};

/// Identifies one of the app's adverts.
using AdName = std::variant<RewardedAd, InterstitialAd, AdPanel, AppOpenAd>;

/// The fixed settings of one advert.
struct AdRow {
    AdName name;
    AdKind kind;
    /// Configuration key of the ad unit's id. Several adverts can use the same ad unit.
    const char* unitKey;
    /// The ad unit's id if the configuration has none. If this default is empty, too, the advert is never
    /// shown.
    const char* defaultUnit = "";
    /// True if the next advert is loaded as soon as one has been shown.
    bool reloads = false;
    /// True if the home screen may offer an ad-free period after this advert.
    bool offersRemoval = false;
};

std::span<const AdRow> adTable();

/// The publisher's ad units, and which kinds of adverts are enabled.
class AdConfig {
public:
    AdConfig();
    bool isEnabled(AdKind kind) const;
    /// Returns the id of the advert's ad unit. Empty if there is none.
    std::string unitOf(const AdRow& row) const;
    /// True if no server has sent a configuration yet.
    const bool isBuiltIn;

private:
    TextMap<std::string> values;
};
