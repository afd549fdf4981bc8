/*
 * Handles one token, from its colour to leaving the board and coming back. The index fixes the
 * colour: 8 is black, 9 white, 18 the queen. The place at construction is remembered as home, so
 * the bodies must be laid out before.
 */
#include "match/CoinController.h"

#include "match/Board.h"

CoinController::CoinController(Board& board, int index)
    : Piece("", *board.bodies.tokens[index]), coinIndex(index), coinType(index == 18 ? COIN_QUEEN
                                                                         : index < 9 ? COIN_BLACK
                                                                                     : COIN_WHITE),
      coinPos(position()), board(board) {}

void CoinController::disappearCoin() {
    body().stop();
    hide();
}

void CoinController::resetCoinToPos() {
    // It must not stand in its own way.
    hide();
    place(board.world.freeSpot(
              coinPos, BoardSheet::TokenRadius,
              {.layers = BodyLayer::Token | BodyLayer::Boundary | BodyLayer::Striker | BodyLayer::Obstacle}),
          0);
    // Stops it before it is shown, so that it doesn't return with its old motion.
    body().stop();
    show();
}

void CoinController::touched(PhysicsBody&, PhysicsBody&, float) {}
