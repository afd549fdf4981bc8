#pragma once

#include "records/GameTypes.h"

/// A variant's name, as a term.
constexpr const char* termOf(GameModeEnum variant) {
    return variant == GameModeEnum::FREESTYLE  ? "FREESTYLE"
           : variant == GameModeEnum::DISCPOOL ? "Disc_pool"
                                               : "CARROM_BW";
}
