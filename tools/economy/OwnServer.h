#pragma once

#include "platform/Random.h"
#include "server/records/Function.h"
#include "server/records/Records.h"

/// Runs the server's functions for a single player, with all records in memory. There are no connections and
/// no sessions. Time only advances when the caller changes `now`.
class OwnServer {
public:
    OwnServer(const ServerData& data, uint64_t seed);

    const ServerData& data;
    int64_t now = 1767225600000; ///< Unix milliseconds; begins at midnight
    Random random;

    /// Runs `work` as the server does. If a record isn't loaded yet, loads it and runs `work` again.
    void change(const std::function<void(Change&)>& work);
    /// Calls a server function by its name, as the player.
    Json call(const std::string& name, const Json& arguments = Json::object());
    /// Returns how much the player has: "c" for coins, "u" for gems, "l" for the level.
    int64_t statistic(const char* which);

    /// Plays a whole match of two players for this bet, from its start to the payment of the prize.
    void playMatch(int bet, bool wins);

private:
    Caller newGuest();

    Records records;

public:
    const Caller player;

private:
    const Caller opponent;
};
