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
constexpr size_t Beam = 3;
/// A shot must have the same result if its pull is stronger or weaker by this share, because no player is
/// more precise.
constexpr float PullSlack = 0.05f;
} // namespace

double Option::ease() const {
    double degrees = window * usable(trace.turns());
    return degrees / (degrees + 3);
}

/// Returns shots that pocket tokens, sorted by their estimated ease. If several shots pocket the same tokens
/// with the same moves, returns only the first of them.
std::vector<Option> Solver::tryShots(const Position& from) {
    long before = board.shotsPlayed;
    std::vector<Option> found;
    std::set<std::pair<unsigned long, unsigned long>> kinds;
    auto tried = [&](const Shot& shot, float window) {
        auto trace = board.play(from, shot.rounded());
        if (!trace.pockets()) return false;
        auto moves = trace.moves(board.layout, position);
        if (kinds.emplace(trace.after.tokens.to_ulong(), moves.to_ulong()).second)
            found.push_back({std::move(trace), moves, window});
        return true;
    };

    for (auto& line : seeLines(from, board.layout.obstacles, 19)) {
        if (board.shotsPlayed - before >= SeenShots) break;
        // If the shot fails, try a softer one. Perhaps the striker has followed the token into the pocket,
        // which is a foul.
        if (!tried(line.shot, line.window))
            tried({line.shot.slider, line.shot.yaw, line.shot.pull * 0.8f}, line.window);
    }
    // Also try random shots, because `seeLines` doesn't find all good shots.
    Random random;
    for (int tries = 0; tries < 100 * Shots && board.shotsPlayed - before < TriedShots; ++tries) {
        auto shot = Shot{float(random.between(-1, 1)) * BoardSheet::SliderRange}.rounded();
        int token = random.range(0, Tokens::Count);
        if (!from.has(token) || !board.isFree(from, shot.slider)) continue;
        Vec2 aside = facing(float(random.between(0, 360))) * float(random.between(0, 0.4));
        shot.yaw = yawOf(from.spots[size_t(token)] + aside - shot.from());
        shot.pull = float(random.between(0.6, 1.35));
        tried(shot, 1);
    }
    std::ranges::stable_sort(found, std::greater(), &Option::ease);
    return found;
}

/// Measures the range of angles in which the shot has the same result, and moves the shot to the middle of
/// this range. Returns false if the shot only worked by luck.
bool Solver::measure(const Position& from, Option& option) {
    auto play = [&](float turn, float pull) {
        auto shot = option.trace.shot;
        return board.play(from, Shot{shot.slider, shot.yaw + turn, shot.pull * pull}.rounded());
    };
    auto edge = [&](float side) {
        float in = 0, out = 0.25f;
        while (out < 45 && play(side * out, 1 + PullSlack).isLike(option.trace))
            out = 0.25f + 1.5f * (in = out);
        for (int halvings = 0; halvings < 2; ++halvings) {
            float between = (in + out) / 2;
            (play(side * between, 1 + PullSlack).isLike(option.trace) ? in : out) = between;
        }
        return side * in;
    };
    // The shot must also work if the player pulls a little too hard.
    if (!play(0, 1 + 2 * PullSlack).isLike(option.trace)) return false;
    float left = edge(-1), right = edge(1);
    auto middle = play((left + right) / 2, 1 + PullSlack);
    if (left == right || !middle.isLike(option.trace)) return false;
    auto moves = middle.moves(board.layout, position);
    option = {std::move(middle), moves, right - left};
    return true;
}

const std::vector<Option>& Solver::options(const Position& from) {
    auto [entry, isNew] = known.try_emplace(from.key());
    if (!isNew) return entry->second;
    long before = board.shotsPlayed;
    for (auto& option : tryShots(from))
        if (board.shotsPlayed - before < Shots && measure(from, option))
            entry->second.push_back(std::move(option));
    return entry->second;
}

Solution Solver::easiestWithout(Moves forbidden) {
    struct Way {
        Attempt attempt;
        Solution solution;
    };
    // Unfinished solutions, by the number of remaining tokens. Each shot reduces this number.
    std::vector<std::vector<Way>> ways(board.layout.tokens.count() + 1);
    ways.back().push_back({board.begin(), {.ease = 1}});
    for (size_t left = ways.size() - 1;; --left) {
        std::ranges::stable_sort(ways[left], std::greater(), [](auto& way) { return way.solution.ease; });
        if (left == 0) return ways[0].empty() ? Solution{} : ways[0][0].solution;
        std::set<std::string> followed;
        for (auto& way : ways[left]) {
            if (followed.size() == Beam) break;
            if (!followed.insert(way.attempt.position.key()).second) continue;
            for (auto& option : options(way.attempt.position)) {
                if ((option.moves & forbidden).any()) continue;
                Way next = way;
                board.judge(next.attempt, option.trace);
                if (next.attempt.position.tokens != option.trace.after.tokens) continue;
                next.solution.shots.push_back(&option);
                next.solution.ease *= option.ease();
                next.solution.stars = next.attempt.rules.starsEarned();
                ways[next.attempt.position.tokens.count()].push_back(std::move(next));
            }
        }
    }
}

Solver::Result Solver::solve() {
    Result result{easiestWithout({})};
    // Check `Move::Straight` last, because it only counts if the level needs no other move.
    for (size_t move = Moves().size(); move-- > 0;) {
        if (Move(move) == Move::Straight && result.needs.any()) break;
        if (std::ranges::none_of(result.easiest.shots, [&](auto* shot) { return shot->moves.test(move); }))
            continue;
        Moves forbidden;
        forbidden.set(move);
        auto other = easiestWithout(forbidden);
        double share = other.ease / result.easiest.ease;
        if (share > 1) {
            // Avoiding this move has led to an easier solution. So start again, and check which moves that
            // solution needs.
            result = {std::move(other)};
            move = forbidden.size();
        } else if (share <= Needed) {
            result.needs.set(move);
            result.without = std::max(result.without, share);
        }
    }
    return result;
}
