#include "matchui/chooser/ChooserTabs.h"

#include "shared/prefs/RoomPrefs.h"

using enum GameTypeEnum;
using enum GameVSTypeEnum;

TogglesBtn::TeamOptions::TeamOptions(Node& tabs) : Group(tabs, "teamOptions") { hide(); }

TogglesBtn::TogglesBtn(Node& chooser, ChosenMatch& match) : Group(chooser, "togglesBtn"), match(match) {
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
    bool online = match.GameType == MULTIPLAYER || match.GameType == PRIVATE;
    bool friends = match.GameType == PRIVATE && match.PrivateRoomType == 1;
    bool closed = match.GameType == MULTIPLAYER && !Prefs::Is2VS2Active;
    offline = match.IsLocalType() || match.IsTeamUpMode() ? LOCAL : COMPUTER;

    _2Vs2ComingSoon.show(closed);
    Tab_1.show(!friends);
    // The first tab is for two players. `IsComingFromBetRoom` is 2 if the player comes from `BetRoomUI` for
    // four players.
    bool first = !friends && !match.IsTeamUpMode() && (!online || closed || Prefs::IsComingFromBetRoom != 2);
    tabs.set(first ? 0 : 1);
    if (closed) Tab_2.interactable = false;
    write();
}

void TogglesBtn::write() {
    bool first = isFirstButton(), options = type == 1 && !first;
    teamOptions.show(options);
    switch (match.GameType) {
    case MULTIPLAYER:
        match.GameVsType = first ? VS1 : VS2;
        return;
    case PRIVATE:
        match.GameVsType = first ? VS1 : VS2;
        if (match.PrivateRoomType != 1) match.PrivateRoomType = first ? 0 : 2;
        return;
    default:
        match.GameType = first ? offline : TEAM_UP;
        if (options)
            OnClickTeamOptions(TeamUpEnum::VSDUO);
        else if (!first)
            match.TeamUpType = TeamUpEnum::SOLO;
    }
}

void TogglesBtn::OnClickTeamOptions(TeamUpEnum seats) {
    match.TeamUpType = seats;
    teamOptions.tick = seats;
}
