#pragma once

#include "shell/home/HomeEntry.h"
#include "shell/popups/PopupAnimation.h"

struct ChosenMatch;

/// Lets the player start a match of disc pool. The match begins without further questions, with the board
/// design and the opponent's strength that were chosen last.
class DiscPoolPopup : public PopupAnimation {
public:
    DiscPoolPopup();

    Text title{*this, "title", "Disc_pool"};
    Button closeBtn{*this, "closeBtn"};
    Group ways{*this, "ways"};

private:
    void add(const char* name, const char* picture, const char* term, const ChosenMatch& match);
};
