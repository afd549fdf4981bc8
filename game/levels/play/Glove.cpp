#include "levels/play/Glove.h"

#include "levels/play/GloveChoice.h"
#include "match/GameAudioHolder.h"

// The glove prefers tokens that lay still when it was touched. It takes one only when nothing moves any more.
// Otherwise, the chosen token could still fall into a pocket or be pushed away.
Routine Glove::runEffect(int touchingToken) {
    if (auto* sounds = find<GameAudioHolder>()) sounds->PlayGloveSound();
    auto& board = match.board;
    GloveChoice choice(touchingToken);
    for (;; co_await nextFrame()) {
        Tokens::Board resting;
        for (auto& coin : board.coins) resting.set(size_t(coin.coinIndex), coin.body().velocity() == Vec2{});
        choice.updateCandidates(board.tokensInPlay(), resting);
        if (board.isAtRest()) break;
    }
    co_await seconds(0.2);
    if (auto tokens = choice.candidates(*match.levelRules); !tokens.empty())
        co_await TakeToken(tokens[size_t(app().random().range(0, int(tokens.size())))]);
    hide();
}

/// Takes a token off the board while QML shows the glove: `stage` tells QML what to show.
Routine Glove::TakeToken(int token) {
    auto& coin = match.board.coins[size_t(token)];
    tokenX = coin.position().x;
    tokenZ = coin.position().z;
    tokenLook = coin.look.get();
    co_await seconds(0.5);
    stage = Stage::Reaching;
    co_await seconds(0.5);
    stage = Stage::Grabbing;
    co_await seconds(0.5);

    stage = Stage::Carrying;
    coin.disappearCoin();
    match.levelRules->removeByGlove(token);
    onCountsChanged();
    co_await seconds(0.5);
}
