#pragma once

#include "shared/services/Ads.h"

class Loading;

/// A place where a video pays for something. It has a video of its own; the best paid one serves all places,
/// and goes first.
struct RewardedVideo {
    RewardedAd own;
    /// What the makers' statistics call the place.
    const char* placement;
    /// Seconds by which the best paid one is asked for before the own one.
    double headStart = 0.2;
    /// The best paid one isn't for this place.
    bool isOwnOnly = false;
    /// The toast for who has asked for one in vain.
    const char* noneTerm = "NO_ADS_AVAILABLE";

    /// One can be shown at once.
    bool isReady() const;
    /// Asks for both ahead of time; nobody waits.
    void preload(Object* asker) const;
    /// Asks for both. `then` hears of the first that has come or, after two failures or 10 s, that none will;
    /// that is logged.
    void load(Object* asker, std::function<void(bool isThere)> then) const;
    /// For a button: `ready` runs at once if there is one, else when it has come. Meanwhile `spinner` shows
    /// and further presses do nothing. If none comes, a toast says so. A spinner that is hidden by then
    /// belongs to something that the player has left: he hears no more of it.
    void fetch(Loading& spinner, std::function<void()> ready) const;
    /// Answers whether the reward was earned, however late. Who pays one takes `playForReward`. After its own
    /// one a place asks for the best paid one anew.
    void show(Reply<bool> done) const;
    /// A step of the way through it: `Constants::REWARDED_OPT_IN`...
    void log(const char* step) const;

private:
    bool hasBestPaid() const;
    void request(Object* asker, Reply<bool> first, Reply<bool> second) const;
};

/// Shows a video that pays, whatever scene is there by its end. `earned` books the reward, or has it claimed,
/// once the video has been seen to its end: that is on the disk before anything else is done. Then `ended`
/// says on the screens how it went. What the two hold of a screen is a `Ref`. Of one that doesn't open, a
/// toast tells the player.
void playForReward(const RewardedVideo& video, std::function<void()> earned,
                   std::function<void(bool isEarned)> ended = {});

/// The same for a button, from its press: `spinner` shows while a video is looked for, and the makers'
/// statistics hear of each step.
void watchForReward(const RewardedVideo& video, Loading& spinner, std::function<void()> earned);
