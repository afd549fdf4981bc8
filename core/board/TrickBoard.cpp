#include "board/TrickBoard.h"

#include <cmath>

using namespace BoardSheet;

bool TrickBoard::Shot::isPossible() const {
    constexpr float Rounding = 1.0001f;
    return std::abs(slider) <= SliderRange * Rounding && std::isfinite(yaw) && thrust >= LeastThrust &&
           thrust <= BoardSheet::thrust(MaxPull) * Rounding;
}

TrickBoard::TrickBoard(const TrickLayout& layout) {
    auto& tokens = laid.bodies.tokens;
    for (auto* token : tokens) token->setActive(false);
    auto lay = [&](size_t token, Vec2 place) {
        tokens[token]->setActive(true);
        tokens[token]->place(place, 0);
    };
    for (size_t i = 0; i < layout.obstacles.size(); ++i) lay(i, layout.obstacles[i]);
    lay(TrickLayout::Golden, layout.token);
    laid.bodies.striker->setActive(false);
    while (!laid.bodies.isAtRest()) laid.physics.step();

    played.bodies.striker->setSolid(true);
    for (auto* token : played.bodies.tokens) token->owner = this;
}

std::optional<Vec2> TrickBoard::play(const Shot& shot) {
    auto& bodies = played.bodies;
    bodies.copyPieces(laid.bodies);
    bodies.striker->setActive(true);
    bodies.striker->place(strikerSpot(0, shot.slider), shot.yaw);
    bodies.striker->push(facing(shot.yaw) * shot.thrust);
    // Prevents an endless loop. Even after a shot at full power, all pieces rest within 200 steps.
    constexpr int LongestSteps = 1000;
    for (int step = 0; step < LongestSteps && !bodies.isAtRest(); ++step) played.physics.step();
    auto& golden = *bodies.tokens[TrickLayout::Golden];
    if (!golden.isActive()) return {};
    return golden.position();
}

void TrickBoard::triggerEntered(PhysicsBody& own, PhysicsBody& other) {
    if (other.isHole()) own.setActive(false);
}
