#pragma once

#include "platform/Reply.h"

/// Manages the daily rewards.
class DailyRewards {
public:
    virtual ~DailyRewards() = default;
    /// Asks the server whether the daily bonus is available now. `fetched` receives whether the server has
    /// answered.
    virtual void isDailyBonusAvailable(Reply<bool> fetched) = 0;
};
