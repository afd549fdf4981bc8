#pragma once

#include "platform/Reply.h"

#include <string>

/// Calls the server functions that register guests and devices.
struct LoginManager {
    /// Creates the guest's records on the server, or loads existing ones. `done` gets the user record as JSON
    /// text, or an empty text after an error.
    static void onAuthentication(Reply<std::string> done);
    /// Sends the device's ids to the server. `done` gets true if the server has stored them.
    static void SyncAndroidId(Reply<bool> done);
};
