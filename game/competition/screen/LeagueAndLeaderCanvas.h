#pragma once

#include "competition/boards/LeaderBoardUIHandler.h"
#include "competition/leagues/LeagueLeaderBoard.h"
#include "platform/Screen.h"

/// The race of the week, and the lists of who has won most. A scene of its own; over another one, as after a
/// match, its button goes back there.
class LeagueAndLeaderCanvas : public Screen {
public:
    explicit LeagueAndLeaderCanvas(Layer layer = Layer::Scene);

    enum class Tab { League, Boards };
    Prop<Tab> tab{*this, "tab"};
    Button leagueButton{*this, "leagueButton"}, leaderButton{*this, "leaderButton"};
    Text leagueText{*this, "leagueText", "league"}, leaderText{*this, "leaderText", "league_boards"};
    Button backBtn{*this, "backBtn"};
    /// From the boards to the next match; not over one that has just ended.
    Button playBtn{*this, "playBtn"};
    Text playText{*this, "playText", "PLAY"};

    LeagueLeaderBoard league{*this};
    LeaderBoardUIHandler boards{*this};

    bool back() override;

private:
    void open(Tab which);
};
