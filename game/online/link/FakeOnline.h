#pragma once

#include "platform/JsonName.h"

/// Tells the server of a match that only looks like an online one: against an automatic player at this
/// device, for the bet in `localStorage().fakeBetId`.
struct FakeOnline {
    static void startFakeOnline();
    /// With the last board. The bet is settled once the server has answered.
    static void fakeOnlineGameOver(const Json& board);
    static void fakeOnlineLeftBot();
};
