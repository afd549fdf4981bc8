#pragma once

#include "competition/boards/LeaderBoardUIHandler.h"
#include "competition/leagues/LeagueLeaderBoard.h"
#include "platform/Screen.h"

/// The screen with the weekly league race and the leaderboards. It is a scene of its own, or a popup over
/// another screen, such as the result of a match.
class LeagueAndLeaderCanvas : public Screen {
public:
    explicit LeagueAndLeaderCanvas(Layer layer = Layer::Scene);

    enum class Tab { League, Boards };
    Prop<Tab> tab{*this, "tab"};
    Button leagueButton{*this, "leagueButton"}, leaderButton{*this, "leaderButton"};
    Text leagueText{*this, "leagueText", "league"}, leaderText{*this, "leaderText", "league_boards"};
    Button backBtn{*this, "backBtn"};
    /// Lets the player start or continue an online match.
    Button playBtn{*this, "playBtn"};
    Text playText{*this, "playText", "PLAY"};

    LeagueLeaderBoard league{*this};
    LeaderBoardUIHandler boards{*this};

    bool back() override;

private:
    void open(Tab newTab);
};
