#pragma once

#include "load/Crowd.h"

/// Lets the players of a `Crowd` buy coins. Each player buys again as soon as the last coins have arrived.
class Purchases {
public:
    struct Outcome {
        int64_t answered = 0;
        int64_t lost = 0, doubled = 0; ///< computed from the players' coins
    };

    /// `storeKey` is the key that the servers use to verify receipts of the test store.
    Purchases(Crowd& crowd, std::string storeKey);

    /// Lets players buy until `isDone` returns true. Returns the duration of the slowest purchase, in
    /// seconds.
    double buyUntil(const std::function<bool()>& isDone);
    /// True if every player has bought something since this moment.
    bool haveAllBoughtSince(Waits::Clock::time_point moment) const;
    /// Ends the purchases. Waits until all players have got what they have paid for.
    void end();
    /// Compares the purchases with the players' coins. Call `end` first.
    Outcome compare();

private:
    struct Player {
        int64_t lastRequest = 0;   ///< number of the player's last request
        int64_t purchaseCount = 0; ///< number of purchases
        int64_t startCoins = 0;    ///< coins before the first purchase
        Waits::Clock::time_point paidAt = {}, boughtAt = {};
    };
    void buy(size_t player);
    void sendReceipt(size_t player);
    /// Returns the current coins of each player.
    std::vector<int64_t> readCoins();

    Crowd& crowd;
    const std::string storeKey;
    std::vector<Player> players;
    size_t unfinished = 0;
    bool isEnding = false;
    double slowest = 0;
};
