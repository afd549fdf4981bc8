#pragma once

#include "backend/profile/Balance.h"
#include "platform/List.h"
#include "rewards/wheel/RotateWheel.h"
#include "rewards/wheel/WheelLayout.h"
#include "shared/time/Countdown.h"
#include "shell/popups/PopupAnimation.h"
#include "shell/waiting/Loading.h"

/// The screen with the prize wheels. After each spin, it offers the next one. It is a separate scene, or a
/// popup that greets the player on the home screen.
///
/// The game claims the prize when the wheel starts. So the player gets the coins even if they leave before
/// the wheel stops. A claim that fails doesn't use up the spin.
class SetWheelValues : public PopupAnimation {
public:
    explicit SetWheelValues(Layer layer);

    enum class Stage {
        Wait,   ///< the player's state isn't loaded yet
        Offer,  ///< offers a spin, or a video or purchase that pays for one
        Spin,   ///< the wheel turns
        Shower, ///< coins fall while the prize is counted up
        Claim,  ///< the player can collect the coins
        Next,   ///< coins fly to the balance, or a toast says that there are none; the next offer follows
    };
    Prop<Stage> stage{*this, "stage", Stage::Wait};
    Prop<DailySpinWheelConfig::Wheel> wheelType{*this, "wheelType"};
    /// True while the back of the lucky wheel is visible. The second and third prize have swapped places
    /// there.
    Prop<bool> isWheelFlip{*this, "isWheelFlip", false};
    /// True during the animation that flips the wheel over.
    Prop<bool> isFlipping{*this, "isFlipping", false};

    Text DailyHeader{*this, "DailyHeader"};
    Text Prize1{*this, "Prize1"}, Prize2{*this, "Prize2"}, Prize3{*this, "Prize3"};
    Balance cointext{*this, "cointext", ShopRedirection::Currency::Coins};
    Button backBtn{*this, "backBtn"};
    /// True if this is a popup over the home screen. False if it is a scene of its own.
    Prop<bool> isOverHome{*this, "isOverHome", false};

    struct Segment : Row {
        Text amount{*this, "amount"};
    };
    List<Segment> wheel{*this, "wheel"};
    RotateWheel rotatewheel{*this, "rotatewheel"};
    /// The highlighted segment, on which the wheel has stopped. -1 if there is none.
    Prop<int> highlighter{*this, "highlighter", -1};

    // --- Bonuses that are added to a daily spin

    struct Bonus : Row {
        Text amount{*this, "amount"};
        /// Number of days in a row, or of friends, that this bonus requires.
        Prop<int> count{*this, "count"};
        Prop<bool> isReached{*this, "isReached"};
        /// True if this bonus is added to the next spin.
        Prop<bool> isCurrent{*this, "isCurrent"};
    };
    struct BonusRow : Group {
        BonusRow(Node& parent, const char* name, const char* term)
            : Group(parent, name), title(*this, "title", term) {}
        Text title;
        List<Bonus> cells{*this, "cells"};
        /// Signs in to the social network. Friends count for the bonus only after that.
        Button FbloginBtn{*this, "FbloginBtn"};
        Text FbloginTxt{*this, "FbloginTxt", "Login_With_Facebook_Setting"};
    };
    BonusRow pinkoutlinetop{*this, "pinkoutlinetop", "Days_in_a_row"};
    BonusRow pinkoutlinebottom{*this, "pinkoutlinebottom", "Friends_who_play"};

    // --- The offer

    struct Offer : Group {
        using Group::Group;
        /// Starts a spin. Hidden if the player has no spin.
        Button DailySpinBtn{*this, "DailySpinBtn"};
        Text spinTxt{*this, "spinTxt", "SPIN"}, FreeSpin{*this, "FreeSpin", "FREE_spin"};
        /// Number of spins of the bumper wheel that the player owns.
        Prop<int> spins{*this, "spins"};
        /// Starts a video for which the player gets a spin of the lucky wheel.
        Button LuckySpinBtn{*this, "LuckySpinBtn"};
        Text watchTxt{*this, "watchTxt", "Watch_A_Video"};
        Prop<int> noOfads{*this, "noOfads"};
        Loading adLoading{*this, "adLoading"};
        /// Time until the next free spin of the lucky wheel.
        Text timertext{*this, "timertext"};
        /// Buys bumper spins.
        Button BumperBtn{*this, "BumperBtn"};
        Text bumperTxt{*this, "bumperTxt"};
    } offer{*this, "offer"};

    // --- The coins that a spin has won

    struct Gains : Group {
        using Group::Group;
        /// Coins from the wheel (`SB`), for days in a row (`DB`) and for friends (`FB`). `TB` is their sum.
        Text SB{*this, "SB"}, DB{*this, "DB"}, FB{*this, "FB"}, TB{*this, "TB"};
        /// Number of the amount that is being added to the sum: 1 for `SB`, 2 for `DB`, 3 for `FB`.
        Prop<int> counted{*this, "counted"};
        Button claimBtn{*this, "claimBtn"};
        Text claimTxt{*this, "claimTxt", "Collect"};
    } rewardPanal{*this, "rewardPanal"};
    /// Receives taps anywhere on the screen. The first tap collects the coins, the next one skips their
    /// animation.
    Button skip{*this, "skip"};

    void ClosePopup() override;
    bool back() override;

private:
    void started() override;
    void destroyed() override;
    void frame() override;

    /// Updates the screen after the player's state has changed.
    void refresh();
    void openWheel(int wheel);
    void updateLayout();
    void showAmounts();
    void fillBonusRows();
    void showOffer();
    /// Returns the wheel that is offered after the daily wheel, or `NoOffer`.
    static int nextOffer();

    void ShowLuckyBonusWatchAd();
    void Purchase_BumperSpin();
    void OpenFbLogin();

    void spin(bool forVideo = false);
    void onClaimReply(int code, int coins);
    void applyPayment(int coins);
    void startCoinShower();
    Routine countCoins();
    void endCoinShower();
    void collectCoins();
    void handleTap();
    void openNextOffer();

    /// Returns the parts of the paid coins, each with the text that displays it.
    std::array<std::pair<Text&, int>, 3> paidParts();

    WheelLayout layout;
    int paidCoins = 0, wheelCoins = 0, dailyStreakCoins = 0, friendBonusCoin = 0;
    bool isPrizePaid = false; ///< the server has paid the prize of this spin
    bool isAdwatch = false;   ///< the player watched a video for this spin
    SecondHand secondHand;
};
