#pragma once

#include "matchui/GameUI.h"

/// The match of two seats at one device, against the computer or a friend.
class GameUI_Local : public GameUI {
public:
    explicit GameUI_Local(GameManager& match);

    Button powerUpBtn{*this, "powerUpBtn"};
    /// What has been let off so far.
    Prop<int> confetti{*this, "confetti", 0};

    /// Cheers whoever won, then opens the result.
    void gameOver() override;

private:
    void started() override;
    void disabled() override { cancel("ShowGameOver"); }
    void ShowGameOver();
};

/// Makes the scenes of this folder known.
void installMatchUi(App& app);
