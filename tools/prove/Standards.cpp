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
    // `LevelLayout` leaves out tokens and obstacles of an unknown kind.
    if (things.size() != level.coinsList.size() + level.obstacleList.size()) return false;
    for (Vec2 pocket : PocketPositions)
        things.push_back({.radius = PocketRadius, .position = pocket, .hole = true});
    // The pockets are last. They needn't be checked against each other.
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
double averageWins(const std::vector<Proof>& proofs, int first, int count) {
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
    Moves knownMoves;
    std::set<unsigned long> ideas;
    for (int position = 0; position < int(designs.size()); ++position) {
        // `idea` is the set of moves, such as a rebound, that the level's designers intended.
        auto& [level, idea] = designs[size_t(position)];
        auto& proof = proofs[size_t(position)];
        auto demand = [&](bool holds, const std::string& fault) {
            if (!holds) faults.push_back("position " + std::to_string(position) + ": " + fault);
        };
        demand(proof.fingerprint == designs[size_t(position)].fingerprint(), "changed since it was proved");
        demand(level.index == position, "its index is not its position");
        demand(isLaidOutWell(level), "something has no room on the board");
        demand(proof.allowedShots >= 3, "fewer than 3 shots");
        demand(proof.stars == 3, "no solution with three stars");
        demand(proof.good.wins >= 40, "a good player seldom wins");
        constexpr int EasyLevels = 10; // players may win the first levels without any skill
        demand(position < EasyLevels || proof.blind.wins <= 33, "won by blind shots");

        demand(idea.any() && idea == proof.neededMoves,
               "its idea is not what it needs: " + proof.neededMoves.text());
        demand(ideas.insert(idea.to_ulong()).second, "repeats an idea");
        auto newMoves = idea & ~knownMoves;
        demand(newMoves.count() <= (LevelNumbers::isBoss(position) ? 0u : 1u), "too much that is new");
        knownMoves |= idea;

        // The boss is the last level of its block. So check the whole block now.
        if (!LevelNumbers::isBoss(position)) continue;
        int first = position + 1 - BlockSize;
        // Compare the block's first five levels with the five levels before the boss.
        double winsBeforeBoss = averageWins(proofs, position - 5, 5);
        demand(winsBeforeBoss < averageWins(proofs, first, 5), "its block doesn't grow harder");
        demand(proof.middling.wins < winsBeforeBoss, "a boss that is easier than the way to it");
        if (first == 0) continue;
        demand(averageWins(proofs, first, BlockSize) < averageWins(proofs, first - BlockSize, BlockSize),
               "its block is no harder than the one before");
        // The first two levels of a block must be clearly easier than the end of the previous block.
        int previousBoss = first - 1;
        demand(averageWins(proofs, first, 2) > averageWins(proofs, previousBoss - 5, 5) + 10,
               "its block begins without a rest");
    }
    return faults;
}
