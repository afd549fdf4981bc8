#include "match/computer/Targets.h"

#include "match/GameManager.h"
#include "match/striker/StrikerDragger.h"

#include <algorithm>
#include <vector>

float legacyAim(const GameManager& match, int seat) {
    auto& world = match.board.world;
    auto& coins = match.board.coins;
    auto& striker = match.dragger(seat)->striker.body();

    std::vector<std::vector<int>> tokenLists;
    auto addTokens = [&](std::initializer_list<int> kinds) {
        auto& tokens = tokenLists.emplace_back();
        for (auto& coin : coins) {
            bool isWanted = std::ranges::find(kinds, coin.coinType) != kinds.end();
            if (isWanted && coin.isCoinActive()) tokens.push_back(coin.coinIndex);
        }
    };
    // If the player may pocket all tokens, white ones are only tried after the others.
    int ownColour = match.colourToPlay(seat);
    if (ownColour == CoinController::COIN_ALL) {
        addTokens({CoinController::COIN_BLACK, CoinController::COIN_QUEEN});
        addTokens({CoinController::COIN_WHITE});
    } else {
        addTokens({ownColour, CoinController::COIN_QUEEN});
    }

    // If only the queen and one other token are left for this seat, the queen must be pocketed first.
    size_t tokensLeft = 0;
    for (auto& tokens : tokenLists) tokensLeft += tokens.size();
    bool queenFirst = tokensLeft == 2 && coins[Tokens::Queen].isCoinActive();

    constexpr QueryFilter AllButStriker{.layers = ~uint32_t(BodyLayer::Striker), .includesTriggers = true};
    auto castDisc = [&](Vec2 from, const PhysicsBody& disc, Vec2 to) {
        return world.circleCast(from, disc.radius(), to - from, PhysicsWorld::Unbounded, AllButStriker);
    };
    // Look for a token that the striker can reach, and that would then roll into a pocket.
    for (auto& tokens : tokenLists)
        for (int target : tokens) {
            auto strikerHit = castDisc(striker.position(), striker, coins[size_t(target)].position());
            // The striker may hit another token on its way to the target. If that token is in the list, it is
            // fine, too.
            auto* coin = strikerHit ? strikerHit.body->ownerAs<CoinController>() : nullptr;
            if (!coin || std::ranges::find(tokens, coin->coinIndex) == tokens.end()) continue;
            if (queenFirst && coin->coinIndex != Tokens::Queen) continue;
            // The hit token rolls in the direction from the point of contact to its middle.
            auto tokenHit = castDisc(strikerHit.point, *strikerHit.body, coin->position());
            if (tokenHit && tokenHit.body->tag() == Tag::PocketTrigger)
                return yawOf(strikerHit.point - striker.position());
        }

    // There is no such token. Aim at the queen if she must be pocketed first, or else at a random token.
    for (auto& tokens : tokenLists) {
        if (tokens.empty()) continue;
        int target = Tokens::Queen;
        if (!queenFirst) target = tokens[size_t(match.app().random().range(0, int(tokens.size())))];
        return yawOf(coins[size_t(target)].position() - striker.position());
    }
    return striker.yaw();
}
