#pragma once

#include "match/teamup/TeamUpRules.h"
#include "platform/Controls.h"

/// A team beside the board: its two players, whose turn it is and for how long, and what the team potted.
class TeamUI : public Group {
public:
    TeamUI(Node& hud, const char* name, const TeamUpRules& rules, int teamId);

    /// One of the two players.
    struct Profile : Node {
        using Node::Node;

        Text txt_Name{*this, "txt_Name"};
        Picture img_Player{*this, "img_Player"}, frame{*this, "frame", "silver"};
        Prop<bool> ActiveTurn{*this, "ActiveTurn", false};
        /// What is left of the turn's time, 1 to 0.
        Prop<double> TimeLeft{*this, "TimeLeft", 0};
    };
    /// Seats 0 and 2, or 1 and 3.
    Profile profileA{*this, "profileA"}, profileB{*this, "profileB"};

    /// Shows what the team has by now.
    void UpdateCoins();
    /// Its tokens, or points.
    int total() const;

    /// Tokens, or points and how many win: "90/160".
    Text txt_totalCoin{*this, "txt_totalCoin"};
    Node whiteCoin{*this, "whiteCoin"}, blackCoin{*this, "blackCoin"}, queenCoin{*this, "queenCoin"};

private:
    bool showsPoints() const { return !whiteCoin.shown() && !blackCoin.shown(); }

    const TeamUpRules& rules;
    const int teamId;
};
