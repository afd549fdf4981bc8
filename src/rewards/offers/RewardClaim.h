#pragma once

#include "backend/cloud/Snapshot.h"

#include <functional>

class Loading;
struct RewardedVideo;

/// For a button: shows a video, with `spinner` while it is looked for. `earned` runs once it has been seen to
/// its end, whatever scene is there by then.
void watchForReward(const RewardedVideo& video, Loading& spinner, std::function<void()> earned);

/// Has a function of the server pay what the player has earned, once, however long the way there is cut.
/// `then` hears the server's answer, whatever scene is there by then. The player waits for it a while, and is
/// told when it takes longer.
void claimReward(const std::string& function, Json&& arguments, std::function<void(const Snapshot&)> then);
