#pragma once

#include "platform/App.h"
#include "shell/waiting/RewardedVideo.h"

// The player's stock of power aims for offline matches. The server manages the power aims for online matches.

struct WonPowerAims {
    /// 1 if the player has just won a power aim. Reset to 0 when the match celebrates it with an animation.
    int Total_PowerAim = 0;
};
inline WonPowerAims& wonPowerAims() { return app().singleton<WonPowerAims>(); }

int MyTotal_PowerUp();
void spendPowerAim();

/// A place in the app where the player can watch a video to get a power aim. `analyticsName` is the name of
/// the kind of match in the developers' analytics.
struct PowerAimPlacement {
    RewardedVideo video;
    const char* analyticsName;
};
/// Shows the video of this place. If the player watches it to the end, they get a power aim.
void playForPowerAim(const PowerAimPlacement& placement, std::function<void(bool isEarned)> onEnd = {});
