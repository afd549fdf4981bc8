#pragma once

#include "platform/Controls.h"
#include "platform/Screen.h"

/// One line over the board that says what an online match is waiting for: its server, the other player.
class MatchNote : public Screen {
public:
    MatchNote() : Screen("MatchNote", Layer::Toast) { hide(); }

    Text text{*this, "text"};

    void say(const std::string& term) {
        text.term(term, {{"n", "\n"}});
        show();
    }
};
