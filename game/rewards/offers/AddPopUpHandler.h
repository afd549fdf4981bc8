#pragma once

#include "shell/popups/PopupAnimation.h"
#include "shell/waiting/Loading.h"

/// Welcomes the player back, once a day, with coins for a video.
class AddPopUpHandler : public PopupAnimation {
public:
    AddPopUpHandler();

    /// He can still have them today.
    static bool isOnOffer();

    Text title{*this, "title", "Welcome_back"}, coins{*this, "coins"};
    Button watchBtn{*this, "watchBtn"}, closeBtn{*this, "closeBtn"};
    Text watchTxt{*this, "watchTxt", "Watch_A_Video"};
    Loading adLoading{*this, "adLoading"};
    /// They fly to his others.
    Prop<bool> paid{*this, "paid"};

private:
    void OnClick();
    static void ClaimReward(Ref<AddPopUpHandler> popup);
};
