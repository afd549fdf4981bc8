#pragma once

#include "prove/TrialBoard.h"

#include <map>

/// A shot that pockets something, and how exact it has to be.
struct Option {
    Trace trace;
    Moves moves;
    /// The degrees within which it does the same.
    float window = 0;

    /// From 0 to 1; a half for a window that a middling player hits two times in three.
    double ease() const;
};

/// Clears a board without a miss and without a booster.
struct Solution {
    std::vector<const Option*> shots;
    /// The product of its shots'; 0 where there is no solution.
    double ease = 0;
    int stars = 0;
};

/// Looks for the easiest way through a level by playing it.
class Solver {
public:
    /// From each position, about.
    static constexpr int Shots = 1000;
    /// A move is needed if the easiest solution without it has no more than this share of the ease.
    static constexpr double Needed = 0.6;

    /// `position` is the level's in the campaign.
    Solver(TrialBoard& board, int position) : board(board), position(position) {}

    struct Result {
        Solution easiest;
        Moves needs;
        /// Of the needed move that is best done without: the share of the ease that is left then.
        double without = 0;
    };
    /// Its shots belong to the solver.
    Result solve();

private:
    Solution easiestWithout(Moves forbidden);
    const std::vector<Option>& options(const Position& from);
    std::vector<Option> tryShots(const Position& from);
    bool measure(const Position& from, Option& option);

    TrialBoard& board;
    const int position;
    std::map<std::string, std::vector<Option>> known;
};
