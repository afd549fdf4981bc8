#include "match/board/CoinController.h"

#include "match/GameAudioHolder.h"
#include "match/board/Board.h"

CoinController::CoinController(Board& board, int index)
    : Piece("", *board.bodies.tokens[index]), coinIndex(index), coinType(Tokens::kindOf(index)),
      coinPos(position()), board(board) {
    look = Tokens::nameOf(coinType);
}

void CoinController::disappearCoin() {
    body().stop();
    hide();
}

void CoinController::resetCoinToPos() {
    // Hide the token before the search for a free position. Otherwise, the token itself could occupy that
    // position.
    hide();
    place(board.world.freeSpot(
              coinPos, BoardSheet::TokenRadius,
              {.layers = BodyLayer::Token | BodyLayer::Boundary | BodyLayer::Striker | BodyLayer::Obstacle}),
          /*yaw=*/0);
    body().stop();
    show();
}

void CoinController::touched(PhysicsBody&, PhysicsBody& other, float speed) {
    // The bubble asks the player to pocket the queen. It isn't needed any more when the striker hits her.
    if (other.tag() == Tag::Striker && coinType == COIN_QUEEN) board.tokenController.queenBubble.hide();
    if (other.tag() != Tag::Boundary) return;
    constexpr float LoudestSpeed = 40;
    if (auto* sounds = find<GameAudioHolder>()) sounds->PlaytokenHitFrame(speed / LoudestSpeed);
}
