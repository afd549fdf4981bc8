#pragma once

#include "shell/popups/PopupAnimation.h"
#include "shell/waiting/Loading.h"

/// Popup that welcomes the player back once a day, and pays coins for watching a video.
class AddPopUpHandler : public PopupAnimation {
public:
    AddPopUpHandler();

    /// True if the player can still get today's coins.
    static bool isOnOffer();

    Text title{*this, "title", "Welcome_back"}, coins{*this, "coins"};
    Button watchBtn{*this, "watchBtn"}, closeBtn{*this, "closeBtn"};
    Text watchTxt{*this, "watchTxt", "Watch_A_Video"};
    Loading adLoading{*this, "adLoading"};
    /// True once the player has got the coins. QML then animates them.
    Prop<bool> paid{*this, "paid"};

private:
    void OnClick();
    static void ClaimReward(Ref<AddPopUpHandler> popup);
};
