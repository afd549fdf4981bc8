#pragma once

#include "server/records/Change.h"

#include <array>

/// Counts how many players have won how many coins. A bucket contains players whose coins differ by less than
/// 0.03 %. Buckets form a tree with three levels. Each record of the tree divides a range of coins into 64
/// parts, and counts the players in each part.
///
/// When a new day, week or month begins, the old records aren't deleted, but count as empty.
class Buckets {
public:
    Buckets(Change& change, std::string name, int64_t period)
        : change(change), name(std::move(name)), period(period) {}

    /// Moves a player from the bucket for `oldCoins` coins to that for `newCoins` coins. A player with 0
    /// coins is in no bucket.
    void movePlayer(int64_t oldCoins, int64_t newCoins);
    int64_t countAbove(int64_t coins) const;

private:
    static constexpr int Levels = 3, Parts = 64;
    using Position = std::array<int, Levels>;
    static Position positionOf(int64_t coins);

    /// The counts of one record, which is stored as a short text. Each match changes a dozen records, and
    /// short texts are fast to copy.
    struct Counts {
        int64_t period = 0;
        std::array<int64_t, Parts> parts{};

        static Counts read(std::string_view text);
        std::string text() const;
    };
    Path recordPath(const Position& position, int level) const;
    Counts readCounts(const Path& record) const;
    void addPlayers(const Path& record, int part, int players);

    Change& change;
    const std::string name;
    const int64_t period;
};
