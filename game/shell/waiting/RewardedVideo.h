#pragma once

#include "shared/services/Ads.h"

class Loading;

/// A place in the game where the player can watch a video advert for a reward. It shows the best-paid advert
/// if that is loaded, and otherwise an advert of its own.
struct RewardedVideo {
    RewardedAd ownAd;
    /// The name of this place in the developers' statistics.
    const char* placement;
    /// The request for the place's own advert is sent this many seconds after the request for the best-paid
    /// advert.
    double ownAdDelay = 0.2;
    /// True if this place must not use the best-paid advert.
    bool usesOnlyOwnAd = false;
    /// The translation key of the toast that is shown if no video is available.
    const char* unavailableTerm = "NO_ADS_AVAILABLE";

    /// Returns whether a video is loaded and can be shown immediately.
    bool isReady() const;
    /// Requests the best-paid advert and the place's own advert in advance, without waiting for them.
    void preload(Object* asker) const;
    /// Requests the best-paid advert and the place's own advert. `onLoaded` receives true when the first one
    /// is loaded. It receives false if both have failed or 10 seconds have passed. This failure is logged.
    void load(Object* asker, std::function<void(bool isThere)> onLoaded) const;
    /// Loads a video while `spinner` is visible, and then runs `onReady`. If no video is available, shows a
    /// toast instead. The caller can cancel this by hiding `spinner`.
    void fetch(Loading& spinner, std::function<void()> onReady) const;
    /// Shows the best-paid advert. If it isn't loaded, shows the place's own advert, and requests the
    /// best-paid advert for the next time. `done` receives whether the player has earned the reward. To pay a
    /// reward, use `playForReward` instead.
    void show(Reply<bool> done) const;
    /// Logs a step of the rewarded video, such as `Constants::REWARDED_OPT_IN` when the player chooses to
    /// watch it.
    void log(const char* step) const;

private:
    bool hasBestPaid() const;
    void request(Object* asker, Reply<bool> onBestPaidAd, Reply<bool> onOwnAd) const;
};

/// Shows a video for a reward. If the player has earned the reward, `onEarned` must store or claim it.
/// `onEnded` always runs afterwards, and can update the screens.
///
/// Both functions may refer to screens only with a `Ref`, because the scene may change during the video.
void playForReward(const RewardedVideo& video, std::function<void()> onEarned,
                   std::function<void(bool isEarned)> onEnded = {});

/// Loads and shows a video for a reward after the press of a button. `spinner` is visible while the video is
/// loading. Each step is logged for the developers' statistics.
///
/// `claimFunction` is the server function that pays the reward. While an earlier claim to it is unanswered,
/// only a toast is shown. The server limits the number of rewards, so the player might watch another video in
/// vain.
void watchForReward(const RewardedVideo& video, Loading& spinner, std::string_view claimFunction,
                    std::function<void()> onEarned);
