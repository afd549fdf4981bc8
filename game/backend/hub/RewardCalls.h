#pragma once

#include "platform/Reply.h"

#include <string>

// What the server pays for a video or for a day. The balances follow by `StatsSync::set_Coin_Event`.

enum class Claim {
    Credited = 1,
    AlreadyClaimed,
    Failed,
    Follows, ///< the answer takes long; the player has been told so, and will be told when it has come
};
struct VideoReward {
    std::string message;
    Claim result = Claim::Failed;
    bool isGems = false;
    int step = 0; ///< of the timeline, from 1
};
/// For a video of the timeline, after `count` that have been credited today. Answers however late.
constexpr const char* TimelineVideo = "onRewardFuncTimeLine";
void rewardVideoCompleted(Reply<VideoReward> done, int count);
void DailyBonus(Reply<Claim> done);
