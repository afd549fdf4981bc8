#pragma once

#include "platform/App.h"

#include <string>

/// Who may see the developer's scene.
struct DeveloperAccess {
    /// A setting of whoever starts the game. Empty: nobody may.
    std::string code;
    /// It has been typed in this run.
    bool isGranted = false;
};

/// That of the running game.
inline DeveloperAccess& developerAccess() { return app().the<DeveloperAccess>(); }
