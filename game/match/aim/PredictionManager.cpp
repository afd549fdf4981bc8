#include "match/aim/PredictionManager.h"

#include "match/board/Board.h"

namespace {

constexpr int Iterations = 50;

/// Cuts off a path after the length `longest`. Returns false if the path is shorter.
bool shorten(std::vector<Vec2>& path, float maxLength) {
    for (size_t i = 1; i < path.size(); ++i) {
        float length = distance(path[i - 1], path[i]);
        if (length >= maxLength) {
            path[i] = path[i - 1] + (path[i] - path[i - 1]).unit() * maxLength;
            path.resize(i + 1);
            return true;
        }
        maxLength -= length;
    }
    return false;
}

} // namespace

PredictionManager::PredictionManager() {
    bodies.striker->setSolid(true);
    tokens.reserve(bodies.tokens.size()); // must not move in memory, because bodies point to them
    for (auto* token : bodies.tokens) tokens.emplace_back(*token);
}

Prediction PredictionManager::SimulateImpulse(const Board& board, const PhysicsBody& realStriker,
                                              float thrust, float maxTokenPath) {
    bodies.copyPieces(board.bodies);
    bodies.striker->setMaterial(realStriker.material());
    bodies.striker->copyState(realStriker);
    copyObstacles(board.world);
    bodies.striker->applyForce(directionOf(realStriker.yaw()) * thrust);

    striker.path = {realStriker.position()};
    SimulatedPiece* hit = nullptr;
    bool isMoving = true;
    for (int i = 0; i < Iterations && isMoving; ++i) {
        striker.startStep();
        for (auto& token : tokens) token.startStep();
        trajectoryPhysicsScene.step();
        if (!hit) {
            isMoving = striker.recordStep(trajectoryPhysicsScene, [](auto&) { return true; });
            if (striker.touches.empty() || striker.touches[0]->tag() != Tag::Coin) continue;
            hit = striker.touches[0]->ownerAs<SimulatedPiece>();
            hit->path = {board.bodies.tokens[size_t(hit - tokens.data())]->position()};
        }
        isMoving = hit->recordStep(trajectoryPhysicsScene, [](auto& other) {
            return other.tag() == Tag::Boundary;
        }) && !shorten(hit->path, maxTokenPath);
    }
    return {{realStriker.position(), striker.path.back()}, hit ? hit->path : std::vector<Vec2>{}};
}

/// Copies the obstacles on the board. Only levels have obstacles.
void PredictionManager::copyObstacles(const PhysicsWorld& from) {
    constexpr float SearchRadius = 2 * BoardSheet::FieldHalfWidth;
    auto boardObstacles = from.overlaps({0, 0}, SearchRadius, {.layers = BodyLayer::Obstacle});
    if (boardObstacles.size() != obstacles.size()) {
        for (auto* obstacle : obstacles) trajectoryPhysicsScene.remove(*obstacle);
        obstacles.clear();
        for (auto* it : boardObstacles)
            obstacles.push_back(&trajectoryPhysicsScene.add({.radius = it->radius(),
                                                             .halfSize = it->halfSize(),
                                                             .fixed = it->isFixed(),
                                                             .material = it->material(),
                                                             .tag = it->tag()}));
    }
    for (size_t i = 0; i < boardObstacles.size(); ++i) obstacles[i]->copyState(*boardObstacles[i]);
}
