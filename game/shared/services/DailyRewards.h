#pragma once

#include "platform/Reply.h"

/// Who keeps the rewards of the day.
class DailyRewards {
public:
    virtual ~DailyRewards() = default;
    /// Asks the server how the daily bonus stands; answers whether it has told.
    virtual void isDailyBonusAvailable(Reply<bool> fetched) = 0;
};
