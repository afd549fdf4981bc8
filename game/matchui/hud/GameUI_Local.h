#pragma once

#include "matchui/hud/GameUI.h"

/// The HUD of an offline match of two players, against the computer or a friend.
class GameUI_Local : public GameUI {
public:
    explicit GameUI_Local(GameManager& match) : GameUI(match) {}

    /// Celebrates the winner, then opens the result screen.
    void gameOver() override;

private:
    void started() override;
};
