#pragma once

#include "platform/Record.h"

#include <optional>

/// The oldest version of the app that the developers still support.
struct MinVersion {
    int updateType = 0;  ///< 1 if the update is required, 0 if it is optional
    int versionCode = 0; ///< the lowest version code that needs no update

    /// Returns the oldest supported version if this app is older. Otherwise returns nothing.
    static std::optional<MinVersion> neededUpdate();

    template <class Me>
    static inline const Field<Me> fields[] = {{"U", &Me::updateType}, {"V", &Me::versionCode}};
};
