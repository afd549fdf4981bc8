/*
 * Shows the popup alone, and stops its StartTimer half a second after opening.
 */
#include "app/ScreenRows.h"
#include "matchui/offer/TimerPopup.h"

namespace {

const ScreenRows offerScreens{
    {"TimerPopup",
     [] {
         auto& popup = app().make<TimerPopup>();
         popup.later("look at it", 0.5, [&popup] { popup.stop("StartTimer"); });
     }},
};

} // namespace
