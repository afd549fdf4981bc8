#pragma once

#include "match/rules/Rules.h"
#include "match/rules/Tokens.h"

struct UserStats_Node;

/// A level of the campaign: one player clears a board within a number of shots. Only misses cost shots.
class LevelRules : public Rules {
public:
    /// `board` is what the level laid out; fewer than 1 shot gives 4.
    LevelRules(Tokens::Board board, int numberOfShots);

    Decisions tokenPocketed(int token, int pocket) override;
    void strikerPocketed() override { isStrikerPotted = true; }
    /// The first call opens the level and already costs a shot.
    Decisions shotOver() override;

    // --- The level, as its panel and its boosters read and change it

    /// What lies on the board. Whoever else puts tokens on or off tells it here.
    Tokens::Board board;
    int total_coins_inLvl, totalCoins_left;
    int total_shots_decided_level, totalShotsInaLevel, total_Shots_left;
    /// Turns and misses so far; 0 again when a foul took the last shots.
    int x = 0;
    bool isStartingGame = true; ///< cleared once the first shot can be played
    bool isGameOver = false;
    /// The glove took the token of this shot: a queen needs no cover.
    bool GloveTakeToken = false;

    // --- The shot

    std::vector<int> levelPottedList;
    bool queenObjectRef = false; ///< the queen fell alone and waits for her cover
    bool isStrikerPotted = false, isInFoul = false;
    int turnPottedTotal = 0;
    /// Tokens of consecutive shots, as called out.
    int streakValue = 0;

private:
    void CheckLevelRules(Decisions& decisions);
    bool checkforGameOver(Decisions& decisions);
};

/// Stars that a player has at a level, from 0; none without stats.
int getStarsAtLevel(const UserStats_Node* stats, int level);
