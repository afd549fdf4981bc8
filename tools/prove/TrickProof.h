#pragma once

#include "prove/ModelPlayers.h"
#include "records/SuperShot.h"

/// Returns a hash of the trick shot. If the hash has changed, the trick shot must be verified again.
std::string fingerprintOf(const SuperShotData& shot);

/// Reads the trick shots from `trickshots.json`. Throws a `std::runtime_error` if the file is invalid.
std::vector<SuperShotData> readTricks(const std::string& file);

/// The results of playing a trick shot: a row of the table `trickshots.tsv`.
struct TrickProof {
    std::string fingerprint;
    int obstacles = 0;
    /// The moves of the best shot into the small circle. They must differ from those of all other trick
    /// shots.
    Moves moves;
    /// Hits in percent. The average player aims at the large circle, and the good player at the middle and
    /// the small circle. `blindHits` counts the hits of any circle by a player who doesn't aim.
    int largeHits = 0, middleHits = 0, smallHits = 0, blindHits = 0;
    /// The best shot for each circle.
    std::array<Shot, SuperShotCircles::Count> bestShots;
};

/// Verifies a trick shot. The model players know the best shot into each circle, because real players have
/// unlimited time to find it.
TrickProof prove(const SuperShotData& shot);

/// Returns the text of `trickshots.tsv`: a line of headings, then a line for each trick shot, with tabs
/// between the columns.
std::string tableText(const std::vector<TrickProof>& proofs);
/// Reads `trickshots.tsv`. Stops at the first line that isn't valid.
std::vector<TrickProof> readTrickTable(const std::string& file);

/// Checks the requirements for trick shots. Returns a line for each requirement that isn't met.
std::vector<std::string> trickFaults(const std::vector<SuperShotData>& shots,
                                     const std::vector<TrickProof>& proofs);
