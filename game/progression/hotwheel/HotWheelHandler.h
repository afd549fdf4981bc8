#pragma once

#include "progression/hotwheel/HotWheelMatchStartedResponse.h"
#include "rewards/spins/FreshDay.h"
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
    int64_t switchTime = 0; ///< server time at which the wheel opens or closes next
    SecondHand secondHand;
    FreshDay nextSwitch{*this, [this] { Call_HotWheelCloudFunction(); }};
};
