#pragma once

#include "matchui/chooser/ChooserOneOf.h"
#include "shared/session/ChosenMatch.h"

/// The two tabs of the chooser: one against one, and two against two. Selecting a tab sets the number of
/// players in the chosen match.
class TogglesBtn : public Group {
public:
    TogglesBtn(Node& chooser, ChosenMatch& match);

    Toggle Tab_1{*this, "Tab_1"}, Tab_2{*this, "Tab_2"};
    Text Btn_1_Text{*this, "Btn_1_Text"}, Btn_2_Text{*this, "Btn_2_Text"};
    /// Covers the second tab while online matches of four players are switched off.
    Text _2Vs2ComingSoon{*this, "_2Vs2ComingSoon", "Coming_Soon!"};

    /// Buttons that choose which seats the computer plays in a team match on one device.
    struct TeamOptions : Group {
        explicit TeamOptions(Node& tabs);
        /// In the order of `TeamUpEnum`, beginning with `DUO`.
        Button DUO{*this, "DUO"}, VSSOLO{*this, "VSSOLO"}, VSDUO{*this, "VSDUO"};
        Prop<TeamUpEnum> tick{*this, "tick", TeamUpEnum::VSDUO};
    } teamOptions{*this};

    /// Selects the tab that fits `match`. `type` is a `ChooseModePopUp::Type`.
    void selectTab(int type);
    bool isFirstButton() const { return tabs.selectedIndex() == 0; }
    void OnClickTeamOptions(TeamUpEnum seats);

    /// Emitted when the number of players has changed.
    Signal<> onChange;

private:
    void updateMatch();

    ChosenMatch& match;
    ToggleGroup tabs{&Tab_1, &Tab_2};
    int type = 0;
    /// The kind of match that the first tab selects offline.
    GameTypeEnum offlineType = GameTypeEnum::COMPUTER;
};
