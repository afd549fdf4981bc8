#include "matchui/chooser/ChooserTabs.h"

#include "shared/prefs/RoomPrefs.h"
#include "shared/session/ChosenMatch.h"

using enum GameTypeEnum;
using enum GameVSTypeEnum;

TogglesBtn::TeamOptions::TeamOptions(Node& tabs) : Group(tabs, "teamOptions") { hide(); }

TogglesBtn::TogglesBtn(Node& chooser) : Group(chooser, "togglesBtn") {
    Btn_1_Text = "1 vs 1";
    Btn_2_Text = "2 vs 2";
    tabs.onChange = [this](int) {
        write();
        onChange();
    };
    auto option = [this](Button& button, TeamUpEnum seats) {
        button.onClick = [this, seats] { OnClickTeamOptions(seats); };
    };
    option(teamOptions.DUO, TeamUpEnum::DUO);
    option(teamOptions.VSSOLO, TeamUpEnum::VSSOLO);
    option(teamOptions.VSDUO, TeamUpEnum::VSDUO);
}

void TogglesBtn::open(int chooserType) {
    type = chooserType;
    auto& chosen = chosenMatch();
    bool online = chosen.GameType == MULTIPLAYER || chosen.GameType == PRIVATE;
    bool friends = chosen.GameType == PRIVATE && chosen.PrivateRoomType == 1;
    bool closed = chosen.GameType == MULTIPLAYER && !Prefs::Is2VS2Active;
    offline = chosen.GameType == LOCAL ? LOCAL : COMPUTER;

    _2Vs2ComingSoon.show(closed);
    Tab_1.show(!friends);
    // Back from an online match of four, the player looks for the next one.
    bool first = !friends && (!online || closed || Prefs::IsComingFromBetRoom == 1);
    tabs.set(first ? 0 : 1);
    if (closed) Tab_2.interactable = false;
    write();
}

void TogglesBtn::chooseTeams() {
    tabs.set(1);
    write();
    onChange();
}

void TogglesBtn::write() {
    auto& chosen = chosenMatch();
    bool first = isFirstButton(), options = type == 1 && !first;
    teamOptions.show(options);
    switch (chosen.GameType) {
    case MULTIPLAYER:
        chosen.GameVsType = first ? VS1 : VS2;
        return;
    case PRIVATE:
        chosen.GameVsType = first ? VS1 : VS2;
        if (chosen.PrivateRoomType != 1) chosen.PrivateRoomType = first ? 0 : 2;
        return;
    default:
        chosen.GameType = first ? offline : TEAM_UP;
        chosen.GameVsType = NONE;
        if (options)
            OnClickTeamOptions(TeamUpEnum::VSDUO);
        else if (!first)
            chosen.TeamUpType = TeamUpEnum::SOLO;
    }
}

void TogglesBtn::OnClickTeamOptions(TeamUpEnum seats) {
    chosenMatch().TeamUpType = seats;
    teamOptions.tick = seats;
}
