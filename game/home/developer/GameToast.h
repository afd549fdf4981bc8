#pragma once

#include "platform/Controls.h"

/// A large banner with which developers try out announcements. Matches use `Callouts` instead.
class GameToast : public Group {
public:
    GameToast(Node& parent, const char* name);

    /// Shows the banner for a moment. Its colour depends on the text.
    void ShowToast(const std::string& message);
    void HideToast();

    Text text{*this, "text"};
    /// `text2` is the number of a streak, such as "X 3". `_oopsText` is only visible if the banner says
    /// "oops".
    Text text2{*this, "text2"}, _oopsText{*this, "_oopsText", "oops"};
    /// The colour: "red", "purple", "magenta" or "gold".
    Prop<std::string> look{*this, "look"};
    Prop<bool> fantasticParticle{*this, "fantasticParticle", false};
};
