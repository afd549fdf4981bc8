#pragma once

#include "platform/App.h"
#include "shell/waiting/RewardedVideo.h"

// The power aims that a player has for matches at the device. Those of online matches are the server's.

struct WonPowerAims {
    /// Won for the next match, which takes them over.
    int Total_PowerAim = 0;
};
inline WonPowerAims& wonPowerAims() { return app().the<WonPowerAims>(); }

int MyTotal_PowerUp();
void spendPowerAim();

/// A place where a video pays for one, and what the makers' statistics call the kind of match.
struct PowerAimPlace {
    RewardedVideo video;
    const char* game;
};
/// Shows that video. Who has seen it to its end has one more: the match that runs, or the next one,
/// celebrates it.
void playForPowerAim(const PowerAimPlace& place, std::function<void(bool isEarned)> ended = {});
