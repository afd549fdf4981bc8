#include "match/computer/AIHandler.h"

#include "match/GameManager.h"
#include "match/striker/StrikerDragger.h"

void AIHandler::Init(int seat, AITier tier) {
    auto& searcher = moves[size_t(seat)];
    searcher.reset();
    if (auto* model = AIModel::of(tier))
        searcher.emplace(*model, match.board.world, match.board.bodies, seat);
}

/// Returns the tokens that the seat is allowed to pocket. If only one token and the queen are left, returns
/// only the queen, because she must be pocketed first.
std::vector<int> AIHandler::GetValidTokens(int seat) const {
    int own = match.colourToPlay(seat);
    std::vector<int> valid;
    for (auto& coin : match.board.coins)
        if (coin.isCoinActive() && (own == CoinController::COIN_ALL || coin.coinType == own ||
                                    coin.coinType == CoinController::COIN_QUEEN))
            valid.push_back(coin.coinIndex);
    if (valid.size() == 2 && valid.back() == Tokens::Queen) return {Tokens::Queen};
    return valid;
}

Routine AIHandler::Process(int seat) {
    hit.reset();
    auto& searcher = moves[size_t(seat)];
    if (!searcher) co_return;
    auto& own = *match.dragger(seat);
    searcher->setStriker(own.striker.body().material(), float(own.ApplyForceFactor));
    searcher->possibleHits.clear();
    auto valid = GetValidTokens(seat);
    for (int pocket = 0; pocket < BoardSheet::Pockets; ++pocket)
        for (int coin : valid) {
            co_await endOfFrame();
            searcher->evaluate(pocket, coin);
        }
    hit = searcher->choose();
}

Routine AIHandler::follow(int seat, float astray) {
    constexpr float TrueAim = 0.5f;
    auto played = *hit;
    auto& token = match.board.coins[size_t(played.coin)];
    // A badly aimed shot that misses its token may be tried again.
    if (std::abs(astray) > TrueAim)
        co_await until([&] { return !token.isCoinActive() || token.position() != played.coinPosition; });
    if (auto& searcher = moves[size_t(seat)]) searcher->bar(played);
}
