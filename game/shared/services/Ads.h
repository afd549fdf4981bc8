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
    // The reward timeline and its popup have two adverts each, so that one can load while the other is
    // playing.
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

/// Loads and shows adverts. While an advert covers the screen, the game is paused: `App::time` stands still.
class Ads {
public:
    virtual ~Ads() = default;

    /// Prepares the adverts when the app starts. Calls `done` immediately if there is nothing to prepare.
    virtual void LoadAds(Reply<> done) { done(); }

    /// Loads a video in advance. `done` receives whether the video is available.
    virtual void load(RewardedAd ad, Reply<bool> done = {}) = 0;
    virtual bool isLoaded(RewardedAd ad) const = 0;
    /// Shows a video. `done` receives true if the player has earned the reward. It receives false immediately
    /// if no video is loaded.
    virtual void show(RewardedAd ad, Reply<bool> done) = 0;

    virtual void request(InterstitialAd ad) = 0;
    /// Returns whether an advert can be shown now: it is loaded, adverts aren't switched off, and enough time
    /// has passed since the last advert.
    virtual bool canShow(InterstitialAd ad) const = 0;
    /// Shows an advert. Calls `done` when the player has returned to the game, or immediately if no advert
    /// can be shown.
    virtual void show(InterstitialAd ad, Reply<> done = {}) = 0;

    virtual void showPanel(AdPanel, bool /*on*/) {}

    /// Returns whether the app can ever show videos for rewards, even if none is loaded now.
    virtual bool hasVideos() const { return true; }
};

/// Returns whether the app can show videos for rewards. If false, screens must not offer anything that
/// requires a video.
inline bool hasRewardedVideos() {
    auto* ads = find<Ads>();
    return ads && ads->hasVideos();
}
