#pragma once

#include "platform/Object.h"
#include "shared/services/Clips.h"

/// Coins or gems burst out of a reward, as a CoinFlight shows it. `owner` ends it.
inline void hearCoinsAppear(Object& owner) {
    for (int coin = 0; coin < 4; ++coin)
        owner.later("CoinAppear", 0.08 * coin, [] { playClip(Clip::CoinAppear); });
}

/// The same, and they fly to their counter.
inline void hearCoinFlight(Object& owner) {
    hearCoinsAppear(owner);
    owner.later("CoinFlip", 0.4, [] { playClip(Clip::CoinFlip); });
}
