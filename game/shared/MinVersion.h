#pragma once

#include "platform/Record.h"

#include <optional>

/// The oldest version of the app that the developers still support.
struct MinVersion {
    int U = 0; ///< 1 if the update is required, 0 if it is optional
    int V = 0; ///< the lowest version code that needs no update

    /// Returns the oldest supported version if this app is older. Otherwise returns nothing.
    static std::optional<MinVersion> missed();

    template <class Me> static inline const Field<Me> fields[] = {{"U", &Me::U}, {"V", &Me::V}};
};
