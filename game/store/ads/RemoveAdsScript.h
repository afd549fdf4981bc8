#pragma once

#include "shared/Constants.h"
#include "shell/popups/PopupAnimation.h"
#include "shell/waiting/Loading.h"
#include "shell/waiting/RewardedVideo.h"

/// Popup that offers the player a video. The reward for watching it is some hours without adverts.
class RemoveAdsScript : public PopupAnimation {
public:
    static constexpr RewardedVideo Video{.ownAd = RewardedAd::RemoveAds,
                                         .placement = Constants::PLACEMENT::REMOVE_ADS,
                                         .unavailableTerm = "Ads_not_available_Now"};

    RemoveAdsScript();

    Text title{*this, "title", "remove_ads"}, betMsg{*this, "betMsg"},
        btnText{*this, "btnText", "Watch_A_Video"};
    Button button{*this, "button"}, close{*this, "close"};
    Loading loadingatButton{*this, "loadingatButton"};

private:
    void started() override;
    void OkBtn_OnClick();
    void ShowRemoveAds();

    bool isPlaying = false;
};
