#pragma once

#include "matchui/chooser/ChooserRoles.h"
#include "rooms/hours/OpeningHours.h"

#include <array>

/// The opening hours of the online variants, from the remote configuration.
class LiveMatchTimer : public Object, public LiveMatchTimers {
public:
    LiveMatchTimer() { provide<LiveMatchTimers>(*this); }

    bool Active(GameModeEnum variant, GameVSTypeEnum seats) const override;
    bool GameModeStarted(GameModeEnum variant, GameVSTypeEnum seats) const override;
    void ShowGameModeWarningPopup(GameModeEnum variant, GameVSTypeEnum seats) override;
    void ResetUI(GameModeEnum variant, GameVSTypeEnum seats, VariantHours& timer) override;

private:
    void frame() override;

    struct Timer {
        Ref<VariantHours> label;
        GameVSTypeEnum seats = {};
    };
    std::array<Timer, 3> timers; ///< by variant
    SecondHand secondHand;
    Ref<PopupUi> OneBtnPopup;
};
