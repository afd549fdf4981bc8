#include "matchui/chooser/ChooserPopup.h"

#include "matchui/chooser/ChooserDificultyPanel.h"
#include "matchui/offer/PowerAimOffer.h"

ChooserPopup::ChooserPopup(Opening opening) : PopupAnimation("ChooserPopup"), opening(opening) {
    if (opening == Variant) match = chosenMatch();
    match.TeamUpType = chosenMatch().TeamUpType;
    for (auto* choice : {&opponents, &variants, &sizes, &partners})
        choice->onChange = [this](int) { changed(); };
    opponents.set(opening == Friend ? 1 : 0);
    sizes.set(1);
    partners.set(1);
    pnl_TeamUp.btn_Computer.show(opening != Variant);
    pnl_TeamUp.btn_Local.show(opening != Variant);
    turnTo(opening == Teams ? 2 : 1);
    saveBtn.onClick = [this] { OnClickNext(); };
    closeBtn.onClick = [this] { ClosePopup(); };
}

void ChooserPopup::changed() {
    match.GameMode = variants.chosen() == 0 ? GameModeEnum::BW : GameModeEnum::FREESTYLE;
    bool second = pnl_TeamOptions.shown(), teams = second && sizes.chosen() == 1;
    pnl_TeamOptions.teamUpOptions.show(teams);
    if (opening != Variant)
        match.GameType = opponents.chosen() == 1 ? GameTypeEnum::LOCAL
                         : teams                 ? GameTypeEnum::TEAM_UP
                                                 : GameTypeEnum::COMPUTER;
    if (teams) match.TeamUpType = partners.chosen() == 0 ? TeamUpEnum::SOLO : TeamUpEnum::DUO;
    bool leadsOn = !second && opening != Variant && match.IsComputerType();
    txt_Start.term(leadsOn ? "NEXT" : "START_Main_Menu");
}

void ChooserPopup::turnTo(int page) {
    pnl_TeamUp.show(page == 1);
    pnl_TeamOptions.show(page == 2);
    changed();
}

void ChooserPopup::OnClickNext() {
    if (pnl_TeamUp.shown() && opening != Variant && match.IsComputerType()) return turnTo(2);
    if (std::exchange(isStarting, true)) return;
    ChooserDificultyPanel::FireAnalytics(match);
    PowerAimOffer::propose(match,
                           {this, [this] { isStarting = ChooserDificultyPanel::LoadGamePlay(match); }});
}

void ChooserPopup::ClosePopup() {
    if (pnl_TeamOptions.shown())
        turnTo(1);
    else
        HideAnim();
}
