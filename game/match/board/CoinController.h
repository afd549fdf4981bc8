#pragma once

#include "board/Tokens.h"
#include "match/board/Piece.h"
#include "platform/List.h"

class Board;

/// A token: in play or off the board, nothing between.
class CoinController : public Piece {
public:
    /// Kinds; `COIN_ALL` stands for any of them.
    enum : int { COIN_BLACK = Tokens::Black, COIN_WHITE = Tokens::White, COIN_QUEEN = Tokens::Red, COIN_ALL };

    CoinController(Board& board, int index);
    const char* kind() const override { return "Token"; }

    /// Its place in the board's list: 0 to 8 black, 9 to 17 white, 18 the queen.
    const int coinIndex;
    const int coinType;
    /// Where it returns to: the home spot, or its own one in a level.
    Vec2 coinPos;

    bool isCoinActive() const { return shown(); }
    /// Off the board, without a word to anybody.
    void disappearCoin();
    /// Back in play and at rest, on its spot or at the free place nearest to it.
    void resetCoinToPos();

private:
    void touched(PhysicsBody& own, PhysicsBody& other, float speed) override;

    Board& board;
};
