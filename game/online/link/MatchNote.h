#pragma once

#include "platform/Controls.h"
#include "platform/Screen.h"

/// A line of text over the board that tells the player what an online match is waiting for, such as the
/// server or the other player.
class MatchNote : public Screen {
public:
    MatchNote() : Screen("MatchNote", Layer::Toast) { hide(); }

    Text text{*this, "text"};

    void showTerm(const std::string& term) {
        text.term(term, {{"n", "\n"}}); // the translations can contain "n" as a line break
        show();
    }
};
