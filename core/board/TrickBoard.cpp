#include "board/TrickBoard.h"

#include <cmath>

using namespace BoardSheet;

bool TrickBoard::Shot::isPossible() const {
    constexpr float Tolerance = 1.0001f;
    return std::abs(slider) <= SliderRange * Tolerance && std::isfinite(yaw) && thrust >= MinThrust &&
           thrust <= BoardSheet::thrust(MaxPull) * Tolerance;
}

TrickBoard::TrickBoard(const TrickLayout& layout) {
    auto& tokens = start.bodies.tokens;
    for (auto* token : tokens) token->setActive(false);
    auto placeToken = [&](size_t token, Vec2 position) {
        tokens[token]->setActive(true);
        tokens[token]->place(position, 0);
    };
    for (size_t i = 0; i < layout.obstacles.size(); ++i) placeToken(i, layout.obstacles[i]);
    placeToken(TrickLayout::Golden, layout.token);
    start.bodies.striker->setActive(false);
    // Until placed tokens rest, they push touching neighbours away a little.
    while (!start.bodies.isAtRest()) start.physics.step();

    // `play` copies the pieces from `start` to `simulated`, and plays the shot there.
    simulated.bodies.striker->setSolid(true); // tokens pass through a new striker
    // As the owner, this object is notified when a token reaches a pocket, and then deactivates the token.
    for (auto* token : simulated.bodies.tokens) token->owner = this;
}

std::optional<Vec2> TrickBoard::play(const Shot& shot) {
    auto& bodies = simulated.bodies;
    bodies.copyPieces(start.bodies);
    bodies.striker->setActive(true);
    bodies.striker->place(strikerPosition(/*seat=*/0, shot.slider), shot.yaw);
    bodies.striker->applyForce(directionOf(shot.yaw) * shot.thrust);
    // Prevents an endless loop. Even after a shot at full power, all pieces rest within 200 steps.
    constexpr int MaxSteps = 1000;
    for (int step = 0; step < MaxSteps && !bodies.isAtRest(); ++step) simulated.physics.step();
    auto& golden = *bodies.tokens[TrickLayout::Golden];
    if (!golden.isActive()) return {}; // the golden token has fallen into a pocket
    return golden.position();
}

void TrickBoard::triggerEntered(PhysicsBody& token, PhysicsBody& other) {
    if (other.isHole()) token.setActive(false);
}
