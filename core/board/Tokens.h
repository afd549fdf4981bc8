#pragma once

#include <bitset>

/// The tokens of a board by number: 0 to 8 black, 9 to 17 white, 18 the queen.
namespace Tokens {

constexpr int Count = 19, Queen = 18, None = -1;
/// Kinds.
constexpr int Black = 0, White = 1, Red = 2;
/// Stands for any of them where a colour is asked for.
constexpr int AnyKind = 3;
/// Stands for a missed cover: scoring it takes the queen's points away again.
constexpr int CoverMissed = 4;

/// What each is worth where points count.
constexpr int BLACK_SCORE = 10, WHITE_SCORE = 20, QUEEN_SCORE = 50;

constexpr int kindOf(int token) { return token < 9 ? Black : token < Queen ? White : Red; }
/// Of a kind: also the name of its usual picture.
constexpr const char* nameOf(int kind) { return kind == Black ? "black" : kind == White ? "white" : "queen"; }
constexpr int other(int colour) { return colour == Black ? White : Black; }

/// Which tokens lie on the board.
class Board : public std::bitset<Count> {
public:
    using std::bitset<Count>::bitset;
    using std::bitset<Count>::count;
    int count(int kind) const {
        int n = 0;
        for (int token = 0; token < Count; ++token) n += test(token) && kindOf(token) == kind;
        return n;
    }
};
constexpr unsigned All = (1u << Count) - 1;

} // namespace Tokens
