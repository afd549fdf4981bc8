#include "prove/Solver.h"

#include "platform/Random.h"
#include "prove/Sight.h"

#include <algorithm>
#include <set>

namespace {
/// For each position, the solver tries up to `SeenShots` shots that players can see. Then it tries random
/// shots, up to `TriedShots` in total.
constexpr int SeenShots = 400, TriedShots = 650;
/// The width of the beam search. Of all positions with the same number of tokens, the solver continues only
/// from the easiest to reach.
constexpr size_t BeamWidth = 3;
/// A shot must have the same result if its pull is stronger or weaker by this share, because no player is
/// more precise.
constexpr float PullSlack = 0.05f;
} // namespace

double Option::ease() const {
    double degrees = window * precisionFactor(trace.deflections());
    return degrees / (degrees + 3);
}

/// Returns shots that pocket tokens, sorted by their estimated ease. If several shots pocket the same tokens
/// with the same moves, returns only the first of them.
std::vector<Option> Solver::tryShots(const Position& from) {
    long shotsBefore = board.shotsPlayed;
    std::vector<Option> found;
    // The results so far: the tokens that were left, and the moves of the shot.
    std::set<std::pair<unsigned long, unsigned long>> kinds;
    auto tryShot = [&](const Shot& shot, float window) {
        auto trace = board.play(from, shot.rounded());
        if (!trace.pocketsToken()) return false;
        auto moves = trace.moves(board.layout, levelPosition);
        if (kinds.emplace(trace.after.tokens.to_ulong(), moves.to_ulong()).second)
            found.push_back({std::move(trace), moves, window});
        return true;
    };

    constexpr int StartPoints = 19;
    for (auto& seen : findShots(from, board.layout.obstacles, StartPoints)) {
        if (board.shotsPlayed - shotsBefore >= SeenShots) break; // leave the other tries for random shots
        // If the shot fails, try a softer one. Perhaps the striker has followed the token into the pocket,
        // which is a foul.
        if (!tryShot(seen.shot, seen.window))
            tryShot({seen.shot.slider, seen.shot.yaw, seen.shot.pull * 0.8f}, seen.window);
    }
    // Also try random shots, because `findShots` doesn't find all good shots.
    Random random;
    constexpr int MostTries = 100 * Shots; // in case the base line has no room for the striker
    constexpr float AssumedWindow = 1;     // in degrees; `measureWindow` replaces it
    for (int tries = 0; tries < MostTries && board.shotsPlayed - shotsBefore < TriedShots; ++tries) {
        auto shot = Shot{float(random.between(-1, 1)) * BoardSheet::SliderRange}.rounded();
        int token = random.range(0, Tokens::Count);
        if (!from.has(token) || !board.hasRoom(from, shot.slider)) continue;
        // Don't aim at the token's centre, but up to 0.4 board units beside it.
        Vec2 aside = directionOf(float(random.between(0, 360))) * float(random.between(0, 0.4));
        shot.yaw = yawOf(from.spots[size_t(token)] + aside - shot.startPoint());
        shot.pull = float(random.between(0.6, 1.35));
        tryShot(shot, AssumedWindow);
    }
    std::ranges::stable_sort(found, std::greater(), &Option::ease);
    return found;
}

/// Measures the range of angles in which the shot has the same result, and moves the shot to the middle of
/// this range. Returns false if the shot only worked by luck.
bool Solver::measureWindow(const Position& from, Option& option) {
    auto play = [&](float yawOffset, float pullFactor) {
        auto shot = option.trace.shot;
        return board.play(from, Shot{shot.slider, shot.yaw + yawOffset, shot.pull * pullFactor}.rounded());
    };
    // Finds the largest change of the angle to the left (-1) or to the right (1) that doesn't change the
    // result. First increases the angle until the result differs, and then halves the remaining range twice.
    auto findEdge = [&](float side) {
        auto hasSameResult = [&](float degrees) {
            return play(side * degrees, 1 + PullSlack).canReplace(option.trace);
        };
        float inside = 0, outside = 0.25f;
        while (outside < 45 && hasSameResult(outside)) {
            inside = outside;
            outside = 0.25f + 1.5f * inside;
        }
        for (int halvings = 0; halvings < 2; ++halvings) {
            float between = (inside + outside) / 2;
            (hasSameResult(between) ? inside : outside) = between;
        }
        return side * inside;
    };
    // The shot works with its present pull, and must also work with a pull that is stronger by twice
    // `PullSlack`. The final pull is in the middle, so a player may pull a little too softly or too hard.
    if (!play(0, 1 + 2 * PullSlack).canReplace(option.trace)) return false;
    float left = findEdge(-1), right = findEdge(1);
    auto middle = play((left + right) / 2, 1 + PullSlack);
    if (left == right || !middle.canReplace(option.trace)) return false;
    auto moves = middle.moves(board.layout, levelPosition);
    option = {std::move(middle), moves, right - left};
    return true;
}

