#pragma once

#include "match/GameManager.h"
#include "matchui/hud/SpeechBubble.h"
#include "shared/CardButton.h"

/// One player beside the board: who it is, whether it is their turn and how long, and what they potted. It
/// keeps no score; it shows what others tell it.
class PlayerUI : public Group {
public:
    PlayerUI(Node& hud, const char* name, GameManager& match, int seat);

    /// The seat, 0 to 3.
    int playerIndex;

    // --- Who it is

    /// Fills the panel for a new match. No flag without a country; no level where it isn't above 0.
    void InitialSetProfileUI(const std::string& name, const std::string& avatar, const std::string& country,
                             int level);
    void SetNameTxt(const std::string& name);

    Text nameTxt{*this, "nameTxt"};
    /// For the board's frame, where there is room for all of it.
    Text NameOnBoard{*this, "NameOnBoard"};
    Text Levelvalue{*this, "Levelvalue"}, countryflag{*this, "countryflag"};
    Picture avatarImg{*this, "avatarImg"}, frameImage{*this, "frameImage", "brass"};
    CardButton ProfileBtn{*this, "ProfileBtn"};

    // --- The turn

    Prop<bool> ActiveTurn{*this, "ActiveTurn", false};
    /// What is left of its time, 1 to 0.
    Prop<double> ProgressUI{*this, "ProgressUI", 0};

    // --- What was potted

    /// Adds to the tokens of a colour; a token taken back is -1.
    void AddTokens(int kind, int count);
    void SetRedActive(bool hasQueen);
    /// In `FREESTYLE` the points, which the rules keep.
    void refreshPoints();

    struct Counter : Node {
        using Node::Node;
        Prop<int> value{*this, "value", 0};
    };
    Counter blackCoinScore{*this, "blackCoinScore"}, whiteCoinScore{*this, "whiteCoinScore"};
    Node queenCoinScore{*this, "queenCoinScore"};
    /// How many of its colour there are.
    Prop<int> tokens{*this, "tokens", 9};
    /// Points and how many win, "30/160". Shown in `FREESTYLE` only.
    Text totalScoreValue{*this, "totalScoreValue"};

    // --- Online: hearts, and what the players send each other

    /// Turns that ran out cost hearts, three at most. In a match of four the server's record counts them.
    void updateHearts(int lost);
    /// Left; -1 shows none.
    Prop<int> hearts{*this, "hearts", -1};
    /// Says that the player has left or is out; their portrait darkens.
    Text Left_txt{*this, "Left_txt"};
    /// Warns the player at this device that he is out.
    Node LeftTextWarning{*this, "LeftTextWarning"};

    SpeechBubble bubble{*this, "bubble"};

private:
    GameManager& match;
};
