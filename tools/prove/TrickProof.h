#pragma once

#include "prove/ModelPlayers.h"
#include "records/SuperShot.h"

/// Changes with all that a proof depends on.
std::string fingerprintOf(const SuperShotData& shot);

/// Those of trickshots.json. Throws what is wrong with the file.
std::vector<SuperShotData> readTricks(const std::string& file);

/// What playing a trick shot has shown: a row of the table.
struct TrickProof {
    std::string fingerprint;
    int obstacles = 0;
    /// How the small circle is hit best: the idea of the shot.
    Moves way;
    /// Of a hundred shots: what the middling player brings into the large circle, the good one into the
    /// middle and the small one, the blind one into any.
    int large = 0, middle = 0, small = 0, blind = 0;
    /// The best shot for each circle.
    std::array<Shot, SuperShotCircles::Count> best;
};

/// He has all the time in the world, and so takes the best shot that there is. His hand misses as it does in
/// the levels.
TrickProof prove(const SuperShotData& shot);

/// A line for each, under a line of headings; tabs part the columns.
std::string tableText(const std::vector<TrickProof>& proofs);
/// Ends at the first line that is no proof.
std::vector<TrickProof> readTrickTable(const std::string& file);

/// Where they fall short of what we ask of them: a line for each fault.
std::vector<std::string> trickFaults(const std::vector<SuperShotData>& shots,
                                     const std::vector<TrickProof>& proofs);
