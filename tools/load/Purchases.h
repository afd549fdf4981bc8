#pragma once

#include "load/Crowd.h"

/// The players of a crowd buy coins, each again as soon as he has them.
class Purchases {
public:
    struct Outcome {
        int64_t answered = 0;
        int64_t lost = 0, doubled = 0; ///< by the coins that players have
    };

    /// `storeKey` is what the servers know the test store by.
    Purchases(Crowd& crowd, std::string storeKey);

    /// Asks `isDone` all the time. Gives how many seconds a purchase has taken at most.
    double buyUntil(const std::function<bool()>& isDone);
    /// Everybody has bought something since.
    bool haveAllBoughtSince(Waits::Clock::time_point moment) const;
    /// Waits until all have what they have paid for.
    void end();
    /// With what players have; after the `end`.
    Outcome compare();

private:
    struct Player {
        int64_t asked = 0;  ///< the number of his request
        int64_t bought = 0; ///< so often
        int64_t before = 0; ///< coins
        Waits::Clock::time_point paidAt = {}, boughtAt = {};
    };
    void buy(size_t player);
    void show(size_t player);
    /// What each has now.
    std::vector<int64_t> coins();

    Crowd& crowd;
    const std::string storeKey;
    std::vector<Player> players;
    size_t waiting = 0;
    bool isEnding = false;
    double longest = 0;
};
