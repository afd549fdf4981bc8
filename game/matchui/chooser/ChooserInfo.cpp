/*
 * Either arrow leads to `showPage`, which switches the heading, the two groups and the arrows
 * together.
 */
#include "matchui/chooser/ChooserInfo.h"

ChooserInfo::ChooserInfo(bool hasTeamsPage) : PopupAnimation("ChooserInfo") {
    pages = hasTeamsPage ? 2 : 1;
    closeBtn.onClick = [this] { ClosePopup(); };
    leftButton.onClick = [this] { showPage(0); };
    rightButton.onClick = [this] { showPage(1); };
    leftButton.hide();
    // Without a second page, both arrows stay hidden, so no tap reaches `showPage`.
    rightButton.show(hasTeamsPage);
}

void ChooserInfo::showPage(int newPage) {
    page = newPage;
    infoHeader.term(newPage == 0 ? "MODES" : "TEAMS");
    modes.show(newPage == 0);
    teams.show(newPage == 1);
    leftButton.show(newPage == 1);
    rightButton.show(newPage == 0);
}
