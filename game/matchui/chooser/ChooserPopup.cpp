#include "matchui/chooser/ChooserPopup.h"

#include "matchui/chooser/ChooserDificultyPanel.h"
#include "matchui/offer/PowerAimOffer.h"

ChooserPopup::ChooserPopup(Opening opening) : PopupAnimation("ChooserPopup"), opening(opening) {
    // With `Variant`, the player only chooses other rules, and keeps the opponent of the last match.
    if (opening == Variant) match = chosenMatch();
    match.TeamUpType = chosenMatch().TeamUpType;
    for (auto* group : {&opponents, &variants, &teamSizes, &partners})
        group->onChange = [this](int) { updateMatch(); };
    // Index of the selected toggle in each group.
    opponents.select(opening == Friend ? 1 : 0); // a friend, or the computer
    teamSizes.select(1);                         // teams of two
    partners.select(1);                          // the partner is a friend, not the computer
    pnl_TeamUp.btn_Computer.show(opening != Variant);
    pnl_TeamUp.btn_Local.show(opening != Variant);
    showPage(opening == Teams ? 2 : 1);
    saveBtn.onClick = [this] { OnClickNext(); };
    closeBtn.onClick = [this] { ClosePopup(); };
}

/// Updates `match` after the player has selected another option.
void ChooserPopup::updateMatch() {
    match.GameMode = variants.selectedIndex() == 0 ? GameModeEnum::BW : GameModeEnum::FREESTYLE;
    bool isSecondPage = pnl_TeamOptions.shown(), isTeamUp = isSecondPage && teamSizes.selectedIndex() == 1;
    pnl_TeamOptions.teamUpOptions.show(isTeamUp);
    if (opening != Variant) {
        bool isAgainstFriend = opponents.selectedIndex() == 1;
        auto againstComputer = isTeamUp ? GameTypeEnum::TEAM_UP : GameTypeEnum::COMPUTER;
        match.GameType = isAgainstFriend ? GameTypeEnum::LOCAL : againstComputer;
    }
    bool isPartnerComputer = partners.selectedIndex() == 0;
    if (isTeamUp) match.TeamUpType = isPartnerComputer ? TeamUpEnum::SOLO : TeamUpEnum::DUO;
    bool hasNextPage = !isSecondPage && opening != Variant && match.IsComputerType();
    txt_Start.term(hasNextPage ? "NEXT" : "START_Main_Menu");
}

void ChooserPopup::showPage(int page) {
    pnl_TeamUp.show(page == 1);
    pnl_TeamOptions.show(page == 2);
    updateMatch();
}

void ChooserPopup::OnClickNext() {
    if (pnl_TeamUp.shown() && opening != Variant && match.IsComputerType()) return showPage(2);
    if (isStarting) return;
    isStarting = true;
    ChooserDificultyPanel::FireAnalytics(match);
    // Starts the match, but can first offer the player a power aim, which previews shots. `isStarting`
    // becomes false again if the match can't be opened.
    PowerAimOffer::propose(match,
                           {this, [this] { isStarting = ChooserDificultyPanel::LoadGamePlay(match); }});
}

void ChooserPopup::ClosePopup() {
    if (pnl_TeamOptions.shown())
        showPage(1);
    else
        HideAnim();
}
