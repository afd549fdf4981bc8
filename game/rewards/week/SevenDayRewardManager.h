#pragma once

#include "rewards/week/DayReward.h"
#include "shell/popups/PopupAnimation.h"
#include "shell/queue/HomePopupData.h"

/// Popup with the seven days of the welcome week, in which the player opens today's gift. The player owns the
/// gift already, so closing the popup early loses nothing.
class SevenDayRewardManager : public PopupAnimation {
public:
    SevenDayRewardManager();

    Text title{*this, "title", "Rookie Rewards!"};
    List<DayReward> dayRewards{*this, "dayRewards"};
    /// Says what the player gets if they return.
    Text comeBack{*this, "comeBack"};
    /// Schedules a reminder for the next gift.
    Button notify{*this, "notify"};
    Text claimBtnText{*this, "claimBtnText", "week_open"};
    Button claimButton{*this, "claimButton"};
    Button closeBtn{*this, "closeBtn"};

    /// Steps of the animation for an opened gift: the gift is unwrapped, then shown large. A tap skips the
    /// current step, and the popup closes itself at the end.
    enum class Feast { None, Unwrapping, Seen };
    Prop<Feast> feast{*this, "feast"};
    Text youHaveText{*this, "youHaveText", "week_yours"};
    Button goOn{*this, "goOn"};

    void ClosePopup() override;

private:
    void OnClickClaim();
    void reveal();
    void GotoAssetStorePage(int asset);

    /// The day on which the popup was opened. The popup doesn't change at midnight while the player uses it.
    const int day;
};

/// Queue entry that opens the popup over home. With `isGreeting`, the popup opens only if there is a gift to
/// open.
struct SevenDayRewardData : HomePopupData {
    explicit SevenDayRewardData(bool isGreeting);
};
