#pragma once

#include "backend/profile/Balance.h"
#include "platform/List.h"
#include "platform/Screen.h"
#include "progression/hotwheel/HotWheel.h"
#include "progression/hotwheel/HotWheelCoins.h"
#include "progression/hotwheel/HotWheelManager.h"

/// The hot wheel's screen. It shows the current phase of `HotWheelCycle`, and reports when each animation has
/// finished.
class HotWheelUIManager : public Screen {
public:
    HotWheelUIManager();

    Text title{*this, "title", "Hot_Wheel"};
    using Phase = HotWheelCycle::Phase;
    Prop<Phase> localBidStatus{*this, "localBidStatus", Phase::Wait};
    /// The label of the countdown, and the seconds left.
    Text BetTimerTxt{*this, "BetTimerTxt"}, TimerTxt{*this, "TimerTxt"};
    /// True during the last seconds for bets.
    Prop<bool> isHurried{*this, "isHurried"};
    HotWheel wheel{*this, "wheel"};
    HotWheelCoins live{*this, "live"};
    Balance coins{*this, "coins", ShopRedirection::Currency::Coins};

    /// A colour on which the player can bet. `colorCards` has the colours in the order of `ColorCodeEnum`.
    struct ColorCard : Row {
        Button joinBtn{*this, "joinBtn"};
        /// The colour's multiplier, the player's coins on the colour, and the label of the button to bet.
        Text Xvalue{*this, "Xvalue"}, value{*this, "value"}, ClickPlay{*this, "ClickPlay"};
        Prop<bool> isOwn{*this, "isOwn"};
        /// How often the player has bet on this colour in the current lobby.
        Prop<int> bets{*this, "bets"};
    };
    List<ColorCard> colorCards{*this, "colorCards"};
    /// The index of the winning colour. -1 while it is unknown.
    Prop<int> winnerCardIndex{*this, "winnerCardIndex", -1};
    /// One of the stakes that the player can choose.
    struct BetCard : Row {
        Button betBtn{*this, "betBtn"};
        Text BetCardAmounts{*this, "BetCardAmounts"};
    };
    List<BetCard> BetCards{*this, "BetCards"};
    /// The index of the chosen stake.
    Prop<int> LastSelected_BetId{*this, "LastSelected_BetId", 0};

    /// The coins that the player has won, shown below the balance while the balance counts up.
    Text amountTxt{*this, "amountTxt"};

    /// The player's portrait. Coins that the player wins fly to it. It also marks the colour that they have
    /// bet on.
    Prop<std::string> profileImg{*this, "profileImg"}, profileFrame{*this, "profileFrame"};

    /// The codes of the colours that have won, the latest last.
    Prop<std::vector<double>> TrendRecords{*this, "TrendRecords"};

    /// The message with the player's result.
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
    void enterPhase(Phase phase);
    void Init_BetCard();
    void showStakes();
    void TrendListner();
    void SetBetTime();

    void OnClick_JoinBettingCard(int card);
    Routine ShowCallout();
    Routine StartCoinsAnimation();
    void Show_InfoPopup();
    void GoBack();

    std::vector<int> stakes; ///< the amounts of `BetCards`
    int secondsLeft = -2;    ///< the value that `TimerTxt` shows; -2 before the first one
};
