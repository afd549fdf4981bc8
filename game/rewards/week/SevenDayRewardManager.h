#pragma once

#include "rewards/week/DayReward.h"
#include "shell/popups/PopupAnimation.h"
#include "shell/queue/HomePopupData.h"

/// Popup with the seven days of a new player's welcome week. The player opens today's gift here. They own the
/// gift already, so closing the popup early loses nothing.
class SevenDayRewardManager : public PopupAnimation {
public:
    SevenDayRewardManager();

    Text title{*this, "title", "Rookie Rewards!"};
    List<DayReward> dayRewards{*this, "dayRewards"};
    /// Says what the player gets if they play again on another day.
    Text comeBack{*this, "comeBack"};
    /// Schedules a reminder for the next gift.
    Button notify{*this, "notify"};
    Text claimBtnText{*this, "claimBtnText", "week_open"};
    Button claimButton{*this, "claimButton"};
    Button closeBtn{*this, "closeBtn"};

    /// The animation after the player has opened a gift. `Seen` means that the item is out of its box.
    enum class Feast { None, Unwrapping, Seen };
    Prop<Feast> feast{*this, "feast"};
    Text youHaveText{*this, "youHaveText", "week_yours"};
    Button goOn{*this, "goOn"};

    void ClosePopup() override;

private:
    void OnClickClaim();
    void reveal();
    void GotoAssetStorePage(int asset);

    /// The day of the welcome week for which the popup was opened. It doesn't change at midnight while the
    /// popup is open.
    const int day;
};

/// Entry of the popup queue that opens the welcome week's popup over the home screen. With `isGreeting`, the
/// popup opens only if there is a gift to open.
struct SevenDayRewardData : HomePopupData {
    explicit SevenDayRewardData(bool isGreeting);
};
