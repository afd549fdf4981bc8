#pragma once

#include "platform/Object.h"

/// The video that brings a player a power aim during a match at the device. It outlives the match: who has
/// watched it gets the power aim.
class PowerAimVideo : public Object {
public:
    PowerAimVideo();

    /// One can be shown at once.
    bool isReady() const;
    /// One is on its way.
    bool IsLoad() const { return isLoading; }
    /// Asks for one ahead of time; nobody waits.
    void preload();
    /// The player waits for one. It gives up after two failures or 10 s, and says so.
    void loadAds();
    /// The player sees from now on that there is one.
    void offer();
    void ShowVideoAds();

private:
    bool isLoading = false;
};
