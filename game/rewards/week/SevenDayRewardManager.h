#pragma once

#include "rewards/week/DayReward.h"
#include "shell/popups/PopupAnimation.h"
#include "shell/queue/HomePopupData.h"

/// The seven days of the welcome week, and today's gift to open. It has been the player's since he came, so
/// no way of closing can lose it.
class SevenDayRewardManager : public PopupAnimation {
public:
    SevenDayRewardManager();

    Text title{*this, "title", "Rookie Rewards!"};
    List<DayReward> dayRewards{*this, "dayRewards"};
    /// What the player can look forward to.
    Text comeBack{*this, "comeBack"};
    /// Asks for a reminder of that.
    Button notify{*this, "notify"};
    Text claimBtnText{*this, "claimBtnText", "week_open"};
    Button claimButton{*this, "claimButton"};
    Button closeBtn{*this, "closeBtn"};

    /// The gift is being unwrapped, and then seen in full light. A tap is always the way on; it leaves by
    /// itself.
    enum class Feast { None, Unwrapping, Seen };
    Prop<Feast> feast{*this, "feast"};
    Text youHaveText{*this, "youHaveText", "week_yours"};
    Button goOn{*this, "goOn"};

    void ClosePopup() override;

private:
    void OnClickClaim();
    void reveal();
    void GotoAssetStorePage(int asset);

    /// The day on which it was opened: midnight changes nothing under the player's hands.
    const int day;
};

/// The wish to show it at home; as a greeting only while there is a gift to open.
struct SevenDayRewardData : HomePopupData {
    explicit SevenDayRewardData(bool isGreeting);
};
