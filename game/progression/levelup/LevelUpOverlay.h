#pragma once

#include "shell/popups/PopupAnimation.h"

/// A full-screen animation with a medal that congratulates the player on a new level. A tap closes it.
class LevelUpOverlay : public PopupAnimation {
public:
    explicit LevelUpOverlay(int newLevel);

    Prop<int> level{*this, "level"};
    Text title{*this, "title", "Level_up"};
    Button btnLike{*this, "btnLike"};
    Text likeText{*this, "likeText", "Continue"};
    Button goOn{*this, "goOn"};

    /// True while the closing animation moves everything off the screen.
    Prop<bool> flies{*this, "flies"};
    void ClosePopup() override;
    bool takesTouches() const override { return !flies && PopupAnimation::takesTouches(); }
};
