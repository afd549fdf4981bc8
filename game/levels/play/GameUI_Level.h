#pragma once

#include "levels/play/ExtraStricker.h"
#include "levels/play/Glove.h"
#include "matchui/hud/MatchUI.h"

/// Runs a level of the campaign and shows its progress. At the end, it saves a win and opens the result
/// screen.
class GameUI_Level : public MatchUI, public LevelHud {
public:
    GameUI_Level(GameManager& match, int position, LevelObjectClass layout);

    Text levelNumber{*this, "levelNumber"};
    /// The percentage of players who fail this level. Hidden if it is unknown.
    Text failedDataText{*this, "failedDataText"};
    Prop<bool> isBoss{*this, "isBoss", false};
    /// Announces a boss level. The player can already shoot while this banner is visible.
    Node banner{*this, "banner"};

    /// The number of shots left, and its highest value in this level so far.
    Prop<int> totalLife{*this, "totalLife", 0}, mostLife{*this, "mostLife", 0};
    /// The number of shots that the player has just lost by a miss or a foul. Each is shown as a breaking
    /// striker.
    Prop<int> breaking{*this, "breaking", 0};
    Text freeShot{*this, "freeShot", "Level_free_shot"};
    Text shotRule{*this, "shotRule", "Level_shot_rule"};
    /// The number of tokens that are left, of all colours.
    Prop<int> totalCoins{*this, "totalCoins", 0};
    /// The kinds of tokens that are left. When the last token is gone, the value for its kind stays true.
    Prop<bool> hasBlack{*this, "hasBlack", true}, hasWhite{*this, "hasWhite", false},
        hasQueen{*this, "hasQueen", false};

    /// How far the progress bar is filled, from 0 to 1. `starMarks` has the positions of its three stars.
    Prop<double> progressValue{*this, "progressValue", 0};
    Prop<std::vector<double>> starMarks{*this, "starMarks", {0.35, 0.65, 1}};
    /// The number of stars won. 0 until the screen shows a win.
    Prop<int> starsEarned{*this, "starsEarned", 0};
    /// The appearance of the player's striker. The remaining shots are drawn with it, too.
    Prop<std::string> strikerLook{*this, "strikerLook", gameManager.board.strikers[0]->look};

    Glove glove{*this, gameManager};
    ExtraStricker extraStricker{*this, gameManager};

    // --- Called by the match

    void showCounts(int shotsLeft, int tokensLeft) override;
    void breakStriker() override;
    void UpdateProgress(double value) override { progressValue = value; }
    void ApplyExtraLife_On_TurnChange() override;
    void gameOverChallenges(bool won) override;
    bool Check_GloveAnim_Complete() const override { return glove.isBusy() || extraStricker.isBusy(); }

private:
    void started() override;
    void lateFrame() override;
    void showLevelUI();
    void ResetTotalLife();
    void showFreeShot();
    void Remove_GloveAndLife();

    void finishLevel();
    void showResult() override;
    void setLeaveTexts(ExitPopup& popup) const override;
    void leaveMatch() override;
    void leaveLevel(bool shouldReport);

    // These functions do nothing, because a level has no panels for players, no clock, and a result screen of
    // its own.
    void setProfile() override {}
    void bounceProfile(int) override {}
    void bounceOpponentProfile() override {}
    void addTokens(int, int, int) override {}
    void setQueen(int) override {}
    void setProgress(int, double) override {}
    void gameOver() override {}

    const int position;
    const LevelObjectClass layout;
    /// Decides which boosters appear. Empty before the first turn.
    std::optional<BoosterChances> boosterChances;
    /// True if this is a new player's first level, and it isn't won yet.
    bool isTutorial = false;
    bool mustLogFirstStrike = false;
    /// True if the current shot hasn't reduced the number of remaining shots.
    bool isShotFree = false;
    /// The stars saved for the win. 0 if the level isn't won.
    int stars = 0;
};
