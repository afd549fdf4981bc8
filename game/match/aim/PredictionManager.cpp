#include "match/aim/PredictionManager.h"

#include "match/board/Board.h"

namespace {

constexpr int Iterations = 50;

/// Cuts off a path after the length `longest`. Returns false if the path is shorter.
bool cut(std::vector<Vec2>& way, float longest) {
    for (size_t i = 1; i < way.size(); ++i) {
        float length = distance(way[i - 1], way[i]);
        if (length >= longest) {
            way[i] = way[i - 1] + (way[i] - way[i - 1]).unit() * longest;
            way.resize(i + 1);
            return true;
        }
        longest -= length;
    }
    return false;
}

} // namespace

PredictionManager::PredictionManager() {
    bodies.striker->setSolid(true);
    tokens.reserve(bodies.tokens.size()); // must not move in memory, because bodies point to them
    for (auto* token : bodies.tokens) tokens.emplace_back(*token);
}

Prediction PredictionManager::SimulateImpulse(const Board& board, const PhysicsBody& own, float thrust,
                                              float longest) {
    bodies.copyPieces(board.bodies);
    bodies.striker->setMaterial(own.material());
    bodies.striker->copyState(own);
    copyObstacles(board.world);
    bodies.striker->push(facing(own.yaw()) * thrust);

    striker.way = {own.position()};
    SimulatedPiece* hit = nullptr;
    bool goesOn = true;
    for (int i = 0; i < Iterations && goesOn; ++i) {
        striker.startStep();
        for (auto& token : tokens) token.startStep();
        trajectoryPhysicsScene.step();
        if (!hit) {
            goesOn = striker.follow(trajectoryPhysicsScene, [](auto&) { return true; });
            if (striker.touches.empty() || striker.touches[0]->tag() != Tag::Coin) continue;
            hit = striker.touches[0]->ownerAs<SimulatedPiece>();
            hit->way = {board.bodies.tokens[size_t(hit - tokens.data())]->position()};
        }
        goesOn = hit->follow(trajectoryPhysicsScene, [](auto& other) {
            return other.tag() == Tag::Boundary;
        }) && !cut(hit->way, longest);
    }
    return {{own.position(), striker.way.back()}, hit ? hit->way : std::vector<Vec2>{}};
}

/// Copies the obstacles on the board. Only levels have obstacles.
void PredictionManager::copyObstacles(const PhysicsWorld& from) {
    constexpr float WholeBoard = 2 * BoardSheet::FieldHalfWidth;
    auto there = from.overlaps({0, 0}, WholeBoard, {.layers = BodyLayer::Obstacle});
    if (there.size() != obstacles.size()) {
        for (auto* obstacle : obstacles) trajectoryPhysicsScene.remove(*obstacle);
        obstacles.clear();
        for (auto* it : there)
            obstacles.push_back(&trajectoryPhysicsScene.add({.radius = it->radius(),
                                                             .halfSize = it->halfSize(),
                                                             .fixed = it->isFixed(),
                                                             .material = it->material(),
                                                             .tag = it->tag()}));
    }
    for (size_t i = 0; i < there.size(); ++i) obstacles[i]->copyState(*there[i]);
}
