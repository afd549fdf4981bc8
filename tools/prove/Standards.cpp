#include "prove/Standards.h"

#include "levels/catalogue/LevelNumbers.h"

#include <algorithm>
#include <set>

using namespace BoardSheet;
using LevelNumbers::BlockSize;

namespace {

/// Returns whether all tokens and obstacles are on the board, without overlapping each other or a pocket.
bool isLaidOutWell(const LevelObjectClass& level) {
    LevelLayout layout(level);
    auto things = layout.obstacles;
    for (size_t token = 0; token < Tokens::Count; ++token)
        if (layout.tokens.test(token))
            things.push_back({.radius = TokenRadius, .position = layout.tokenPositions[token]});
    if (things.size() != level.coinsList.size() + level.obstacleList.size()) return false;
    for (Vec2 pocket : PocketPositions)
        things.push_back({.radius = PocketRadius, .position = pocket, .hole = true});
    for (auto a = things.begin(); !a->hole; ++a) {
        if (std::max(std::abs(a->position.x), std::abs(a->position.z)) + a->radius > FieldHalfWidth)
            return false;
        for (auto b = a + 1; b != things.end(); ++b)
            if (distance(a->position, b->position) < a->radius + b->radius) return false;
    }
    return true;
}

/// Returns how often the average player wins, in percent. This is the average of `count` levels, beginning
/// with the level at `first`.
double wins(const std::vector<Proof>& proofs, int first, int count) {
    double sum = 0;
    for (int i = first; i < first + count; ++i) sum += proofs[size_t(i)].middling.wins;
    return sum / count;
}

} // namespace

std::vector<std::string> campaignFaults(const std::vector<Design>& designs,
                                        const std::vector<Proof>& proofs) {
    if (designs.size() != proofs.size()) return {"the table has not one row for each level"};
    if (designs.size() % BlockSize) return {"the last block is not whole"};

    std::vector<std::string> faults;
    Moves taught;
    std::set<unsigned long> ideas;
    for (int at = 0; at < int(designs.size()); ++at) {
        auto& [level, idea] = designs[size_t(at)];
        auto& proof = proofs[size_t(at)];
        auto demand = [&](bool holds, const std::string& fault) {
            if (!holds) faults.push_back("position " + std::to_string(at) + ": " + fault);
        };
        demand(proof.fingerprint == designs[size_t(at)].fingerprint(), "changed since it was proved");
        demand(level.index == at, "its index is not its position");
        demand(isLaidOutWell(level), "something has no room on the board");
        demand(proof.shots >= 3, "fewer than 3 shots");
        demand(proof.stars == 3, "no solution with three stars");
        demand(proof.good.wins >= 40, "a good player seldom wins");
        demand(at < 10 || proof.blind.wins <= 33, "won by blind shots");

        demand(idea.any() && idea == proof.needs, "its idea is not what it needs: " + proof.needs.text());
        demand(ideas.insert(idea.to_ulong()).second, "repeats an idea");
        demand((idea & ~taught).count() <= (LevelNumbers::isBoss(at) ? 0u : 1u), "too much that is new");
        taught |= idea;

        if (!LevelNumbers::isBoss(at)) continue;
        int first = at + 1 - BlockSize;
        demand(wins(proofs, at - 5, 5) < wins(proofs, first, 5), "its block doesn't grow harder");
        demand(proof.middling.wins < wins(proofs, at - 5, 5), "a boss that is easier than the way to it");
        if (first == 0) continue;
        demand(wins(proofs, first, BlockSize) < wins(proofs, first - BlockSize, BlockSize),
               "its block is no harder than the one before");
        demand(wins(proofs, first, 2) > wins(proofs, first - 6, 5) + 10, "its block begins without a rest");
    }
    return faults;
}
