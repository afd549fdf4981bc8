#pragma once

#include "shared/services/Ads.h"

class Loading;

/// Offers a video advert for a reward at one place in the game. Each place has its own advert. All places
/// also share the best-paid advert, which is preferred.
struct RewardedVideo {
    RewardedAd own;
    /// The name of this place in the developers' statistics.
    const char* placement;
    /// Seconds between the request for the best-paid advert and the request for the place's own advert.
    double headStart = 0.2;
    /// True if this place must not use the best-paid advert.
    bool isOwnOnly = false;
    /// The translation key of the toast that is shown if no video is available.
    const char* noneTerm = "NO_ADS_AVAILABLE";

    /// Returns whether a video can be shown at once.
    bool isReady() const;
    /// Requests both adverts in advance, without waiting for them.
    void preload(Object* asker) const;
    /// Requests both adverts. `then` receives true when the first one is loaded. It receives false if both
    /// have failed or 10 seconds have passed, and the failure is logged.
    void load(Object* asker, std::function<void(bool isThere)> then) const;
    /// Loads a video after the press of a button. `ready` runs as soon as a video is available. Until then
    /// `spinner` is visible and further presses do nothing. If no video is available, a toast tells the
    /// player. If `spinner` was hidden meanwhile, the player has left the screen, and nothing happens.
    void fetch(Loading& spinner, std::function<void()> ready) const;
    /// Shows the video. `done` receives whether the reward was earned, however late that is. To pay a reward,
    /// use `playForReward` instead. After showing the place's own advert, requests the best-paid advert
    /// again.
    void show(Reply<bool> done) const;
    /// Logs a step of the rewarded video, such as `Constants::REWARDED_OPT_IN`.
    void log(const char* step) const;

private:
    bool hasBestPaid() const;
    void request(Object* asker, Reply<bool> first, Reply<bool> second) const;
};

/// Shows a video for a reward. The result is processed even if the scene has changed.
///
/// If the player has watched the whole video, `earned` runs first. It must store or claim the reward, which
/// is then written to disk at once. After that, `ended` can update the screens. Both functions may hold
/// screens only as a `Ref`. If the video can't be played, a toast tells the player.
void playForReward(const RewardedVideo& video, std::function<void()> earned,
                   std::function<void(bool isEarned)> ended = {});

/// Loads and shows a video for a reward after the press of a button. `spinner` is visible while the video is
/// loading. Each step is logged for the developers' statistics.
void watchForReward(const RewardedVideo& video, Loading& spinner, std::function<void()> earned);
