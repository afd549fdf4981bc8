#pragma once

#include "platform/Random.h"
#include "server/records/Function.h"
#include "server/records/Records.h"

/// The server's functions for one player, with his records in memory: no lines, no sessions, and a clock that
/// stands until somebody moves it.
class OwnServer {
public:
    OwnServer(const ServerData& data, uint64_t seed);

    const ServerData& data;
    int64_t now = 1767225600000; ///< Unix milliseconds; it begins at a midnight
    Random chance;

    /// Has the work done as the server does it: once more when a record was missing.
    void change(const std::function<void(Change&)>& work);
    /// Calls a function by its name for the player.
    Json call(const std::string& name, const Json& arguments = Json::object());
    /// What the player has of "c" coins, "u" gems, or "l" levels.
    int64_t purse(const char* which);

    /// A match of two for that bet, from the table that is laid for it to the prize.
    void play(int bet, bool wins);

private:
    Caller newGuest();

    Records records;

public:
    const Caller player;

private:
    const Caller opponent;
};
