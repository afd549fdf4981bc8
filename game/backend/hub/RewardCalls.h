#pragma once

#include "platform/Reply.h"

#include <string>

// Rewards that the server pays for watching a video, or once a day. `StatsSync::set_Coin_Event` reports the
// new balances.

enum class ClaimResult {
    Credited = 1,
    AlreadyClaimed,
    Failed,
    /// The server hasn't answered yet. A message tells the player when the reward arrives.
    Pending,
};
struct VideoReward {
    std::string message;
    ClaimResult result = ClaimResult::Failed;
    bool isGems = false;
    int step = 0; ///< step of the reward timeline, from 1
};
/// Name of the server function that pays for a video of the reward timeline.
constexpr const char* TimelineVideo = "onRewardFuncTimeLine";
/// Claims the reward for a video of the reward timeline. `count` is the number of today's earlier videos.
void rewardVideoCompleted(Reply<VideoReward> done, int count);
void DailyBonus(Reply<ClaimResult> done);
