#include "matchui/chooser/ChooserInfo.h"

ChooserInfo::ChooserInfo(bool teams) : PopupAnimation("ChooserInfo") {
    pages = teams ? 2 : 1;
    closeBtn.onClick = [this] { ClosePopup(); };
    leftButton.onClick = [this] { turnTo(0); };
    rightButton.onClick = [this] { turnTo(1); };
    leftButton.hide();
    rightButton.show(teams);
}

void ChooserInfo::turnTo(int next) {
    page = next;
    infoHeader.term(next == 0 ? "MODES" : "TEAMS");
    modes.show(next == 0);
    teams.show(next == 1);
    leftButton.show(next == 1);
    rightButton.show(next == 0);
}
