#pragma once

#include "platform/Reply.h"

#include <string>

/// What the server is told of a guest and his device.
struct LoginManager {
    /// Has the server make or find the guest's records, and takes his stats. Answers his user record as text,
    /// or none.
    static void onAuthentication(Reply<std::string> done);
    /// Answers whether the server has the device's ids.
    static void SyncAndroidId(Reply<bool> done);
};
