#pragma once

#include "match/teamup/TeamUpRules.h"
#include "platform/Controls.h"

/// The panel of a team beside the board: its two players, the remaining time of the turn, and the team's
/// tokens or points.
class TeamUI : public Group {
public:
    TeamUI(Node& hud, const char* name, const TeamUpRules& rules, int teamId);

    /// One of the team's two players.
    struct Profile : Node {
        using Node::Node;

        Text txt_Name{*this, "txt_Name"};
        Picture img_Player{*this, "img_Player"}, frame{*this, "frame", "silver"};
        Prop<bool> ActiveTurn{*this, "ActiveTurn", false};
        /// Remaining part of the turn's time, from 1 to 0.
        Prop<double> TimeLeft{*this, "TimeLeft", 0};
    };
    /// The team's two players: at seats 0 and 2, or at seats 1 and 3.
    Profile profileA{*this, "profileA"}, profileB{*this, "profileB"};

    /// Shows the team's current tokens or points.
    void UpdateCoins();
    /// Returns the number of tokens that the team has pocketed, or its points in `FREESTYLE`.
    int score() const;

    /// The team's number of tokens, such as "5", or its points and the target, such as "90/160".
    Text txt_totalCoin{*this, "txt_totalCoin"};
    Node whiteCoin{*this, "whiteCoin"}, blackCoin{*this, "blackCoin"}, queenCoin{*this, "queenCoin"};

private:
    bool showsPoints() const { return !whiteCoin.shown() && !blackCoin.shown(); }

    const TeamUpRules& rules;
    const int teamId;
};
