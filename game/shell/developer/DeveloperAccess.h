#pragma once

#include "platform/App.h"

#include <string>

/// Controls access to the developer screen.
struct DeveloperAccess {
    /// The access code, which the environment variable `CARROM_DEVELOPER_CODE` sets. If it is empty, nobody
    /// can open the developer screen.
    std::string code;
    /// True if the code has been typed correctly since the app was started.
    bool isGranted = false;
};

inline DeveloperAccess& developerAccess() { return app().singleton<DeveloperAccess>(); }
