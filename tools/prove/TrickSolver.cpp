#include "prove/TrickSolver.h"

#include "board/LevelObjectClass.h"

#include <algorithm>

using namespace BoardSheet;

TrickSolver::TrickSolver(const TrickLayout& layout)
    : layout(layout), board(layout), tracingBoard(levelOf(layout), false) {
    for (Vec2 spot : layout.obstacles) pegs.push_back({.radius = TokenRadius, .position = spot});
}

LevelObjectClass TrickSolver::levelOf(const TrickLayout& layout) {
    LevelObjectClass level{.numberOfShots = 4};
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
    int count = int(strikerPath.size()) - 2, banks = 0;
    float pathLength = 0;
    for (size_t i = 1; i < tokenPath.size(); ++i)
        pathLength += distance(tokenPath[i - 1].point, tokenPath[i].point);
    constexpr float LongWay = 3;
    moves.add(Move::Long, pathLength > LongWay);
    // If other tokens passed the striker's hit on to the golden token, count them.
    for (int token = TrickLayout::Golden; token != strikerPath.back().hit; ++count)
        token = trace.paths[size_t(token)][1].hit;
    for (size_t i = 2; i + 1 < tokenPath.size(); ++i) {
        auto& [point, hit] = tokenPath[i];
        count += hit < Tokens::Count;
        if (hit != Trace::Rail ||
            !isRebound(point, degreesBetween(point - tokenPath[i - 1].point, tokenPath[i + 1].point - point)))
            continue;
        bool isEnd = std::abs(point.z) > std::abs(point.x);
        moves.add(Move::Far, isEnd && point.z > 0);
        moves.add(Move::Near, isEnd && point.z < 0);
        moves.add(Move::Twice, ++banks > 1);
    }
    return count + banks;
}

std::optional<TrickSolver::Option> TrickSolver::tryShot(const Shot& shot) {
    auto trace = tracingBoard.play(start, shot);
    Vec2 end = trace.after.spots[TrickLayout::Golden];
    if (!trace.after.has(TrickLayout::Golden) || distance(end, layout.token) < TokenRadius) return {};
    auto moves = trace.movesOf(TrickLayout::Golden, pegs);
    if (moves.none()) return {};
    moves.add(Move::Wide, std::abs(shot.slider) > 0.7f * SliderRange);
    auto scattered = std::ranges::count_if(trace.paths, [](auto& way) { return !way.empty(); }) - 2;
    moves.add(Move::Break, scattered > 1);
    int deflections = addDeflections(trace, moves);
    return Option{shot, end, moves, deflections};
}

std::vector<TrickSolver::Option> TrickSolver::searchShots(int shots) {
    std::vector<Option> found;
    Random random;
    constexpr float Reach = StrikerRadius + TokenRadius, Side = 2 * (FieldHalfWidth - StrikerRadius);
    for (int i = 0; i < shots; ++i) {
        Shot shot{float(random.between(-1, 1)) * SliderRange, 0,
                  float(0.28 + 1.1 * random.uniform() * random.uniform())};
        Vec2 aim = layout.token;
        // Aim every fifth shot at another token instead of the golden one.
        if (!layout.obstacles.empty() && i % 5 == 0)
            aim = layout.obstacles[size_t(random.range(0, int(layout.obstacles.size())))];
        // In half of the shots, the striker hits a rail first. So aim at the token's mirror image.
        switch (i % 8) {
        case 1:
            aim.x = -Side - aim.x;
            break;
        case 3:
            aim.x = Side - aim.x;
            break;
        case 5:
            aim.z = Side - aim.z;
            break;
        case 7:
            aim = {std::copysign(Side, float(random.between(-1, 1))) - aim.x, Side - aim.z};
            break;
        }
        Vec2 direction = aim - shot.startPoint();
        float offset = float(random.between(-1, 1)) * Reach;
        shot.yaw = yawOf(direction) + yawOf({offset, direction.length()});
        if (i % 8 % 2 == 1) shot.pull += 0.2f;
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
        Shot shot{float(random.between(-1, 1)) * SliderRange, 0, 1.3f};
        int token = random.range(-1, int(layout.obstacles.size()));
        shot.yaw = yawOf((token < 0 ? layout.token : layout.obstacles[size_t(token)]) - shot.startPoint());
        auto end = play(ModelPlayers::withErrors(ModelPlayers::Blind, shot, 0, random));
        hits += end && layout.circleAt(*end) >= 0;
    }
    return double(hits) / shots;
}
