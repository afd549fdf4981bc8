#include "levels/play/BoardBooster.h"

BoardBooster::BoardBooster(Node& hud, const char* name, GameManager& match) : Node(hud, name), match(match) {
    hide();
}

void BoardBooster::appearAt(Vec2 spot) {
    x = spot.x;
    z = spot.z;
    stage = Stage::Waiting;
    lastPositions = {};
    show();
}

// Checks whether a token has touched the booster. It checks the token's whole path since the last step,
// because a fast token could otherwise jump over the booster. Tokens that don't move don't count.
void BoardBooster::physicsStep() {
    if (isBusy()) return;
    for (auto& coin : match.board.coins) {
        Vec2 position = coin.position();
        auto& lastPosition = lastPositions[size_t(coin.coinIndex)];
        auto previous = lastPosition;
        lastPosition = coin.isCoinActive() ? std::optional(position) : std::nullopt;
        if (!previous || *previous == position) continue;
        if (distanceToSegment({float(x), float(z)}, *previous, position) < radius + BoardSheet::TokenRadius) {
            stage = Stage::Touched;
            return run("work", runEffect(coin.coinIndex));
        }
    }
}
