#pragma once

#include "platform/Reply.h"

/// Manages the daily rewards.
class DailyRewards {
public:
    virtual ~DailyRewards() = default;
    /// Requests the current state of the daily bonus from the server. `fetched` receives whether the request
    /// succeeded.
    virtual void isDailyBonusAvailable(Reply<bool> fetched) = 0;
};