/// Returns the reliable shots from a position. Only measures as many of them as `Shots` allows, beginning
/// with the easiest.
const std::vector<Option>& Solver::findOptions(const Position& from) {
    auto [entry, isNew] = cachedOptions.try_emplace(from.key());
    if (!isNew) return entry->second;
    long shotsBefore = board.shotsPlayed;
    for (auto& option : tryShots(from)) {
        if (board.shotsPlayed - shotsBefore >= Shots) break;
        if (measureWindow(from, option)) entry->second.push_back(std::move(option));
    }
    return entry->second;
}

// Returns the easiest solution without the forbidden moves. This is a beam search: it continues each
// unfinished solution by all good shots, and always drops all but the easiest of them.
Solution Solver::easiestWithout(Moves forbidden) {
    struct Branch {
        Attempt attempt;
        Solution solution;
    };
    // Unfinished solutions, by the number of remaining tokens. Each shot reduces this number.
    std::vector<std::vector<Branch>> branches(board.layout.tokens.count() + 1);
    branches.back().push_back({board.startAttempt(), {.ease = 1}});
    for (size_t tokensLeft = branches.size() - 1;; --tokensLeft) {
        std::ranges::stable_sort(branches[tokensLeft], std::greater(),
                                 [](auto& branch) { return branch.solution.ease; });
        if (tokensLeft == 0) return branches[0].empty() ? Solution{} : branches[0][0].solution;
        std::set<std::string> visited; // positions, because several solutions may lead to the same one
        for (auto& branch : branches[tokensLeft]) {
            if (visited.size() == BeamWidth) break;
            if (!visited.insert(branch.attempt.position.key()).second) continue;
            for (auto& option : findOptions(branch.attempt.position)) {
                if ((option.moves & forbidden).any()) continue;
                Branch next = branch;
                board.applyRules(next.attempt, option.trace);
                bool isTokenReturned = next.attempt.position.tokens != option.trace.after.tokens;
                if (isTokenReturned) continue; // each shot must reduce the number of tokens
                next.solution.shots.push_back(&option);
                next.solution.ease *= option.ease();
                next.solution.stars = next.attempt.rules.starsEarned();
                branches[next.attempt.position.tokens.count()].push_back(std::move(next));
            }
        }
    }
}

Solver::Result Solver::solve() {
    Result result{easiestWithout({})};
    // Check `Move::Straight` last, because it only counts if the level needs no other move.
    for (size_t move = Moves().size(); move-- > 0;) {
        if (Move(move) == Move::Straight && result.neededMoves.any()) break;
        if (std::ranges::none_of(result.easiest.shots, [&](auto* shot) { return shot->moves.test(move); }))
            continue;
        Moves forbidden;
        forbidden.set(move);
        auto alternative = easiestWithout(forbidden);
        double share = alternative.ease / result.easiest.ease;
        if (share > 1) {
            // Avoiding this move has led to an easier solution. So start again, and check which moves that
            // solution needs.
            result = {std::move(alternative)};
            move = forbidden.size(); // the loop begins again with the last move
        } else if (share <= NeededShare) {
            result.neededMoves.set(move);
            result.easeWithoutNeeded = std::max(result.easeWithoutNeeded, share);
        }
    }
    return result;
}
