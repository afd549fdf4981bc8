#pragma once

#include "prove/TrialBoard.h"

#include <map>

/// A shot that pockets a token, with the precision that it needs.
struct Option {
    Trace trace;
    Moves moves;
    /// The range of angles, in degrees, in which the shot has the same result.
    float window = 0;

    /// Returns how easy the shot is, from 0 to 1. At 0.5, an average player succeeds two times in three.
    double ease() const;
};

/// The shots that clear a board without a miss and without boosters.
struct Solution {
    std::vector<const Option*> shots;
    /// The product of `Option::ease` of all shots, or 0 if there is no solution.
    double ease = 0;
    int stars = 0;
};

/// Looks for the easiest solution of a level by playing the level.
class Solver {
public:
    /// The solver plays about this many shots from each position: first to find good shots, then to measure
    /// their precision.
    static constexpr int Shots = 1000;
    /// A level needs a move if avoiding it lowers the ease of the best solution to this fraction or less.
    static constexpr double NeededShare = 0.6;

    /// `levelPosition` is the level's position in the campaign.
    Solver(TrialBoard& board, int levelPosition) : board(board), levelPosition(levelPosition) {}

    struct Result {
        Solution easiest;
        Moves neededMoves;
        /// The ease of the best solution that avoids one of the needed moves, relative to `easiest`.
        double easeWithoutNeeded = 0;
    };
    /// Solves the level. The shots in the result are valid as long as the solver exists.
    Result solve();

private:
    Solution easiestWithout(Moves forbidden);
    const std::vector<Option>& findOptions(const Position& from);
    std::vector<Option> tryShots(const Position& from);
    bool measureWindow(const Position& from, Option& option);

    TrialBoard& board;
    const int levelPosition;
    std::map<std::string, std::vector<Option>> cachedOptions;
};
