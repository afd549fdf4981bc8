#pragma once

#include <string>
#include <string_view>

/// Converts between the three names of a seat: its index 0 to 3, its letter "i" to "l" in the records of an
/// online match, and its key "p1" to "p4" in player lists.
///
/// In a match of four, the letters have the same order as the indices. In a match of two, the players have
/// the indices 0 and 2, and the letters "i" and "j".
struct Seats {
    /// Converts the letter of a seat to its index. Returns -1 for any other text.
    static int getPlayerId(std::string_view letter, bool fourSeats);
    /// Converts the index of a seat to its letter. Returns an empty string for any other number.
    static std::string getPlayerId_ToString(int seat, bool fourSeats);
    /// Converts the letter of a seat to its key in player lists. Returns an empty string for any other text.
    static std::string getPlayerKeyFromId(std::string_view letter);
    /// Converts the key of a seat in player lists to its letter. Returns an empty string for any other text.
    static std::string getPlayerIdFromPlayerKey(std::string_view key);
};
