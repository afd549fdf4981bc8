#pragma once

#include "platform/List.h"
#include "shell/popups/PopupAnimation.h"

/// How the hot wheel is played, in three sentences, and the way to the film that shows it.
class HotWheelInfoPopup : public PopupAnimation {
public:
    HotWheelInfoPopup();

    Text title{*this, "title", "Hot_Wheel"};
    Text time{*this, "time", "HotWheel_Tip_Time"}, color{*this, "color", "HotWheel_Tip_Color"},
        pay{*this, "pay", "HotWheel_Tip_Pay"};
    /// How many of the wheel's fields each colour has.
    struct Share : Row {
        Text fields{*this, "fields"};
    };
    List<Share> shares{*this, "shares"};
    Text tutorialTxt{*this, "tutorialTxt", "HotWheel_Watch"};
    Button tutorialBtn{*this, "tutorialBtn"}, closeBtn{*this, "closeBtn"};
};

/// Which colours have come up lately.
class HotWheelTrendPopup : public PopupAnimation {
public:
    explicit HotWheelTrendPopup(const std::vector<double>& colors);

    Text title{*this, "title", "HotWheel_Trends"};
    /// Their codes, the latest last.
    Prop<std::vector<double>> TrendRecords{*this, "TrendRecords"};
    /// How often each did.
    struct Count : Row {
        Prop<int> times{*this, "times"};
    };
    List<Count> ballCountTexts{*this, "ballCountTexts"};
    Button closeBtn{*this, "closeBtn"};
};
