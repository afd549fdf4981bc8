#include "prove/TrickSolver.h"

#include "board/LevelObjectClass.h"

#include <algorithm>

using namespace BoardSheet;

TrickSolver::TrickSolver(const TrickLayout& layout)
    : layout(layout), board(layout), tracingBoard(levelOf(layout), false) {
    for (Vec2 spot : layout.obstacles) pegs.push_back({.radius = TokenRadius, .position = spot});
}

// Returns the trick shot's board as a level of the campaign, which `TrialBoard` can play. The golden token
// becomes the queen.
LevelObjectClass TrickSolver::levelOf(const TrickLayout& layout) {
    LevelObjectClass level{.numberOfShots = 4}; // any number, because each shot is played on a new board
    // In a level, the `z` of each token is too small by `TokenShift`.
    auto add = [&](const char* colour, Vec2 spot) {
        level.coinsList.push_back({colour, spot.x, 0, spot.z - LevelCoinClass::TokenShift});
    };
    for (size_t i = 0; i < layout.obstacles.size(); ++i)
        add(Tokens::kindOf(int(i)) == Tokens::Black ? "Black" : "White", layout.obstacles[i]);
    add("Queen", layout.token);
    return level;
}

std::optional<Vec2> TrickSolver::play(const Shot& shot) {
    return board.play({shot.slider, shot.yaw, thrust(std::max(shot.pull, 0.f))});
}

int TrickSolver::addDeflections(const Trace& trace, Moves& moves) {
    auto strikerPath = trace.strikerPathTo(TrickLayout::Golden);
    auto& tokenPath = trace.paths[TrickLayout::Golden];
    // Each contact between the striker's start and its hit on a token is a deflection.
    int count = int(strikerPath.size()) - 2, banks = 0;
    float pathLength = 0;
    for (size_t i = 1; i < tokenPath.size(); ++i)
        pathLength += distance(tokenPath[i - 1].point, tokenPath[i].point);
    constexpr float LongWay = 3;
    moves.add(Move::Long, pathLength > LongWay);
    // If other tokens passed the striker's hit on to the golden token, count them.
    for (int token = TrickLayout::Golden; token != strikerPath.back().hit; ++count)
        token = trace.paths[size_t(token)][1].hit;
    // Skip the path's start, the hit that moved the token, and the path's end.
    for (size_t i = 2; i + 1 < tokenPath.size(); ++i) {
        auto& [point, hit] = tokenPath[i];
        count += Trace::isToken(hit);
        if (hit != Trace::Rail) continue;
        Vec2 before = point - tokenPath[i - 1].point, after = tokenPath[i + 1].point - point;
        if (!isRebound(point, degreesBetween(before, after))) continue;
        bool isEndRail = std::abs(point.z) > std::abs(point.x);
        // "Far" and "near" are meant from the shooter's side of the board.
        moves.add(Move::Far, isEndRail && point.z > 0);
        moves.add(Move::Near, isEndRail && point.z < 0);
        ++banks;
        moves.add(Move::Twice, banks > 1);
    }
    return count + banks;
}

std::optional<TrickSolver::Option> TrickSolver::tryShot(const Shot& shot) {
    auto trace = tracingBoard.play(start, shot);
    Vec2 end = trace.after.spots[TrickLayout::Golden];
    // The golden token must stay on the board, and move by more than its radius.
    if (!trace.after.has(TrickLayout::Golden) || distance(end, layout.token) < TokenRadius) return {};
    auto moves = trace.movesOf(TrickLayout::Golden, pegs);
    if (moves.none()) return {};
    moves.add(Move::Wide, std::abs(shot.slider) > 0.7f * SliderRange);
    auto movedPieces = std::ranges::count_if(trace.paths, [](auto& path) { return !path.empty(); });
    auto scattered = movedPieces - 2; // without the striker and the golden token
    moves.add(Move::Break, scattered > 1);
    int deflections = addDeflections(trace, moves);
    return Option{shot, end, moves, deflections};
}

std::vector<TrickSolver::Option> TrickSolver::searchShots(int shots) {
    std::vector<Option> found;
    Random random;
    constexpr float Reach = StrikerRadius + TokenRadius;
    // The striker rebounds from a rail when its centre is at `Mirror / 2`. So the mirror image of a point x
    // in this rail is `Mirror - x`.
    constexpr float Mirror = 2 * (FieldHalfWidth - StrikerRadius);
    for (int i = 0; i < shots; ++i) {
        // The product of two random numbers is usually small. So most shots are soft, as is needed to stop
        // the token in a circle.
        Shot shot{float(random.between(-1, 1)) * SliderRange, 0,
                  float(0.28 + 1.1 * random.uniform() * random.uniform())};
        Vec2 aim = layout.token;
        // Aim every fifth shot at another token instead of the golden one.
        if (!layout.obstacles.empty() && i % 5 == 0)
            aim = layout.obstacles[size_t(random.range(0, int(layout.obstacles.size())))];
        // In every second shot, the striker hits one or two rails first. So aim at the token's mirror image.
        bool isBankShot = i % 2 == 1;
        switch (i % 8) {
        case 1: // the left rail
            aim.x = -Mirror - aim.x;
            break;
        case 3: // the right rail
            aim.x = Mirror - aim.x;
            break;
        case 5: // the far rail
            aim.z = Mirror - aim.z;
            break;
        case 7: // a side rail and the far rail
            aim = {std::copysign(Mirror, float(random.between(-1, 1))) - aim.x, Mirror - aim.z};
            break;
        }
        Vec2 direction = aim - shot.startPoint();
        // Hit the token off its centre, by a random distance at which the striker still touches it.
        float offset = float(random.between(-1, 1)) * Reach;
        float offsetAngle = yawOf({offset, direction.length()});
        shot.yaw = yawOf(direction) + offsetAngle;
        if (isBankShot) shot.pull += 0.2f; // the striker loses speed at the rail
        if (auto option = tryShot(shot.rounded())) found.push_back(*option);
    }
    return found;
}

double TrickSolver::hitRate(const Option& option, const ModelPlayers::Skill& skill,
                            const TrickLayout::Circle& circle, int shots) {
    Random random;
    int hits = 0;
    for (int i = 0; i < shots; ++i)
        if (auto end = play(ModelPlayers::withErrors(skill, option.shot, option.deflections, random)))
            hits += distance(*end, circle.centre) <= circle.radius;
    return double(hits) / shots;
}

double TrickSolver::hitRateOfBlind(int shots) {
    Random random;
    int hits = 0;
    for (int i = 0; i < shots; ++i) {
        Shot shot{float(random.between(-1, 1)) * SliderRange, /*yaw=*/0, /*pull=*/1.3f};
        constexpr int GoldenToken = -1; // the other numbers are indexes of `obstacles`
        int token = random.range(GoldenToken, int(layout.obstacles.size()));
        Vec2 target = token == GoldenToken ? layout.token : layout.obstacles[size_t(token)];
        shot.yaw = yawOf(target - shot.startPoint());
        auto end = play(ModelPlayers::withErrors(ModelPlayers::Blind, shot, 0, random));
        hits += end && layout.circleAt(*end) >= 0;
    }
    return double(hits) / shots;
}
