#pragma once

#include "shell/popups/PopupAnimation.h"

/// A fixed amount of coins for each day.
class DailyBonusPopup : public PopupAnimation {
public:
    /// Answers where the player takes them.
    explicit DailyBonusPopup(Reply<> taken);

    Text title{*this, "title", "Daily_Bonus"}, btnText{*this, "btnText", "Collect"};
    Text DailyRewardCoins{*this, "DailyRewardCoins"};
    Button saveBtn{*this, "saveBtn"}, closeBtn{*this, "closeBtn"};
};
