#pragma once

#include <string>
#include <string_view>

/// The three names of a seat: its index 0 to 3, its letter "i" to "l" in the records of an online match, and
/// its key "p1" to "p4" in player lists.
///
/// Four seats carry the letters in order. Two players sit at 0 and 2, and carry the letters "i" and "j".
struct Seats {
    /// Letter to index; -1 for anything else.
    static int getPlayerId(std::string_view letter, bool fourSeats);
    /// Index to letter; empty for anything else.
    static std::string getPlayerId_ToString(int seat, bool fourSeats);
    /// Letter to key; empty for anything else.
    static std::string getPlayerKeyFromId(std::string_view letter);
    /// Key to letter; empty for anything else.
    static std::string getPlayerIdFromPlayerKey(std::string_view key);
};
