#pragma once

#include "matchui/hud/GameUI.h"

/// The match of two seats at one device, against the computer or a friend.
class GameUI_Local : public GameUI {
public:
    explicit GameUI_Local(GameManager& match) : GameUI(match) {}

    /// Cheers whoever won, then opens the result.
    void gameOver() override;

private:
    void started() override;
};
