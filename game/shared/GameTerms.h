#pragma once

#include "records/GameTypes.h"

#include <string_view>

/// A variant's name, as a term.
constexpr const char* termOf(GameModeEnum variant) {
    return variant == GameModeEnum::FREESTYLE  ? "FREESTYLE"
           : variant == GameModeEnum::DISCPOOL ? "Disc_pool"
                                               : "CARROM_BW";
}

/// A kind of chest, as a term; empty for an unknown one.
constexpr const char* chestTerm(std::string_view kind) {
    return kind == "p"    ? "Chest_Pro"
           : kind == "e"  ? "Chest_Elite"
           : kind == "m"  ? "Chest_Master"
           : kind == "gm" ? "Chest_Grand_Master"
                          : "";
}
