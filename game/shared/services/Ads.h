#pragma once

#include "platform/Reply.h"

/// Videos that a player watches for a reward.
enum class RewardedAd {
    HigheCpm,
    LevelGameOver,
    PowerUpOnLevel,
    PowerUpOnComputer,
    PowerUpInterstitial,
    RemoveAds,
    OfflineAssets,
    AssetPurchase,
    LuckySpin,
    // These two have two each, so that one is ready while the other one runs.
    RewardTimeline,
    RewardTimeline2,
    TimelinePopup,
    TimelinePopup2,
    ChestTime,
    GameLaunch,
    LockedDeals,
};

/// Adverts between two things the player does.
enum class InterstitialAd {
    Computer,
    Local,
    ComputerGameOver,
    LocalGameOver,
    ComputerReplay,
    LocalReplay,
    LevelSuccess,
    Home,
    Level,
    Exit
};

/// Adverts that take up a part of a screen, for as long as it wants them.
enum class AdPanel { Banner, ExitScene, ExitPopup };

/// The game's adverts. Game time stands still while one covers the screen.
class Ads {
public:
    virtual ~Ads() = default;

    /// Starts the adverts, at the start of the game. Answers at once where there is nothing to start.
    virtual void LoadAds(Reply<> done) { done(); }

    /// Loads a video ahead of time; answers whether it is there.
    virtual void load(RewardedAd ad, Reply<bool> done = {}) = 0;
    virtual bool isLoaded(RewardedAd ad) const = 0;
    /// Answers whether the reward was earned; false at once when nothing is loaded.
    virtual void show(RewardedAd ad, Reply<bool> done) = 0;

    virtual void request(InterstitialAd ad) = 0;
    /// Loaded, wanted, and long enough after the last one.
    virtual bool canShow(InterstitialAd ad) const = 0;
    /// Answers when the player is back in the game; at once when nothing is shown.
    virtual void show(InterstitialAd ad, Reply<> done = {}) = 0;

    virtual void showPanel(AdPanel, bool /*on*/) {}

    /// Whether there are videos for a reward at all, now or later.
    virtual bool hasVideos() const { return true; }
};

/// Without them nothing is offered that needs one.
inline bool hasRewardedVideos() {
    auto* ads = find<Ads>();
    return ads && ads->hasVideos();
}
