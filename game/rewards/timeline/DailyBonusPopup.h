#pragma once

#include "shell/popups/PopupAnimation.h"

/// Popup in which the player collects the daily bonus, a fixed number of coins.
class DailyBonusPopup : public PopupAnimation {
public:
    /// Calls `onCollected` when the player collects the coins.
    explicit DailyBonusPopup(Reply<> onCollected);

    Text title{*this, "title", "Daily_Bonus"}, btnText{*this, "btnText", "Collect"};
    Text DailyRewardCoins{*this, "DailyRewardCoins"};
    Button saveBtn{*this, "saveBtn"}, closeBtn{*this, "closeBtn"};
};
