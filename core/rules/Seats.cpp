/*
 * Matches names by their position in two parallel tables, with exceptions for matches of two only
 * where an index is involved.
 */
#include "rules/Seats.h"

#include <algorithm>

namespace {

constexpr std::string_view letters[] = {"i", "j", "k", "l"}, keys[] = {"p1", "p2", "p3", "p4"};

// Array references keep the length of the tables, which `std::end` needs. For example, "k" is
// found at position 2 and gives "p3".
std::string translate(std::string_view name, const std::string_view (&from)[4],
                      const std::string_view (&to)[4]) {
    auto found = std::find(from, std::end(from), name);
    return found == std::end(from) ? "" : std::string(to[found - from]);
}

} // namespace

int Seats::getPlayerId(std::string_view letter, bool fourSeats) {
    if (letter == "j" && !fourSeats) return 2; // two players have the seats 0 and 2
    auto found = std::find(letters, std::end(letters), letter);
    return found == std::end(letters) ? -1 : int(found - letters);
}

std::string Seats::getPlayerId_ToString(int seat, bool fourSeats) {
    // Must come before the table access, which would be out of bounds for -1.
    if (seat < 0 || seat > 3) return "";
    if (seat == 2 && !fourSeats) return "j"; // the second of two players
    return std::string(letters[seat]);
}

// Keys follow letters, not indices: "j" gives "p2" even in a match of two, where its index is 2.
std::string Seats::getPlayerKeyFromId(std::string_view letter) { return translate(letter, letters, keys); }

std::string Seats::getPlayerIdFromPlayerKey(std::string_view key) { return translate(key, keys, letters); }
