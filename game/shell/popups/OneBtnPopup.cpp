#include "shell/popups/OneBtnPopup.h"

void OneBtnPopup::SetMessages(int playerCount, bool teamupMode) {
    PopupUi::SetMessages2("serachTimeOut",
                          teamupMode         ? "matchRetry_temaUpMode"
                          : playerCount == 4 ? "quickMatchRetry_new"
                                             : "quickMatchRetry",
                          "", "ok");
}

void OneBtnPopup::SetMessages2() {
    PopupUi::SetMessages2("noNetWork", "no_network", "", "ok");
    closeBtn.show();
}

void OneBtnPopup::SetMessages3(const std::string& hrs, const std::string& term) {
    PopupUi::SetMessages2("", term, "", "ok", {{"param1", hrs}});
    closeBtn.show();
}
