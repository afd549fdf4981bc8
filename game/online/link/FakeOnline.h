#pragma once

#include "platform/JsonName.h"

#include <string>

/// Reports a simulated online match to the server. The opponent is an automatic player on this device, and
/// the bet is `localStorage().fakeBetId`.
struct FakeOnline {
    static void startFakeOnline();
    /// Reports the end of the match to the server, with the final positions of the tokens.
    static void fakeOnlineGameOver(const Json& board);
    static void fakeOnlineLeftBot();
    /// Not called by the app. The server rejects this request, because it sets the status itself.
    static void updateAutoBot(const std::string& seatKey, int status);
};
