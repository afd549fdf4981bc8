#include "levels/play/BoardBooster.h"

BoardBooster::BoardBooster(Node& hud, const char* name, GameManager& match) : Node(hud, name), match(match) {
    hide();
}

void BoardBooster::place(Vec2 spot) {
    x = spot.x;
    z = spot.z;
    stage = Stage::Waiting;
    before = {};
    show();
}

// Checks whether a token has touched the booster. It checks the token's whole path since the last step,
// because a fast token could otherwise jump over the booster. Tokens that don't move don't count.
void BoardBooster::physicsStep() {
    if (isBusy()) return;
    for (auto& coin : match.board.coins) {
        Vec2 now = coin.position();
        auto from = std::exchange(before[size_t(coin.coinIndex)],
                                  coin.isCoinActive() ? std::optional(now) : std::nullopt);
        if (!from || *from == now) continue;
        if (distanceToWay({float(x), float(z)}, *from, now) < radius + BoardSheet::TokenRadius) {
            stage = Stage::Touched;
            return run("work", work(coin.coinIndex));
        }
    }
}
