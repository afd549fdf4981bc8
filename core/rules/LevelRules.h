#pragma once

#include "board/Tokens.h"
#include "rules/Rules.h"

struct UserStats_Node;

/// The rules of a campaign level: one player has to clear the board within a number of shots. A shot that
/// pockets a token is free, and a miss costs one shot. Pocketing the striker costs two shots, and the tokens
/// of that shot go back.
class LevelRules : public Rules {
public:
    /// `board` contains the tokens of the level. The player gets `numberOfShots - 1` shots, but at least one.
    /// If `numberOfShots` is below 1, the player gets 3 shots.
    LevelRules(Tokens::Board board, int numberOfShots);

    Decisions tokenPocketed(int token, int pocket) override;
    void strikerPocketed() override { isStrikerPotted = true; }
    /// Must also be called once before the player's first shot, to start the level.
    Decisions shotOver() override;
    bool hasTimeLimit() const override { return false; }

    /// Call this when the glove, a booster, has removed a token from the board before the shot is over.
    void removeByGlove(int token);

    /// Returns the stars for a win at this moment, 1 to 3. More remaining shots earn more stars.
    int starsEarned() const {
        return 1 + (total_Shots_left > total_coins_inLvl / 4) + (total_Shots_left > total_coins_inLvl / 2);
    }

    // --- State of the level. The panel and the boosters read and change it.

    /// The tokens on the board. Other code that adds or removes tokens must update this set.
    Tokens::Board board;
    int total_coins_inLvl, totalCoins_left;
    /// Returns the tokens that the panel counts as left. Tokens pocketed in this shot and an uncovered queen
    /// are included.
    Tokens::Board remainingTokens() const;
    int total_shots_decided_level, totalShotsInaLevel, total_Shots_left;
    bool isGameOver = false;
    /// True if the glove, a booster, has removed a token during this shot. That token covers a queen who is
    /// pocketed by the same shot.
    bool GloveTakeToken = false;

    // --- State of the current shot

    std::vector<int> levelPottedList;
    bool queenObjectRef = false; ///< the queen was pocketed alone, and must be covered by the next shot
    bool isStrikerPotted = false;
    int turnPottedTotal = 0;
    /// Number of tokens pocketed in consecutive shots. Restarts at 0 when it reaches `LongestStreak`.
    int streakValue = 0;

private:
    void startLevel();
    void handleFoul();
    void handleFairShot();
    void updateStreak(bool isQueenPotted);
    void CheckLevelRules();
    bool endIfOver();
    void prepareNextShot();
    void returnToken(int token);
    void decide(Decision decision) { decisions.push_back(std::move(decision)); }

    bool isStarted = false;
    Decisions decisions;
};

/// Returns the stars that a player has earned in a level. Levels are counted from 0. Returns 0 if `stats` is
/// null.
int getStarsAtLevel(const UserStats_Node* stats, int level);
