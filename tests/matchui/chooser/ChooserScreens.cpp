/*
 * Maps screen names to functions that each build one state of the match chooser in the current
 * app. Some states are ready at once. Others need a press or a scroll, which is queued on the
 * popup with a delay and runs only as the app's time advances.
 */
#include "FakeAds.h"
#include "app/ScreenRows.h"
#include "matchui/chooser/ChooseModePopUp.h"
#include "matchui/chooser/ChooserInfo.h"
#include "matchui/chooser/ChooserPopup.h"

namespace {

const ScreenRows chooserScreens{
    {"ChooseModePopUp",
     [] {
         auto& popup = app().make<ChooseModePopUp>();
         popup.ShowPopup(ChooseModePopUp::Usual);
         popup.panel1.togglesBtn.Tab_2.isOn = true;
         // The callback runs after this function has returned. It stays valid because `auto&`
         // binds to the app's popup; with a local copy, the capture would dangle.
         popup.later("choose", 0.5, [&] { popup.panel1.FreeStyleBtn.press(); });
     }},
    {"ChooseModePopUp/Locked",
     [] {
         app().make<FakeAds>();
         auto& popup = app().make<ChooseModePopUp>();
         popup.ShowPopup(ChooseModePopUp::Usual);
         popup.later("choose", 0.5, [&] { popup.panel1.CarromBWBtn.press(); });
         // Comes 0.7 s after the press at 0.5 s, because the cards are on the page which that
         // press opens.
         popup.later("turn", 1.2, [&] {
             for (int i = 0; i < 3; ++i)
                 popup.dificultyPopup.cardScrollRect.OnClickLeftRightBtn(CardScrollRect::RIGHT);
         });
     }},
    {"ChooseModePopUp/Teams",
     [] {
         auto& popup = app().make<ChooseModePopUp>();
         popup.ShowPopup(ChooseModePopUp::Local);
         popup.panel1.togglesBtn.Tab_2.press();
     }},
    {"ChooseModePopUp/Local",
     [] {
         auto& popup = app().make<ChooseModePopUp>();
         popup.ShowPopup(ChooseModePopUp::Local);
         popup.later("choose", 0.5, [&] { popup.panel1.CarromBWBtn.press(); });
     }},
    {"ChooserInfo", [] { app().make<ChooserInfo>(true); }},
    {"ChooserInfo/Teams", [] { app().make<ChooserInfo>(true).rightButton.onClick(); }},
    {"ChooserPopup/Teams", [] { app().make<ChooserPopup>(ChooserPopup::Teams); }},
};

} // namespace
