#pragma once

#include "platform/Reply.h"

/// Places in the game that offer a video advert for a reward.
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
    // The timeline and its popup have two adverts each, so that one can load while the other is playing.
    RewardTimeline,
    RewardTimeline2,
    TimelinePopup,
    TimelinePopup2,
    ChestTime,
    GameLaunch,
    LockedDeals,
};

/// Full-screen adverts that appear between two activities of the player.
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

/// Adverts that cover a part of a screen until the screen hides them.
enum class AdPanel { Banner, ExitScene, ExitPopup };

/// Loads and shows adverts. Game time is paused while an advert covers the screen.
class Ads {
public:
    virtual ~Ads() = default;

    /// Initializes the adverts when the game starts. Answers at once if there is nothing to initialize.
    virtual void LoadAds(Reply<> done) { done(); }

    /// Loads a video in advance. `done` receives whether the video is available.
    virtual void load(RewardedAd ad, Reply<bool> done = {}) = 0;
    virtual bool isLoaded(RewardedAd ad) const = 0;
    /// Shows a video. `done` receives whether the player has earned the reward; false at once if no video is
    /// loaded.
    virtual void show(RewardedAd ad, Reply<bool> done) = 0;

    virtual void request(InterstitialAd ad) = 0;
    /// Returns whether the advert is loaded, adverts aren't switched off, and enough time has passed since
    /// the last advert.
    virtual bool canShow(InterstitialAd ad) const = 0;
    /// Shows an advert. Answers when the player has returned to the game, or at once if no advert can be
    /// shown.
    virtual void show(InterstitialAd ad, Reply<> done = {}) = 0;

    virtual void showPanel(AdPanel, bool /*on*/) {}

    /// Returns whether the game offers videos for rewards at all, even if none is loaded now.
    virtual bool hasVideos() const { return true; }
};

/// Returns whether the game offers videos for rewards. If not, nothing that requires a video may be offered.
inline bool hasRewardedVideos() {
    auto* ads = find<Ads>();
    return ads && ads->hasVideos();
}
