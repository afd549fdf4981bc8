/*
 * Wires the popup's buttons when it is built.
 */
#include "competition/leagues/LockedLeagueUI.h"

#include "competition/leagues/LeagueInfoPages.h"

LockedLeagueUI::LockedLeagueUI() : PopupAnimation("LockedLeagueUI") {
    // Made by the parent, so the pages aren't this popup's children.
    KnowMoreBtn.onClick = [this] { parent()->make<LeagueInfoPages>(); };
    closeBtn.onClick = [this] { ClosePopup(); };
}
