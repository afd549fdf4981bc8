#pragma once

#include "board/Tokens.h"
#include "match/board/Piece.h"
#include "platform/List.h"

class Board;

/// A token of the match. It is either in play or off the board.
class CoinController : public Piece {
public:
    /// Kinds of tokens. `COIN_ALL` stands for any kind.
    enum : int { COIN_BLACK = Tokens::Black, COIN_WHITE = Tokens::White, COIN_QUEEN = Tokens::Red, COIN_ALL };

    CoinController(Board& board, int index);
    const char* kind() const override { return "Token"; }

    /// Index in `Board::coins`: 0 to 8 black, 9 to 17 white, 18 the queen.
    const int coinIndex;
    const int coinType;
    /// The position at which `resetCoinToPos` places the token. Each level defines its own positions.
    Vec2 coinPos;

    bool isCoinActive() const { return shown(); }
    /// Takes the token off the board without notifying the rules.
    void disappearCoin();
    /// Puts the token back in play, at rest. If `coinPos` is occupied, the token goes to the nearest free
    /// position.
    void resetCoinToPos();

private:
    void touched(PhysicsBody& own, PhysicsBody& other, float speed) override;

    Board& board;
};
