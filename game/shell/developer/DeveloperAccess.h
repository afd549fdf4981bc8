#pragma once

#include "platform/App.h"

#include <string>

/// Controls access to the developer screen.
struct DeveloperAccess {
    /// The access code. It is set when the game is started from outside. If it is empty, nobody can open the
    /// developer screen.
    std::string code;
    /// True after the code has been typed correctly in this run.
    bool isGranted = false;
};

/// Returns the `DeveloperAccess` of the running game.
inline DeveloperAccess& developerAccess() { return app().the<DeveloperAccess>(); }
