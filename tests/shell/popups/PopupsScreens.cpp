/*
 * Opens popups with sample content, one for each named row of a table; a row's function makes its
 * popup in the current app, fills it and shows it last.
 */
#include "app/ScreenRows.h"
#include "shell/popups/CommonPopup.h"
#include "shell/popups/ExitPopup.h"
#include "shell/popups/PopupUi.h"

namespace {

// The rows hold functions, so `app()` is called only when one runs.
const ScreenRows popupsScreens{
    {"CommonPopup",
     [] {
         auto& popup = app().make<CommonPopup>();
         popup.setText("Maximiliana W.", 2500000);
         popup.ShowPopup();
     }},
    {"ExitPopup",
     [] {
         auto& popup = app().make<ExitPopup>();
         popup.setText(12500);
         popup.ShowPopup();
     }},
    {"PopupUi",
     [] {
         auto& popup = app().make<PopupUi>();
         popup.SetMessages3("logout_title", "logout_confirmMessage_popUp", "upDateAvailableMessage",
                            "update");
         popup.slots.add(LocalTime{}, LocalTime{});
         popup.closeBtn.show();
         popup.ShowPopup();
     }},
};

} // namespace
