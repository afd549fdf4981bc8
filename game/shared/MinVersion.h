#pragma once

#include "platform/Record.h"

#include <optional>

/// What the makers want of the game's version.
struct MinVersion {
    int U = 0; ///< 1: the update is demanded, 0: offered
    int V = 0; ///< the lowest version code that needs none

    /// That, where this version is an older one.
    static std::optional<MinVersion> missed();

    template <class Me> static inline const Field<Me> fields[] = {{"U", &Me::U}, {"V", &Me::V}};
};
