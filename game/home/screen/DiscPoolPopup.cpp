/*
 * Fills the popup with three entries, against the computer, on one device or in teams, whose taps
 * pass a preset match straight to `ChooserDificultyPanel`.
 */
#include "home/screen/DiscPoolPopup.h"

#include "matchui/chooser/ChooserDificultyPanel.h"
#include "shared/session/ChosenMatch.h"

DiscPoolPopup::DiscPoolPopup() : PopupAnimation("DiscPoolPopup") {
    using enum GameTypeEnum;
    using enum GameModeEnum;
    closeBtn.onClick = [this] { ClosePopup(); };
    add("computerBtn", "home/computer.jpg", "COMPUTER", {.GameType = COMPUTER, .GameMode = DISCPOOL});
    add("localBtn", "home/two.jpg", "LOCAL_Main_Menu", {.GameType = LOCAL, .GameMode = DISCPOOL});
    add("teamsBtn", "home/teams.jpg", "TEAMS",
        {.GameType = TEAM_UP, .GameMode = DISCPOOL, .TeamUpType = TeamUpEnum::VSDUO});
}

void DiscPoolPopup::add(const char* name, const char* picture, const char* term, const ChosenMatch& match) {
    // The lambda captures a copy of `match`, because the constructor's temporary no longer exists
    // when the player taps.
    ways.make<HomeEntry>(ways, name, picture, term).onClick = [match] {
        ChooserDificultyPanel::LoadGamePlay(match);
    };
}
