#pragma once

#include "platform/Controls.h"

/// A banner of two halves that close over the board, for who tries out what a callout could look like. Those
/// of a match are `Callouts`.
class GameToast : public Group {
public:
    GameToast(Node& parent, const char* name);

    /// Shows it for a moment. Its colour goes by the text.
    void ShowToast(const std::string& words);
    void HideToast();

    Text text{*this, "text"};
    /// Beside it: what streaks count, and a sigh.
    Text text2{*this, "text2"}, _oopsText{*this, "_oopsText", "oops"};
    /// "red", "purple", "magenta" or "gold".
    Prop<std::string> look{*this, "look"};
    Prop<bool> fantasticParticle{*this, "fantasticParticle", false};
};
