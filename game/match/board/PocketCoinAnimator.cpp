#include "match/board/PocketCoinAnimator.h"

#include "match/GameAudioHolder.h"
#include "match/board/Board.h"

FallingToken::FallingToken(const CoinController& coin, Vec2 velocity) {
    look = coin.look.get();
    colour = Tokens::nameOf(coin.coinType);
    x = coin.position().x;
    z = coin.position().z;
    vx = velocity.x;
    vz = velocity.z;
}

PocketCoinAnimator::PocketCoinAnimator(Board& board, int index)
    : index(index), PocketName(BoardSheet::PocketNames[index]), board(board) {
    board.bodies.pockets[index]->owner = this;
    x = BoardSheet::PocketPositions[index].x;
    z = BoardSheet::PocketPositions[index].z;
}

/// Called when a piece is over the pocket. Takes a token off the board, and shows a copy of it that falls.
void PocketCoinAnimator::triggerEntered(PhysicsBody&, PhysicsBody& other) {
    auto* coin = other.ownerAs<CoinController>();
    // Several pieces can fall in the same physics step, so this token may already be off the board.
    if (!coin || !coin->isCoinActive()) return;

    constexpr double FallSeconds = 0.6, GlintSeconds = 1;
    constexpr float LoudestSpeed = 20;
    auto& copy = falling.add(*coin, coin->body().velocity());
    copy.later("fallen", FallSeconds, [this, &copy] { falling.remove(copy); });
    if (!glint) {
        glint = true;
        later("Stop_Pocket_Glint", GlintSeconds, [this] { glint = false; });
    }
    if (auto* sounds = find<GameAudioHolder>()) {
        sounds->PlayStrickerHitCoin2Sound(coin->body().velocity().length() / LoudestSpeed);
        if (coin->coinType == CoinController::COIN_QUEEN)
            sounds->PlayQueenPocketed();
        else
            sounds->PlaytokenPocketed();
    }
    coin->disappearCoin();
    board.onPocketed(*coin, *this);
}
