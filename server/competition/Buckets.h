#pragma once

#include "server/records/Change.h"

#include <array>

/// How many players have won how much. A bucket holds those between two amounts that differ by a
/// four-thousandth. Each record counts 64 parts of the one above it, so three lead to a bucket.
///
/// Records of an earlier period are read as empty, and written anew by the first who needs them.
class Buckets {
public:
    Buckets(Change& change, std::string name, int64_t period)
        : change(change), name(std::move(name)), period(period) {}

    /// Somebody had `before` coins and has `after` now; 0 is nothing that counts.
    void move(int64_t before, int64_t after);
    int64_t countAbove(int64_t coins) const;

private:
    static constexpr int Levels = 3, Parts = 64;
    using Place = std::array<int, Levels>;
    static Place placeOf(int64_t coins);

    /// Kept as one text: a match changes a dozen of them, and each is copied a few times on its way.
    struct Counts {
        int64_t period = 0;
        std::array<int64_t, Parts> parts{};

        static Counts read(std::string_view text);
        std::string text() const;
    };
    Path record(const Place& place, int level) const;
    Counts countsIn(const Path& record) const;
    void add(const Path& record, int part, int players);

    Change& change;
    const std::string name;
    const int64_t period;
};
