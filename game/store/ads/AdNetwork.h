#pragma once

#include "platform/Reply.h"
#include "platform/Signal.h"

#include <memory>
#include <string>

enum class AdKind { Video, RewardedInterstitial, Interstitial, AppOpen, Banner, Rectangle };

/// Chosen by the player, and so neither paced nor taken away by a time without adverts.
inline bool isRewarded(AdKind kind) { return kind == AdKind::Video || kind == AdKind::RewardedInterstitial; }

/// What an advert has earned its publisher.
struct AdRevenue {
    std::string unit;
    int64_t micros = 0; ///< millionths of the currency
    std::string currency, precision;
    std::string network = ""; ///< who paid; empty where that isn't told
};

/// One that has been loaded. Its end lets go of it.
class Advert {
public:
    virtual ~Advert() = default;
    /// A full-screen one covers the game, whose time stands still meanwhile. It always answers, at the latest
    /// when the player is back, also when it could not be shown: whether its reward was earned.
    virtual void show(Reply<bool> done) = 0;
    /// For those that take up a part of the screen; they lie on what `AdPanels.h` has.
    virtual void hide() {}
};

/// The machine's adverts: what a phone build replaces. It starts itself with the first one that is asked for,
/// and speaks on the game's own thread. When to ask, and what follows, `AdsManager` knows.
class AdNetwork {
public:
    virtual ~AdNetwork() = default;
    /// Loads one of the publisher's units. Answers nothing where there is none to be had.
    virtual void load(AdKind kind, const std::string& unit, Reply<std::shared_ptr<Advert>> done) = 0;
    Event<const AdRevenue&> onPaid;
};
