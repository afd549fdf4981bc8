#pragma once

#include "platform/JsonName.h"

#include <string>

/// Tells the server of a match that only looks like an online one: against an automatic player at this
/// device, for the bet in `localStorage().fakeBetId`.
struct FakeOnline {
    static void startFakeOnline();
    /// With the last board. The bet is settled once the server has answered.
    static void fakeOnlineGameOver(const Json& board);
    static void fakeOnlineLeftBot();
    /// Says who plays the seat "i" or "j" from now on, a P_NODE_STATUS constant, where the match has a
    /// players record. A server that referees its matches knows that itself, and refuses it.
    static void updateAutoBot(const std::string& seatKey, int status);
};
