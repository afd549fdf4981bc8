#include "match/computer/Targets.h"

#include "match/GameManager.h"
#include "match/striker/StrikerDragger.h"

#include <algorithm>
#include <vector>

float legacyAim(const GameManager& match, int seat) {
    auto& world = match.board.world;
    auto& coins = match.board.coins;
    auto& striker = match.dragger(seat)->striker.body();

    std::vector<std::vector<int>> lists;
    auto list = [&](int colour, bool withQueen) {
        auto& tokens = lists.emplace_back();
        for (auto& coin : coins)
            if (coin.isCoinActive() &&
                (coin.coinType == colour || (withQueen && coin.coinType == CoinController::COIN_QUEEN)))
                tokens.push_back(coin.coinIndex);
    };
    int own = match.colourToPlay(seat);
    bool any = own == CoinController::COIN_ALL;
    list(any ? int(CoinController::COIN_BLACK) : own, true);
    if (any) list(CoinController::COIN_WHITE, false);

    // If only the queen and one other token are left for this seat, the queen must be pocketed first.
    size_t left = 0;
    for (auto& tokens : lists) left += tokens.size();
    bool queenFirst = left == 2 && coins[Tokens::Queen].isCoinActive();

    constexpr Seen OnTheWay{.layers = ~uint32_t(BodyLayer::Striker), .triggers = true};
    auto look = [&](Vec2 from, const PhysicsBody& disc, Vec2 to) {
        return world.circleCast(from, disc.radius(), to - from, PhysicsWorld::Unbounded, OnTheWay);
    };
    for (auto& tokens : lists)
        for (int wanted : tokens) {
            auto hit = look(striker.position(), striker, coins[size_t(wanted)].position());
            auto* coin = hit ? hit.body->ownerAs<CoinController>() : nullptr;
            if (!coin || std::ranges::find(tokens, coin->coinIndex) == tokens.end()) continue;
            if (queenFirst && coin->coinIndex != Tokens::Queen) continue;
            auto end = look(hit.point, *hit.body, coin->position());
            if (end && end.body->tag() == Tag::PocketTrigger) return yawOf(hit.point - striker.position());
        }

    for (auto& tokens : lists) {
        if (tokens.empty()) continue;
        int chosen = queenFirst ? int(Tokens::Queen)
                                : tokens[size_t(match.app().random().range(0, int(tokens.size())))];
        return yawOf(coins[size_t(chosen)].position() - striker.position());
    }
    return striker.yaw();
}
