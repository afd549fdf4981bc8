#include "app/ScreenRows.h"
#include "matchui/chooser/ChooseModePopUp.h"
#include "matchui/chooser/ChooserInfo.h"
#include "matchui/chooser/ChooserPopup.h"

namespace {

const ScreenRows rows{
    {"ChooseModePopUp",
     [] {
         auto& popup = app().make<ChooseModePopUp>();
         popup.ShowPopup(ChooseModePopUp::Usual);
         popup.panel1.togglesBtn.Tab_2.isOn = true;
         popup.later("choose", 0.5, [&] { popup.panel1.FreeStyleBtn.press(); });
     }},
    {"ChooserHome",
     [] {
         app().scenes().load("MainMenu_NewUI");
         for (int i = 0; i < 3; ++i) app().tick(0.3, 0);
         for (auto* screen : app().screens())
             if (auto* chooser = dynamic_cast<ChooseModePopUp*>(screen)) {
                 chooser->panel1.opponents.FriendBtn.press();
                 chooser->panel1.togglesBtn.Tab_2.press();
             }
     }},
    {"ChooserInfo", [] { app().make<ChooserInfo>(true).rightButton.onClick(); }},
    {"ChooserPopup", [] { app().make<ChooserPopup>(ChooserPopup::Computer); }},
    {"ChooserPopup/Teams", [] { app().make<ChooserPopup>(ChooserPopup::Teams); }},
};

} // namespace
