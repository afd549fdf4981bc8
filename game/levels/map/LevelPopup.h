#pragma once

#include "shell/popups/PopupAnimation.h"

struct LevelObjectClass;

/// What a level is, before it is played; or that it is locked.
class LevelPopup : public PopupAnimation {
public:
    /// Of a level that can be played, and has been won with `best` stars or not yet.
    LevelPopup(int position, const LevelObjectClass& level, int best);
    /// Of a locked one.
    explicit LevelPopup(int position);

    /// A token or an obstacle of the board's picture, from the middle of the board.
    struct Piece : Row {
        Prop<std::string> look{*this, "look"}; ///< a token's: "white", "black" or "queen"
        Prop<int> size{*this, "size"};         ///< an obstacle's
        Prop<double> x{*this, "x"}, z{*this, "z"}, radius{*this, "radius"};
    };

    Prop<bool> locked{*this, "locked", true}, boss{*this, "boss", false};
    Prop<int> stars{*this, "stars", 0};
    Text headingTxt{*this, "headingTxt", "Locked_Level_Title"},
        msgTxt{*this, "msgTxt", "Locked_Level_Message"};
    /// How many tokens there are.
    Text tokenText{*this, "tokenText"};
    /// How many players fail here; hidden where that isn't known.
    Text dataText{*this, "dataText"};
    List<Piece> tokens{*this, "tokens"}, obstacles{*this, "obstacles"};
    Button saveBtn{*this, "saveBtn"}, closeBtn{*this, "closeBtn"};
    Text saveText{*this, "saveText", "PLAY"};
};
