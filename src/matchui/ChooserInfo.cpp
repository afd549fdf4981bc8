/*
 * Switches a help popup between its page on modes and its page on teams. Without teams both arrows
 * stay hidden.
 */
#include "matchui/ChooserInfo.h"

#include "shared/services/Sound.h"

ChooserInfo::ChooserInfo(bool teams) : PopupAnimation("ChooserInfo") {
    pages = teams ? 2 : 1;
    closeBtn.onClick = [this] {
        playClip(Clip::Button);
        ClosePopup();
    };
    leftButton.onClick = [this] { turnTo(0); };
    rightButton.onClick = [this] { turnTo(1); };
    // The first page is set up here rather than by turnTo(), which would play the button sound.
    leftButton.hide();
    rightButton.show(teams);
}

void ChooserInfo::turnTo(int next) {
    playClip(Clip::Button);
    page = next;
    infoHeader.term(next == 0 ? "MODES" : "TEAMS");
    modes.show(next == 0);
    teams.show(next == 1);
    leftButton.show(next == 1);
    rightButton.show(next == 0);
}
