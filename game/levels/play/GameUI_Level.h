#pragma once

#include "levels/play/ExtraStricker.h"
#include "levels/play/Glove.h"
#include "matchui/hud/MatchUI.h"

/// Leads a level of the campaign and shows how it stands: lays it out, brings its boosters, books a win the
/// moment it is decided, and hands over to the result.
class GameUI_Level : public MatchUI, public LevelHud {
public:
    GameUI_Level(GameManager& match, int position, LevelObjectClass layout);

    Text levelNumber{*this, "levelNumber"};
    /// How many of those who came here have not won; hidden where nobody knows.
    Text failedDataText{*this, "failedDataText"};
    Prop<bool> isBoss{*this, "isBoss", false};
    /// Announces a boss, while the player may already shoot.
    Node banner{*this, "banner"};

    /// Shots that are left, and the most that there have been.
    Prop<int> totalLife{*this, "totalLife", 0}, mostLife{*this, "mostLife", 0};
    /// For a moment after a shot: how many strikers it broke, or that it cost none.
    Prop<int> breaking{*this, "breaking", 0};
    Text freeShot{*this, "freeShot", "Level_free_shot"};
    Text shotRule{*this, "shotRule", "Level_shot_rule"};
    /// The number of tokens that are left, of all colours.
    Prop<int> totalCoins{*this, "totalCoins", 0};
    /// True if `totalCoins` includes tokens of that kind. After a win, these keep their last values.
    Prop<bool> hasBlack{*this, "hasBlack", true}, hasWhite{*this, "hasWhite", false},
        hasQueen{*this, "hasQueen", false};

    /// How far the bar is to be filled, 0 to 1, and where its stars stand.
    Prop<double> progressValue{*this, "progressValue", 0};
    Prop<std::vector<double>> starMarks{*this, "starMarks", {0.35, 0.65, 1}};
    /// 0 until a win is shown.
    Prop<int> starsEarned{*this, "starsEarned", 0};
    /// The player's own, as which shots are drawn.
    Prop<std::string> strikerLook{*this, "strikerLook", gameManager.board.strikers[0]->look};

    Glove glove{*this, gameManager};
    ExtraStricker extraStricker{*this, gameManager};

    // --- As the match tells it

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
    void nextTurn();
    void Remove_GloveAndLife();

    void decided();
    void showResult() override;
    void askToLeave(ExitPopup& popup) const override;
    void leaveMatch() override;
    void leave(bool isReported);

    // A level has no seats, no clock, and an end of its own.
    void setProfile() override {}
    void bounceProfile(int) override {}
    void bounceOpponentProfile() override {}
    void addTokens(int, int, int) override {}
    void setQueen(int) override {}
    void setProgress(int, double) override {}
    void gameOver() override {}

    const int position;
    const LevelObjectClass layout;
    /// Rolled with the opening turn change.
    std::optional<BoosterChances> chances;
    /// A new player's first level, until it is won.
    bool isTutorial = false;
    bool owesFirstStrike = false;
    /// The shot under way has cost nothing so far.
    bool isShotFree = false;
    /// What the win was booked with; 0 without one.
    int stars = 0;
};
