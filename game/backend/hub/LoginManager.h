#pragma once

#include "platform/Reply.h"

#include <string>

/// Sends data about a guest and their device to the server.
struct LoginManager {
    /// Asks the server to create or find the guest's records, and loads the guest's statistics. `done` gets
    /// the user record as JSON text, or an empty text if this fails.
    static void onAuthentication(Reply<std::string> done);
    /// Sends the device's ids to the server. `done` gets true if the server has stored them.
    static void SyncAndroidId(Reply<bool> done);
};
