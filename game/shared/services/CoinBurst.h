#pragma once

#include "platform/Object.h"
#include "shared/services/Clips.h"

/// Plays the sounds of coins or gems that burst out of a reward, in time with the QML animation `CoinFlight`.
/// The sounds stop if `owner` is destroyed.
inline void playCoinsAppear(Object& owner) {
    for (int coin = 0; coin < 4; ++coin)
        owner.later("CoinAppear", 0.08 * coin, [] { playClip(Clip::CoinAppear); });
}

/// Plays the sounds of coins or gems that burst out of a reward and then fly to the display of the player's
/// balance.
inline void playCoinFlight(Object& owner) {
    playCoinsAppear(owner);
    owner.later("CoinFlip", 0.4, [] { playClip(Clip::CoinFlip); });
}
