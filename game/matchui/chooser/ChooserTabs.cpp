#include "matchui/chooser/ChooserTabs.h"

#include "records/Room.h"
#include "shared/prefs/RoomPrefs.h"

using enum GameTypeEnum;
using enum GameVSTypeEnum;

TogglesBtn::TeamOptions::TeamOptions(Node& tabs) : Group(tabs, "teamOptions") { hide(); }

TogglesBtn::TogglesBtn(Node& chooser, ChosenMatch& match) : Group(chooser, "togglesBtn"), match(match) {
    Btn_1_Text = "1 vs 1";
    Btn_2_Text = "2 vs 2";
    tabs.onChange = [this](int) {
        updateMatch();
        onChange();
    };
    // In an offline team match, the player chooses which seats the computer plays.
    auto connectOption = [this](Button& button, TeamUpEnum seats) {
        button.onClick = [this, seats] { OnClickTeamOptions(seats); };
    };
    connectOption(teamOptions.DUO, TeamUpEnum::DUO);       // two partners against the computer
    connectOption(teamOptions.VSSOLO, TeamUpEnum::VSSOLO); // two opponents, each with a computer partner
    connectOption(teamOptions.VSDUO, TeamUpEnum::VSDUO);   // four people
}

void TogglesBtn::selectTab(int chooserType) {
    type = chooserType;
    bool isOnline = match.GameType == MULTIPLAYER || match.GameType == PRIVATE;
    bool isFriendsTeam = match.GameType == PRIVATE && match.PrivateRoomType == Room::Pair;
    bool isClosed = match.GameType == MULTIPLAYER && !Prefs::Is2VS2Active;
    // Offline, the first tab selects this kind of match. If the popup opens with a team match, it is the
    // popup for `LOCAL` matches.
    offlineType = match.IsLocalType() || match.IsTeamUpMode() ? LOCAL : COMPUTER;

    _2Vs2ComingSoon.show(isClosed);
    Tab_1.show(!isFriendsTeam);
    // The first tab is for two players. `IsComingFromBetRoom` is 2 if the player comes from `BetRoomUI` for
    // four players.
    bool comesFromTeams = isOnline && !isClosed && Prefs::IsComingFromBetRoom == 2;
    bool isFirstTab = !isFriendsTeam && !match.IsTeamUpMode() && !comesFromTeams;
    tabs.select(isFirstTab ? 0 : 1);
    if (isClosed) Tab_2.interactable = false;
    updateMatch();
}

/// Sets the number of players in `match` when the player has selected a tab.
void TogglesBtn::updateMatch() {
    constexpr int LocalChooser = 1; // `ChooseModePopUp::Local`
    bool isFirstTab = isFirstButton(), hasTeamOptions = type == LocalChooser && !isFirstTab;
    teamOptions.show(hasTeamOptions);
    switch (match.GameType) {
    case MULTIPLAYER:
        match.GameVsType = isFirstTab ? VS1 : VS2;
        return;
    case PRIVATE:
        match.GameVsType = isFirstTab ? VS1 : VS2;
        if (match.PrivateRoomType != Room::Pair)
            match.PrivateRoomType = isFirstTab ? Room::Duel : Room::Teams;
        return;
    default:
        match.GameType = isFirstTab ? offlineType : TEAM_UP;
        if (hasTeamOptions)
            OnClickTeamOptions(TeamUpEnum::VSDUO); // four people, unless the player chooses another option
        else if (!isFirstTab)
            match.TeamUpType = TeamUpEnum::SOLO; // the computer plays the other three seats
    }
}

void TogglesBtn::OnClickTeamOptions(TeamUpEnum seats) {
    match.TeamUpType = seats;
    teamOptions.tick = seats;
}
