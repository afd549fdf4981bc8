#include "server/competition/Buckets.h"

#include <algorithm>
#include <bit>
#include <charconv>
#include <numeric>

/// Returns the position of an amount's bucket in the tree, as an index for each of the tree's three levels.
/// The first index is the position of the amount's highest bit, or -1 for 0 coins. The second is the value of
/// the next six bits, and the third that of six more.
Buckets::Position Buckets::positionOf(int64_t coins) {
    if (coins <= 0) return {-1, 0, 0};
    int zeros = std::countl_zero(uint64_t(coins));
    auto digits = uint64_t(coins) << zeros; // the highest bit of the amount is now bit 63
    return {63 - zeros, int(digits >> 57 & 63), int(digits >> 51 & 63)};
}

Path Buckets::recordPath(const Position& position, int level) const {
    auto key = name;
    for (int upperLevel = 0; upperLevel < level; ++upperLevel)
        key += "-" + std::to_string(position[size_t(upperLevel)]);
    return {"system", "boards", key};
}

/// Reads the counts of one record from a text such as "20454,,,7,,12". The first number is the period. The
/// others are the numbers of players in the record's 64 ranges of coins. A missing number means 0.
Buckets::Counts Buckets::Counts::read(std::string_view text) {
    Counts counts;
    auto *at = text.data(), *end = at + text.size();
    at = std::from_chars(at, end, counts.period).ptr;
    for (auto part = counts.parts.begin(); at != end && part != counts.parts.end(); ++part)
        at = std::from_chars(at + 1, end, *part).ptr; // reads the number after a comma, if there is one
    return counts;
}

/// Returns the counts as a text for `read`, such as "20454,,,7,,12": the number of the day, week or month,
/// and then the number of players in each part of a range of coins. A missing number means 0.
std::string Buckets::Counts::text() const {
    // Leaves out the zeros at the end.
    auto last = std::find_if(parts.rbegin(), parts.rend(), [](auto count) { return count != 0; }).base();
    auto text = std::to_string(period);
    for (auto part = parts.begin(); part != last; ++part) {
        text += ',';
        if (*part) text += std::to_string(*part);
    }
    return text;
}

Buckets::Counts Buckets::readCounts(const Path& record) const {
    auto* text = change.get(record).get_ptr<const std::string*>();
    auto counts = text ? Counts::read(*text) : Counts();
    return counts.period == period ? counts : Counts{.period = period};
}

void Buckets::addPlayers(const Path& record, int part, int players) {
    auto counts = readCounts(record);
    counts.parts[size_t(part)] += players;
    change.set(record, counts.text());
}

void Buckets::movePlayer(int64_t oldCoins, int64_t newCoins) {
    // The records form a tree. Each record divides a range of coins into parts, and counts the players in
    // each part. The record below a part divides this part again.
    constexpr int OnePlayerLess = -1, OnePlayerMore = 1;
    auto oldPosition = positionOf(oldCoins), newPosition = positionOf(newCoins);
    bool wasCounted = oldCoins > 0, isSameRecord = wasCounted; // the tree has only one record at the top
    for (int level = 0; level < Levels; ++level) {
        int oldPart = oldPosition[size_t(level)], newPart = newPosition[size_t(level)];
        if (isSameRecord && oldPart == newPart) continue; // the player stays in this part
        if (wasCounted) addPlayers(recordPath(oldPosition, level), oldPart, OnePlayerLess);
        addPlayers(recordPath(newPosition, level), newPart, OnePlayerMore);
        isSameRecord = false; // different parts have different records below them
    }
}

/// Returns the approximate number of players who have more coins.
int64_t Buckets::countAbove(int64_t coins) const {
    auto position = positionOf(coins);
    int64_t count = 0;
    // Each record of the tree divides a range of coins into parts, and counts the players in each part. From
    // the top down, adds the players in all parts above the one that contains `coins`.
    for (int level = 0; level < Levels; ++level) {
        auto parts = readCounts(recordPath(position, level)).parts;
        auto nextHigherPart = parts.begin() + position[size_t(level)] + 1;
        count = std::accumulate(nextHigherPart, parts.end(), count);
    }
    return count;
}
