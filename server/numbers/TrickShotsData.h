#pragma once

#include "records/SuperShot.h"

/// trickshots.json: the boards of the trick shots, and what their circles pay.
struct TrickShotsData {
    std::string midnight; ///< whose day has a free one: "player" or "UTC"
    /// For the free shots, and for those that were bought: one after the other, and from the start again.
    std::vector<SuperShotCircles> free, bumper;
    std::vector<SuperShotData> shots;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"midnight", &Me::midnight}, {"free", &Me::free}, {"bumper", &Me::bumper}, {"shots", &Me::shots}};
};
