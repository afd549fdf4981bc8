#include "match/computer/AIHandler.h"

#include "match/GameManager.h"
#include "match/striker/StrikerDragger.h"

void AIHandler::Init(int seat, AITier tier) {
    auto& searcher = searchers[size_t(seat)];
    searcher.reset();
    if (auto* model = AIModel::of(tier))
        searcher.emplace(*model, match.board.world, match.board.bodies, seat);
}

/// Returns the tokens that the seat is allowed to pocket. If only one token and the queen are left, returns
/// only the queen, because she must be pocketed first.
std::vector<int> AIHandler::GetValidTokens(int seat) const {
    int ownColour = match.colourToPlay(seat);
    std::vector<int> validTokens;
    for (auto& coin : match.board.coins) {
        bool isAllowed = ownColour == CoinController::COIN_ALL || coin.coinType == ownColour ||
                         coin.coinType == CoinController::COIN_QUEEN;
        if (isAllowed && coin.isCoinActive()) validTokens.push_back(coin.coinIndex);
    }
    bool mustTakeQueen = validTokens.size() == 2 && validTokens.back() == Tokens::Queen; // she is always last
    if (mustTakeQueen) return {Tokens::Queen};
    return validTokens;
}

Routine AIHandler::Process(int seat) {
    hit.reset();
    auto& searcher = searchers[size_t(seat)];
    if (!searcher) co_return; // this computer player is too weak to search for shots
    auto& dragger = *match.dragger(seat);
    searcher->setStriker(dragger.striker.body().material(), float(dragger.ApplyForceFactor));
    searcher->possibleHits.clear();
    auto validTokens = GetValidTokens(seat);
    for (int pocket = 0; pocket < BoardSheet::PocketCount; ++pocket)
        for (int coin : validTokens) {
            co_await endOfFrame(); // one step of the search in each frame, so that no frame takes long
            searcher->evaluate(pocket, coin);
        }
    hit = searcher->bestHit();
}

Routine AIHandler::excludeHit(int seat, float aimError) {
    constexpr float AimTolerance = 0.5f;
    auto playedHit = *hit;
    auto& token = match.board.coins[size_t(playedHit.coin)];
    // A badly aimed shot that misses its token may be tried again. So wait here until the token is hit. If it
    // isn't, the turn ends first, and stops this routine.
    bool isBadlyAimed = std::abs(aimError) > AimTolerance;
    if (isBadlyAimed)
        co_await until([&] { return !token.isCoinActive() || token.position() != playedHit.coinPosition; });
    // If the token lies at this position in a later turn, this shot has failed. Don't repeat it then.
    if (auto& searcher = searchers[size_t(seat)]) searcher->exclude(playedHit);
}
