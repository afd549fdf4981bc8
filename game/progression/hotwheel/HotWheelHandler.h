#pragma once

#include "progression/hotwheel/HotWheelMatchStartedResponse.h"
#include "rewards/spins/FreshDay.h"
#include "shell/home/HomeScreen.h"

/// Home's card of the hot wheel. It leads there while the wheel turns.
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
    int64_t switches = 0; ///< when that changes, by the server's clock
    SecondHand secondHand;
    FreshDay nextSwitch{*this, [this] { Call_HotWheelCloudFunction(); }};
};
