#pragma once

#include "board/Tokens.h"
#include "rules/Rules.h"

struct UserStats_Node;

/// A level of the campaign: one player clears a board within a number of shots. Shots that pocket something
/// are free, a miss costs one, a pocketed striker two and the tokens of the shot.
class LevelRules : public Rules {
public:
    /// `board` is what the level laid out; fewer than 1 shot gives 4.
    LevelRules(Tokens::Board board, int numberOfShots);

    Decisions tokenPocketed(int token, int pocket) override;
    void strikerPocketed() override { isStrikerPotted = true; }
    /// The first call opens the level, which already costs a shot.
    Decisions shotOver() override;
    bool runsOnTime() const override { return false; }

    /// The glove carries a token off, before the shot is over.
    void gloveTook(int token);

    /// What a win now is worth, 1 to 3: by the shots that are left for the tokens that there were.
    int starsEarned() const {
        return 1 + (total_Shots_left > total_coins_inLvl / 4) + (total_Shots_left > total_coins_inLvl / 2);
    }

    // --- The level, as its panel and its boosters read and change it

    /// What lies on the board. Whoever else puts tokens on or off tells it here.
    Tokens::Board board;
    int total_coins_inLvl, totalCoins_left;
    /// Returns the tokens that `totalCoins_left` counts. These include tokens that the current shot has
    /// potted, and a queen that isn't covered yet.
    Tokens::Board countedTokens() const;
    int total_shots_decided_level, totalShotsInaLevel, total_Shots_left;
    /// Above 0 a lost shot is shown; counts turns and misses.
    int x = 0;
    bool isGameOver = false;
    /// The glove took the token of this shot: a queen needs no cover.
    bool GloveTakeToken = false;

    // --- The shot

    std::vector<int> levelPottedList;
    bool queenObjectRef = false; ///< the queen fell alone and waits for her cover
    bool isStrikerPotted = false;
    int turnPottedTotal = 0;
    /// Tokens of consecutive shots; one that was called out as the longest starts anew.
    int streakValue = 0;

private:
    void start();
    void foul();
    void score();
    void praise(bool queenFell);
    void CheckLevelRules();
    bool isOver();
    void goOn();
    void returnToken(int token);
    void decide(Decision decision) { decisions.push_back(std::move(decision)); }

    bool started = false;
    Decisions decisions;
};

/// Stars that a player has at a level, from 0; none without stats.
int getStarsAtLevel(const UserStats_Node* stats, int level);
