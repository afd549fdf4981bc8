#pragma once

#include "platform/TextMap.h"
#include "shared/services/Ads.h"
#include "store/ads/AdNetwork.h"

#include <span>
#include <variant>

/// Shown when the player comes back to the game.
struct AppOpenAd {
    bool operator==(const AppOpenAd&) const = default;
};

/// Every advert of the game by its name.
using AdName = std::variant<RewardedAd, InterstitialAd, AdPanel, AppOpenAd>;

/// What there is to know of one advert.
struct AdRow {
    AdName name;
    AdKind kind;
    /// Where the configuration has its unit's id. Two with one unit can be loaded at once.
    const char* unit;
    /// The unit where the configuration names none. Without either there is no such advert.
    const char* builtIn = "";
    /// The next one is loaded as soon as one has been seen.
    bool reloads = false;
    /// Once it is over, home may offer a time without adverts.
    bool bothers = false;
};

std::span<const AdRow> adTable();

/// The publisher's units, and which kinds of adverts are on.
class AdConfig {
public:
    AdConfig();
    bool isOn(AdKind kind) const;
    /// Empty where there is none.
    std::string unitOf(const AdRow& row) const;
    /// No server has said anything yet.
    const bool isBuiltIn;

private:
    TextMap<std::string> values;
};
