#pragma once

#include "board/Tokens.h"

#include <ostream>
#include <stdexcept>

/// The pieces that fall in tests of the rules.
namespace Pieces {

/// `Own` is a token with the colour of the shooter's side, and `Theirs` one with the other side's colour.
/// `Black` and `White` are for matches in which colours belong to no side.
enum Piece { Own, Theirs, Black, White, Queen, Striker };

inline const char* nameOf(Piece piece) {
    constexpr const char* names[] = {"own", "theirs", "black", "white", "queen", "striker"};
    return names[piece];
}
inline void PrintTo(Piece piece, std::ostream* out) { *out << nameOf(piece); }

/// `ownColour` is the colour of the shooter's side, or `AnyKind` if colours belong to no side.
inline Piece pieceOf(int token, int ownColour) {
    int kind = Tokens::kindOf(token);
    if (kind == Tokens::Red) return Queen;
    if (ownColour == Tokens::AnyKind) return kind == Tokens::Black ? Black : White;
    return kind == ownColour ? Own : Theirs;
}

/// Returns the number of such a token that is on the board.
inline int tokenOnBoard(const Tokens::Board& board, Piece piece, int ownColour) {
    for (int token = 0; token < Tokens::Count; ++token)
        if (board.test(size_t(token)) && pieceOf(token, ownColour) == piece) return token;
    throw std::logic_error("no such token left");
}

} // namespace Pieces
