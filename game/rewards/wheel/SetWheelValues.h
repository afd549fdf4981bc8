#pragma once

#include "backend/profile/Balance.h"
#include "platform/List.h"
#include "rewards/wheel/RotateWheel.h"
#include "rewards/wheel/WheelLayout.h"
#include "shared/time/Countdown.h"
#include "shell/popups/PopupAnimation.h"
#include "shell/waiting/Loading.h"

/// The wheels: a scene of its own, and a popup that greets at home. It offers one spin after the other.
///
/// Each spin is claimed as the wheel is pushed, and the wheel stops only when the server has paid. So what it
/// stops on is the player's already, and nothing is lost whenever he leaves; a claim that fails takes no
/// spin.
class SetWheelValues : public PopupAnimation {
public:
    explicit SetWheelValues(Layer layer);

    enum class Stage {
        Wait,   ///< it isn't known yet how the player stands
        Offer,  ///< of a spin, or of the way to one
        Spin,   ///< the wheel turns
        Shower, ///< of coins, while they are counted
        Claim,  ///< he takes them
        Next,   ///< they fly to his balance, or he learns that there are none; then the next offer comes
    };
    Prop<Stage> stage{*this, "stage", Stage::Wait};
    Prop<DailySpinWheelConfig::Wheel> wheelType{*this, "wheelType"};
    /// It shows its other side, which mirrors the places of the prizes.
    Prop<bool> isWheelFlip{*this, "isWheelFlip", false};
    /// It is turning over.
    Prop<bool> isFlipping{*this, "isFlipping", false};

    Text DailyHeader{*this, "DailyHeader"};
    Text Prize1{*this, "Prize1"}, Prize2{*this, "Prize2"}, Prize3{*this, "Prize3"};
    Balance cointext{*this, "cointext", ShopRedirection::Currency::Coins};
    Button backBtn{*this, "backBtn"};
    /// It greets, and home lies behind it.
    Prop<bool> isOverHome{*this, "isOverHome", false};

    struct Segment : Row {
        Text amount{*this, "amount"};
    };
    List<Segment> wheel{*this, "wheel"};
    RotateWheel rotatewheel{*this, "rotatewheel"};
    /// The segment that it has stopped on; -1 while it shows none.
    Prop<int> highlighter{*this, "highlighter", -1};

    // --- What is added to a daily spin

    struct Bonus : Row {
        Text amount{*this, "amount"};
        /// Days or friends that bring it.
        Prop<int> count{*this, "count"};
        Prop<bool> isReached{*this, "isReached"};
        /// It is the one that is added.
        Prop<bool> isCurrent{*this, "isCurrent"};
    };
    struct BonusRow : Group {
        BonusRow(Node& parent, const char* name, const char* term)
            : Group(parent, name), title(*this, "title", term) {}
        Text title;
        List<Bonus> cells{*this, "cells"};
        /// Friends count with the social network only.
        Button FbloginBtn{*this, "FbloginBtn"};
        Text FbloginTxt{*this, "FbloginTxt", "Login_With_Facebook_Setting"};
    };
    BonusRow pinkoutlinetop{*this, "pinkoutlinetop", "Days_in_a_row"};
    BonusRow pinkoutlinebottom{*this, "pinkoutlinebottom", "Friends_who_play"};

    // --- The offer

    struct Offer : Group {
        using Group::Group;
        /// Spins, where there is one.
        Button DailySpinBtn{*this, "DailySpinBtn"};
        Text spinTxt{*this, "spinTxt", "SPIN"}, FreeSpin{*this, "FreeSpin", "FREE_spin"};
        /// Bumper spins that he owns.
        Prop<int> spins{*this, "spins"};
        /// Watches a video for one.
        Button LuckySpinBtn{*this, "LuckySpinBtn"};
        Text watchTxt{*this, "watchTxt", "Watch_A_Video"};
        Prop<int> noOfads{*this, "noOfads"};
        Loading adLoading{*this, "adLoading"};
        /// Until the next free one.
        Text timertext{*this, "timertext"};
        /// Buys some.
        Button BumperBtn{*this, "BumperBtn"};
        Text bumperTxt{*this, "bumperTxt"};
    } offer{*this, "offer"};

    // --- What a spin has brought

    struct Gains : Group {
        using Group::Group;
        /// Of the wheel, for the days and for the friends, and the sum as far as it is counted.
        Text SB{*this, "SB"}, DB{*this, "DB"}, FB{*this, "FB"}, TB{*this, "TB"};
        /// So many of them are in the sum.
        Prop<int> counted{*this, "counted"};
        Button claimBtn{*this, "claimBtn"};
        Text claimTxt{*this, "claimTxt", "Collect"};
    } rewardPanal{*this, "rewardPanal"};
    /// A tap anywhere: what he has won flies at once, and then the next offer comes.
    Button skip{*this, "skip"};

    void ClosePopup() override;
    bool back() override;

private:
    void started() override;
    void destroyed() override;
    void frame() override;

    /// The news of how he stands.
    void refresh();
    void open(int wheel);
    void layOut();
    void writeAmounts();
    void fillBonusRows();
    void showOffer();
    /// The wheel after the daily one, if it has anything to offer.
    static int nextOffer();

    void ShowLuckyBonusWatchAd();
    void Purchase_BumperSpin();
    void OpenFbLogin();

    void spin(bool forVideo = false);
    void claimed(int code, int coins);
    void settle(int coins);
    void shower();
    Routine count();
    void showerEnded();
    void collect();
    void goOn();
    void next();

    /// The parts of what was paid, each with its text.
    std::array<std::pair<Text&, int>, 3> gains();

    WheelLayout layout;
    int paid = 0, wheelCoins = 0, dailyStreakCoins = 0, friendBonusCoin = 0;
    bool isPaid = false;
    bool isAdwatch = false; ///< a video has paid for the spin
    SecondHand secondHand;
};
