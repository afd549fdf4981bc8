#pragma once

#include "records/SuperShot.h"

/// trickshots.json: the boards of the trick shots. Each has three circles as targets, and each circle has a
/// prize.
struct TrickShotsData {
    std::string midnight; ///< when a day begins: "player" for the player's time zone, or "UTC"
    /// The prizes of free and of bought trick shots. After the last entry, a list starts again.
    std::vector<SuperShotCircles> free, bumper;
    std::vector<SuperShotData> shots;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"midnight", &Me::midnight}, {"free", &Me::free}, {"bumper", &Me::bumper}, {"shots", &Me::shots}};
};
