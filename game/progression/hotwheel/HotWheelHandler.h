#pragma once

#include "backend/hub/FreshState.h"
#include "progression/hotwheel/HotWheelMatchStartedResponse.h"
#include "shared/prefs/HotWheelPrefs.h"
#include "shell/home/HomeScreen.h"

/// The hot wheel's card on the home screen. It opens the wheel's screen during the opening hours.
class HotWheelHandler : public Object {
public:
    explicit HotWheelHandler(HomeScreen& home);

private:
    void frame() override;
    void Call_HotWheelCloudFunction();
    void show();
    void OnClick_HotWheel();

    HomeScreen& home;
    HomeEntry& HotWheelCard;
    bool CanPlayHotWheelMode = false;
    int64_t switchTime = 0; ///< server time at which the wheel opens or closes next; 0 if unknown
    bool isSwitchedOn = Prefs::IsHotWheelActive;
    SecondHand secondHand;
    FreshState freshState{*this, [this] { Call_HotWheelCloudFunction(); }};
};
