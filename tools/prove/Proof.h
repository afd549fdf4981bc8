#pragma once

#include "board/LevelObjectClass.h"
#include "prove/ModelPlayers.h"

/// A level, and the moves that its designers intended for it. The app doesn't use these moves.
struct Design {
    LevelObjectClass level;
    /// The moves that players should need to solve the level.
    Moves intendedMoves;

    /// Returns a hash of the level without its intended moves. If the hash has changed, the level must be
    /// verified again.
    std::string fingerprint() const;
};

/// Reads the levels and their intended moves. Throws a `std::runtime_error` if the file is invalid.
std::vector<Design> readDesigns(const std::string& file);

/// The results of playing a level: a row of the table `proofs.tsv`.
struct Proof {
    static constexpr int Games = 200;

    std::string fingerprint;
    int tokens = 0, obstacles = 0, allowedShots = 0;
    /// `neededMoves` and `easeWithoutNeeded` are the same as in `Solver::Result`.
    Moves neededMoves;
    double easeWithoutNeeded = 0;
    /// The shots of the easiest solution, or empty if no solution was found.
    std::vector<Shot> solution;
    float narrowestWindow = 0;
    int stars = 0;
    ModelPlayers::Score middling, good, blind;
};

/// Verifies a level. `levelPosition` is the level's position in the campaign.
Proof prove(const Design& design, int levelPosition);

/// Returns the text of `proofs.tsv`: a line of headings, then a line for each level, with tabs between the
/// columns.
std::string tableText(const std::vector<Proof>& proofs);
/// Reads `proofs.tsv`. Stops at the first line that isn't valid.
std::vector<Proof> readTable(const std::string& file);
