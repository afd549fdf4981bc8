#pragma once

#include "platform/List.h"
#include "shell/popups/PopupAnimation.h"

/// A popup that explains the hot wheel in three sentences. It has a button that opens the tutorial.
class HotWheelInfoPopup : public PopupAnimation {
public:
    HotWheelInfoPopup();

    Text title{*this, "title", "Hot_Wheel"};
    Text time{*this, "time", "HotWheel_Tip_Time"}, color{*this, "color", "HotWheel_Tip_Color"},
        pay{*this, "pay", "HotWheel_Tip_Pay"};
    /// A colour's share of the wheel's segments, such as "4/20".
    struct Share : Row {
        Text fields{*this, "fields"};
    };
    List<Share> shares{*this, "shares"};
    Text tutorialTxt{*this, "tutorialTxt", "HotWheel_Watch"};
    Button tutorialBtn{*this, "tutorialBtn"}, closeBtn{*this, "closeBtn"};
};

/// A popup with the winning colours of the last lobbies.
class HotWheelTrendPopup : public PopupAnimation {
public:
    explicit HotWheelTrendPopup(const std::vector<double>& colors);

    Text title{*this, "title", "HotWheel_Trends"};
    /// The codes of the winning colours, the latest last.
    Prop<std::vector<double>> TrendRecords{*this, "TrendRecords"};
    /// How often a colour has won.
    struct Count : Row {
        Prop<int> times{*this, "times"};
    };
    List<Count> ballCountTexts{*this, "ballCountTexts"};
    Button closeBtn{*this, "closeBtn"};
};
