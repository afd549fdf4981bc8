#pragma once

#include "shell/popups/PopupAnimation.h"

struct LevelObjectClass;

/// The popup of a level on the map. It shows a preview of the level, or that the level is locked.
class LevelPopup : public PopupAnimation {
public:
    /// Creates the popup of an unlocked level. `bestStars` is the most stars that the player has won there,
    /// or 0.
    LevelPopup(int position, const LevelObjectClass& level, int bestStars);
    /// Creates the popup of a locked level.
    explicit LevelPopup(int position);

    /// A token or an obstacle in the popup's preview of the board. Its position is relative to the middle of
    /// the board.
    struct Piece : Row {
        Prop<std::string> look{*this, "look"}; ///< for a token: "white", "black" or "queen"
        Prop<int> size{*this, "size"};         ///< for an obstacle: its size class
        Prop<double> x{*this, "x"}, z{*this, "z"}, radius{*this, "radius"};
    };

    Prop<bool> locked{*this, "locked", true}, boss{*this, "boss", false};
    Prop<int> stars{*this, "stars", 0};
    Text headingTxt{*this, "headingTxt", "Locked_Level_Title"},
        msgTxt{*this, "msgTxt", "Locked_Level_Message"};
    /// The number of tokens in the level.
    Text tokenText{*this, "tokenText"};
    /// The percentage of players who fail this level. Hidden if it is unknown.
    Text dataText{*this, "dataText"};
    List<Piece> tokens{*this, "tokens"}, obstacles{*this, "obstacles"};
    Button saveBtn{*this, "saveBtn"}, closeBtn{*this, "closeBtn"};
    Text saveText{*this, "saveText", "PLAY"};
};
