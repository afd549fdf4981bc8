#pragma once

#include "records/GameTypes.h"

#include <string>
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

/// A tier of the leagues, from 1, as a term; empty for none of them.
constexpr const char* leagueTerm(int tier) {
    constexpr const char* Terms[] = {"bronze", "silver", "Gold", "emerald", "diamond", "crystal"};
    return tier >= 1 && tier <= 6 ? Terms[tier - 1] : "";
}

/// Its badge, as a file of assets/art.
inline std::string leaguePicture(int tier) { return "league/" + std::to_string(tier) + ".png"; }
