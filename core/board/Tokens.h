#pragma once

#include <bitset>

/// The tokens of a board by number: 0 to 8 are black, 9 to 17 white, and 18 is the queen.
namespace Tokens {

constexpr int Count = 19, Queen = 18, None = -1;
/// The kinds of tokens.
constexpr int Black = 0, White = 1, Red = 2;
/// Used instead of a kind if the player can pocket tokens of any kind.
constexpr int AnyKind = 3;
/// Passed to `ScoreManager::setPlayerScore` to take back the queen's points, because the player failed to
/// cover the queen.
constexpr int CoverMissed = 4;

/// Points for each kind of token, in matches that count points.
constexpr int BLACK_SCORE = 10, WHITE_SCORE = 20, QUEEN_SCORE = 50;

constexpr int kindOf(int token) {
    constexpr int FirstWhite = 9;
    if (token >= Queen) return Red;
    return token < FirstWhite ? Black : White;
}
/// Returns the name of a kind, which is also the name of its standard image file.
constexpr const char* nameOf(int kind) {
    if (kind == Black) return "black";
    if (kind == White) return "white";
    return "queen";
}
constexpr int otherColour(int colour) { return colour == Black ? White : Black; }

/// The set of tokens that are on the board.
class Board : public std::bitset<Count> {
public:
    using std::bitset<Count>::bitset;
    using std::bitset<Count>::count;
    int count(int kind) const {
        int n = 0;
        for (int token = 0; token < Count; ++token)
            if (test(token) && kindOf(token) == kind) ++n;
        return n;
    }
};
constexpr unsigned All = (1u << Count) - 1;

} // namespace Tokens
