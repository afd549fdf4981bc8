#pragma once

#include "matchui/chooser/ChooserOneOf.h"
#include "shared/session/ChosenMatch.h"

/// The two tabs of the chooser: one against one, and two against two. They turn the match that is being
/// chosen into one of their size.
class TogglesBtn : public Group {
public:
    TogglesBtn(Node& chooser, ChosenMatch& match);

    Toggle Tab_1{*this, "Tab_1"}, Tab_2{*this, "Tab_2"};
    Text Btn_1_Text{*this, "Btn_1_Text"}, Btn_2_Text{*this, "Btn_2_Text"};
    /// Lies over the second tab while online matches of four are switched off.
    Text _2Vs2ComingSoon{*this, "_2Vs2ComingSoon", "Coming_Soon!"};

    /// Who sits where in a team match at one device.
    struct TeamOptions : Group {
        explicit TeamOptions(Node& tabs);
        /// In the order of `TeamUpEnum` from `DUO` on.
        Button DUO{*this, "DUO"}, VSSOLO{*this, "VSSOLO"}, VSDUO{*this, "VSDUO"};
        Prop<TeamUpEnum> tick{*this, "tick", TeamUpEnum::VSDUO};
    } teamOptions{*this};

    /// Takes over what the opener has chosen. `type` is the chooser's.
    void open(int type);
    bool isFirstButton() const { return tabs.chosen() == 0; }
    void OnClickTeamOptions(TeamUpEnum seats);

    /// The match has another size now.
    Signal<> onChange;

private:
    void write();

    ChosenMatch& match;
    OneOf tabs{&Tab_1, &Tab_2};
    int type = 0;
    /// What the first tab stands for, when it is played offline.
    GameTypeEnum offline = GameTypeEnum::COMPUTER;
};
