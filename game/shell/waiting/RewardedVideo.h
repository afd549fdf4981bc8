#pragma once

#include "shared/services/Ads.h"

class Loading;

/// A place in the game that offers a reward for watching a video advert. Each place has its own advert. In
/// addition, all places share the advert that pays best, and prefer it.
struct RewardedVideo {
    RewardedAd own;
    /// The name of this place in the developers' statistics.
    const char* placement;
    /// The request for the place's own advert is sent this many seconds after the request for the best-paid
    /// advert.
    double headStart = 0.2;
    /// True if this place must not use the best-paid advert.
    bool isOwnOnly = false;
    /// The translation key of the toast that is shown if no video is available.
    const char* noneTerm = "NO_ADS_AVAILABLE";

    /// Returns whether a video is loaded and can be shown immediately.
    bool isReady() const;
    /// Requests the best-paid advert and the place's own advert in advance, without waiting for them.
    void preload(Object* asker) const;
    /// Requests the best-paid advert and the place's own advert. `then` receives true when the first one is
    /// loaded. It receives false if both have failed or 10 seconds have passed. This failure is logged.
    void load(Object* asker, std::function<void(bool isThere)> then) const;
    /// Loads a video after the press of a button, and runs `ready` when a video is available. Until then
    /// `spinner` is visible, and further presses do nothing. If no video is available, a toast tells the
    /// player. If `spinner` was hidden meanwhile, the player has left the screen. Then `ready` doesn't run,
    /// and no toast appears.
    void fetch(Loading& spinner, std::function<void()> ready) const;
    /// Shows the best-paid advert. If it isn't loaded, shows the place's own advert, and requests the
    /// best-paid advert for the next time. `done` receives whether the player has earned the reward. To pay a
    /// reward, use `playForReward` instead.
    void show(Reply<bool> done) const;
    /// Logs a step of the rewarded video, such as `Constants::REWARDED_OPT_IN` when the player chooses to
    /// watch it.
    void log(const char* step) const;

private:
    bool hasBestPaid() const;
    void request(Object* asker, Reply<bool> first, Reply<bool> second) const;
};

/// Shows a video for a reward. The reward is paid even if the scene changes meanwhile.
///
/// If the player has watched the whole video, `earned` runs first. It must store or claim the reward, which
/// is then written to disk immediately. After that, `ended` can update the screens. Both functions must refer
/// to screens only with a `Ref`, because a screen may be destroyed meanwhile. If the video can't be played, a
/// toast tells the player.
void playForReward(const RewardedVideo& video, std::function<void()> earned,
                   std::function<void(bool isEarned)> ended = {});

/// Loads and shows a video for a reward after the press of a button. `spinner` is visible while the video is
/// loading. Each step is logged for the developers' statistics.
void watchForReward(const RewardedVideo& video, Loading& spinner, std::function<void()> earned);
