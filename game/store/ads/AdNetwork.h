#pragma once

#include "platform/Reply.h"
#include "platform/Signal.h"

#include <memory>
#include <string>

enum class AdKind { Video, RewardedInterstitial, Interstitial, AppOpen, Banner, Rectangle };

/// True for adverts that the player chooses to watch for a reward. They need no pause after the last advert,
/// and stay available in an ad-free period.
inline bool isRewarded(AdKind kind) { return kind == AdKind::Video || kind == AdKind::RewardedInterstitial; }

/// The revenue of one advert.
struct AdRevenue {
    std::string unit;
    int64_t micros = 0; ///< millionths of the currency
    std::string currency, precision;
    std::string network = ""; ///< the network that pays; empty if unknown
};

/// A loaded advert. Destroying the object releases the advert.
class Advert {
public:
    virtual ~Advert() = default;
    /// Shows the advert. A full-screen advert covers the app, and pauses a running match.
    ///
    /// A full-screen advert must call `done` by the time the player returns to the app. `done` receives
    /// whether the player has earned the reward.
    virtual void show(Reply<bool> done) = 0;
    /// Hides an advert that covers only a part of the screen. `AdPanels.h` has the areas for such adverts.
    virtual void hide() {}
};

/// The device's ad network. Each phone build has its own implementation.
///
/// The network starts itself with the first call of `load`. It must answer on the app's own thread.
/// `AdsManager` decides when to load and show adverts.
class AdNetwork {
public:
    virtual ~AdNetwork() = default;
    /// Loads an advert for one of the publisher's ad units. Answers with null if no advert is available.
    virtual void load(AdKind kind, const std::string& unit, Reply<std::shared_ptr<Advert>> done) = 0;
    Event<const AdRevenue&> onPaid;
};
