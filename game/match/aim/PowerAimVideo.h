#pragma once

#include "platform/Object.h"

/// The video for which a player gets a power aim during an offline match. This object outlives the match, so
/// that the player gets the power aim even if the match ends during the video.
class PowerAimVideo : public Object {
public:
    PowerAimVideo();

    /// True if a video is loaded and can be shown immediately.
    bool isReady() const;
    /// True while a video is being loaded.
    bool IsLoad() const { return isLoading; }
    /// Loads a video in the background, before the player needs it.
    void preload();
    /// Loads a video while the player waits. Shows a message if no video could be loaded within 10 seconds.
    void loadAds();
    /// Logs that the player now sees the offer of a video.
    void logOffer();
    void ShowVideoAds();

private:
    bool isLoading = false;
};
