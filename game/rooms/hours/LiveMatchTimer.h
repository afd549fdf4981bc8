#pragma once

#include "matchui/chooser/ChooserRoles.h"
#include "rooms/hours/OpeningHours.h"

#include <array>

/// The hours of the online variants, as remote configuration has them for the team size that is chosen.
class LiveMatchTimer : public Object, public LiveMatchTimers {
public:
    LiveMatchTimer() { provide<LiveMatchTimers>(*this); }

    bool Active(GameModeEnum variant) const override;
    bool GameModeStarted(GameModeEnum variant) const override;
    void ShowGameModeWarningPopup(GameModeEnum variant) override;
    void ResetUI(GameModeEnum variant, VariantHours& timer) override;

private:
    void frame() override;

    std::array<Ref<VariantHours>, 3> timers; ///< by variant
    SecondHand secondHand;
    Ref<PopupUi> OneBtnPopup;
};
