#pragma once

#include "backend/profile/Balance.h"
#include "platform/List.h"
#include "platform/Screen.h"
#include "progression/hotwheel/HotWheel.h"
#include "progression/hotwheel/HotWheelCoins.h"
#include "progression/hotwheel/HotWheelManager.h"

/// The hot wheel's screen. `HotWheelCycle` says what is on; here it is shown, and told when it has been seen.
class HotWheelUIManager : public Screen {
public:
    HotWheelUIManager();

    Text title{*this, "title", "Hot_Wheel"};
    using Phase = HotWheelCycle::Phase;
    Prop<Phase> localBidStatus{*this, "localBidStatus", Phase::Wait};
    /// What runs, and how many seconds are left of it.
    Text BetTimerTxt{*this, "BetTimerTxt"}, TimerTxt{*this, "TimerTxt"};
    /// The last seconds to bet in.
    Prop<bool> isHurried{*this, "isHurried"};
    HotWheel wheel{*this, "wheel"};
    HotWheelCoins live{*this, "live"};
    Balance coins{*this, "coins", ShopRedirection::Currency::Coins};

    /// The colours, from `PURPLE` on.
    struct ColorCard : Row {
        Button joinBtn{*this, "joinBtn"};
        /// What it pays, what the player has on it, and the call to bet.
        Text Xvalue{*this, "Xvalue"}, value{*this, "value"}, ClickPlay{*this, "ClickPlay"};
        Prop<bool> isOwn{*this, "isOwn"};
        /// How often he has bet on it in this lobby.
        Prop<int> bets{*this, "bets"};
    };
    List<ColorCard> colorCards{*this, "colorCards"};
    /// The one that has won; -1 while it isn't known.
    Prop<int> winnerCardIndex{*this, "winnerCardIndex", -1};
    /// The stakes to choose from.
    struct BetCard : Row {
        Button betBtn{*this, "betBtn"};
        Text BetCardAmounts{*this, "BetCardAmounts"};
    };
    List<BetCard> BetCards{*this, "BetCards"};
    /// The chosen one.
    Prop<int> LastSelected_BetId{*this, "LastSelected_BetId", 0};

    /// What the counter gains, while it counts.
    Text amountTxt{*this, "amountTxt"};

    /// The player's portrait is on the card that has his coins, and where his winnings fly to.
    Prop<std::string> profileImg{*this, "profileImg"}, profileFrame{*this, "profileFrame"};

    /// Colours that have won, by their codes, the latest last.
    Prop<std::vector<double>> TrendRecords{*this, "TrendRecords"};

    /// How the player did.
    struct Callout : Group {
        using Group::Group;
        Prop<bool> isWinner{*this, "isWinner"};
        Text title{*this, "title"}, amount{*this, "amount"};
    } callout{*this, "callout"};

    Button infoBtn{*this, "infoBtn"}, trendBtn{*this, "trendBtn"}, backBtn{*this, "backBtn"};

private:
    void started() override;
    void destroyed() override;
    void frame() override;
    bool back() override;

    void HotWheelBidListner();
    void enter(Phase phase);
    void Init_BetCard();
    void showStakes();
    void TrendListner();
    void SetBetTime();

    void OnClick_JoinBettingCard(int card);
    Routine ShowCallout();
    Routine StartCoinsAnimation();
    void Show_InfoPopup();
    void GoBack();

    std::vector<int> stakes; ///< of `BetCards`
    int secondsLeft = -2;    ///< as it was last written
};
