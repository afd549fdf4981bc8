#pragma once

#include "shell/home/HomeEntry.h"
#include "shell/popups/PopupAnimation.h"

struct ChosenMatch;

/// Disc pool's own ways to start: each begins at once, with the looks and the strength that were chosen last.
class DiscPoolPopup : public PopupAnimation {
public:
    DiscPoolPopup();

    Text title{*this, "title", "Disc_pool"};
    Button closeBtn{*this, "closeBtn"};
    Group ways{*this, "ways"};

private:
    void add(const char* name, const char* picture, const char* term, const ChosenMatch& match);
};
