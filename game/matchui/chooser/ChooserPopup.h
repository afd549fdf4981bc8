#pragma once

#include "matchui/chooser/ChooserOneOf.h"
#include "shared/session/ChosenMatch.h"
#include "shell/popups/PopupAnimation.h"

/// A short popup to set up an offline match. The first page asks for the opponent and the rules. Against the
/// computer, a second page asks whether to play alone or in teams.
class ChooserPopup : public PopupAnimation {
public:
    /// The first question of the popup. `Variant` asks only for the rules, and keeps the opponent of the last
    /// match.
    enum Opening { Variant, Computer, Friend, Teams };
    explicit ChooserPopup(Opening opening);

    /// Returns to the first page. If that page is already visible, closes the popup.
    void ClosePopup() override;

    Text headingTxt{*this, "headingTxt", "Set_up_match"};
    /// `saveBtn` continues to the second page, or starts the match.
    Button saveBtn{*this, "saveBtn"}, closeBtn{*this, "closeBtn"};
    Text txt_Start{*this, "txt_Start"};

    struct FirstPage : Group {
        explicit FirstPage(Node& popup) : Group(popup, "pnl_TeamUp") {}
        Toggle btn_Computer{*this, "btn_Computer"}, btn_Local{*this, "btn_Local"};
        Toggle btn_BW{*this, "btn_BW"}, btn_Freestyle{*this, "btn_Freestyle"};
    } pnl_TeamUp{*this};

    struct SecondPage : Group {
        explicit SecondPage(Node& popup) : Group(popup, "pnl_TeamOptions") {}
        Toggle btn_Solo{*this, "btn_Solo"}, btn_TeamUp{*this, "btn_TeamUp"};
        /// The choice of a partner: the computer or a friend.
        Group teamUpOptions{*this, "teamUpOptions"};
        Toggle btn_ComputerTeamUp{teamUpOptions, "btn_ComputerTeamUp"},
            btn_LocalTeamUp{teamUpOptions, "btn_LocalTeamUp"};
    } pnl_TeamOptions{*this};

    // Labels of the choices.
    Text computer{*this, "computer", "COMPUTER"}, friendText{*this, "friend", "FRIEND"};
    Text classic{*this, "classic", "CARROM_BW"}, freestyle{*this, "freestyle", "FREESTYLE"};
    Text partner{*this, "partner", "Your_partner"};

private:
    void updateMatch();
    void showPage(int page);
    void OnClickNext();

    const Opening opening;
    ChosenMatch match;
    ToggleGroup opponents{&pnl_TeamUp.btn_Computer, &pnl_TeamUp.btn_Local};
    ToggleGroup variants{&pnl_TeamUp.btn_BW, &pnl_TeamUp.btn_Freestyle};
    ToggleGroup teamSizes{&pnl_TeamOptions.btn_Solo, &pnl_TeamOptions.btn_TeamUp};
    ToggleGroup partners{&pnl_TeamOptions.btn_ComputerTeamUp, &pnl_TeamOptions.btn_LocalTeamUp};
    bool isStarting = false;
};
