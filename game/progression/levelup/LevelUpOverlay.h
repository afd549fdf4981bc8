#pragma once

#include "shell/popups/PopupAnimation.h"

/// The feast for a new level: its medal over everything. A tap ends it.
class LevelUpOverlay : public PopupAnimation {
public:
    explicit LevelUpOverlay(int reached);

    Prop<int> level{*this, "level"};
    Text title{*this, "title", "Level_up"};
    Button btnLike{*this, "btnLike"};
    Text likeText{*this, "likeText", "Continue"};
    Button goOn{*this, "goOn"};

    /// All of it flies away, and then it is gone.
    Prop<bool> flies{*this, "flies"};
    void ClosePopup() override;
    bool takesTouches() const override { return !flies && PopupAnimation::takesTouches(); }
};
