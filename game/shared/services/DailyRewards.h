#pragma once

#include "platform/Reply.h"

/// Manages the daily rewards.
class DailyRewards {
public:
    virtual ~DailyRewards() = default;
    /// Loads the current state of the daily bonus into `DailySpinManager`. `fetched` receives whether this
    /// succeeded.
    virtual void isDailyBonusAvailable(Reply<bool> fetched) = 0;
};
