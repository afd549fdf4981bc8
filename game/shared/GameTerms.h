#pragma once

#include "records/GameTypes.h"

#include <string>
#include <string_view>

/// Returns the translation key for the name of a game variant, such as disc pool.
constexpr const char* variantTerm(GameModeEnum variant) {
    return variant == GameModeEnum::FREESTYLE  ? "FREESTYLE"
           : variant == GameModeEnum::DISCPOOL ? "Disc_pool"
                                               : "CARROM_BW";
}

/// Returns the translation key for a kind of chest, or an empty text if the kind is unknown.
constexpr const char* chestTerm(std::string_view kind) {
    return kind == "p"    ? "Chest_Pro"
           : kind == "e"  ? "Chest_Elite"
           : kind == "m"  ? "Chest_Master"
           : kind == "gm" ? "Chest_Grand_Master"
                          : "";
}

/// Returns the translation key for a league tier, from 1 to 6. Empty for any other number.
constexpr const char* leagueTerm(int tier) {
    constexpr const char* Terms[] = {"bronze", "silver", "Gold", "emerald", "diamond", "crystal"};
    return tier >= 1 && tier <= 6 ? Terms[tier - 1] : "";
}

/// Returns the path of a league tier's badge in assets/art.
inline std::string leaguePicture(int tier) { return "league/" + std::to_string(tier) + ".png"; }
