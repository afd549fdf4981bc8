#pragma once

#include "match/GameManager.h"
#include "matchui/hud/SpeechBubble.h"
#include "shared/CardButton.h"

/// The panel of one player beside the board: name, remaining time of the turn, and pocketed tokens. The panel
/// computes no scores.
class PlayerUI : public Group {
public:
    PlayerUI(Node& hud, const char* name, GameManager& match, int seat);

    /// The seat, 0 to 3.
    int playerIndex;

    // --- The player

    /// Fills the panel for a new match. An empty `country` hides the flag, and a `level` of 0 hides the
    /// level.
    void InitialSetProfileUI(const std::string& name, const std::string& avatar, const std::string& country,
                             int level);
    void SetNameTxt(const std::string& name);

    Text nameTxt{*this, "nameTxt"};
    /// The full name. Shown on the frame of the board, where there is more space.
    Text NameOnBoard{*this, "NameOnBoard"};
    Text Levelvalue{*this, "Levelvalue"}, countryflag{*this, "countryflag"};
    Picture avatarImg{*this, "avatarImg"}, frameImage{*this, "frameImage", "brass"};
    CardButton ProfileBtn{*this, "ProfileBtn"};

    // --- The turn

    Prop<bool> ActiveTurn{*this, "ActiveTurn", false};
    /// Remaining part of the turn's time, from 1 to 0.
    Prop<double> ProgressUI{*this, "ProgressUI", 0};

    // --- Pocketed tokens

    /// Adds to the number of tokens of a colour. `count` is -1 if a token returns to the board.
    void AddTokens(int kind, int count);
    void SetRedActive(bool hasQueen);
    /// Reads the points from the rules. They are shown in `FREESTYLE` only.
    void refreshPoints();

    struct Counter : Node {
        using Node::Node;
        Prop<int> value{*this, "value", 0};
    };
    Counter blackCoinScore{*this, "blackCoinScore"}, whiteCoinScore{*this, "whiteCoinScore"};
    Node queenCoinScore{*this, "queenCoinScore"};
    /// Number of tokens of the player's colour at the start of the match.
    Prop<int> tokens{*this, "tokens", 9};
    /// Points, and the points needed to win, such as "30/160". Shown in `FREESTYLE` only.
    Text totalScoreValue{*this, "totalScoreValue"};

    // --- Online: hearts, and messages between players

    /// Shows how many of the three hearts are left. A player loses a heart with each turn that runs out of
    /// time.
    void updateHearts(int lostHearts);
    /// Number of hearts left. -1 shows no hearts.
    Prop<int> hearts{*this, "hearts", -1};
    /// Shows that the player has left or is out. The player's portrait is darkened then.
    Text Left_txt{*this, "Left_txt"};
    /// Warns the player at this device that they are out of the match.
    Node LeftTextWarning{*this, "LeftTextWarning"};

    SpeechBubble bubble{*this, "bubble"};

private:
    GameManager& match;
};
