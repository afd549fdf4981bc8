#pragma once

#include "board/LevelObjectClass.h"
#include "prove/ModelPlayers.h"

/// A level with what its makers say of it, and the game passes over.
struct Design {
    LevelObjectClass level;
    /// The moves that it is about.
    Moves idea;

    /// Changes with all that a proof depends on.
    std::string fingerprint() const;
};

/// Throws what is wrong with the file.
std::vector<Design> readDesigns(const std::string& file);

/// What playing a level has shown: a row of the table.
struct Proof {
    static constexpr int Games = 200;

    std::string fingerprint;
    int tokens = 0, obstacles = 0, shots = 0;
    /// As `Solver::Result` has them.
    Moves needs;
    double without = 0;
    /// Of the easiest solution; no shots where none was found.
    std::vector<Shot> solution;
    float narrowest = 0;
    int stars = 0;
    ModelPlayers::Score middling, good, blind;
};

/// `position` is the level's in the campaign.
Proof prove(const Design& design, int position);

/// A line for each level, under a line of headings; tabs part the columns.
std::string tableText(const std::vector<Proof>& proofs);
/// Ends at the first line that is no proof.
std::vector<Proof> readTable(const std::string& file);
