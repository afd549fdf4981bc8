#include "match/aim/PredictionManager.h"

#include "match/board/Board.h"

namespace {

constexpr int PredictedSteps = 50; // physics steps: one second

/// Cuts off a path after the length `maxLength`. Returns false if the path is shorter.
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

    // The striker's path ends where it first touches something. The path of the token ends at a rail.
    // `recordStep` returns false at the end of the path, or if the piece falls into a pocket.
    auto isAnything = [](auto&) { return true; };
    auto isRail = [](auto& other) { return other.tag() == Tag::Boundary; };
    striker.path = {realStriker.position()};
    SimulatedPiece* hit = nullptr;
    bool isMoving = true;
    for (int i = 0; i < PredictedSteps && isMoving; ++i) {
        striker.startStep();
        for (auto& token : tokens) token.startStep();
        trajectoryPhysicsScene.step();
        if (!hit) {
            isMoving = striker.recordStep(trajectoryPhysicsScene, isAnything);
            bool hasHitToken = !striker.touches.empty() && striker.touches[0]->tag() == Tag::Coin;
            if (!hasHitToken) continue;
            // The striker's path is complete. From this step on, record the path of the token that it hit.
            hit = striker.touches[0]->ownerAs<SimulatedPiece>();
            size_t tokenIndex = size_t(hit - tokens.data());
            hit->path = {board.bodies.tokens[tokenIndex]->position()};
        }
        isMoving = hit->recordStep(trajectoryPhysicsScene, isRail);
        if (isMoving) isMoving = !shorten(hit->path, maxTokenPath);
    }
    return {{realStriker.position(), striker.path.back()}, hit ? hit->path : std::vector<Vec2>{}};
}

/// Copies the obstacles on the board. Only levels have obstacles.
void PredictionManager::copyObstacles(const PhysicsWorld& from) {
    constexpr float SearchRadius = 2 * BoardSheet::FieldHalfWidth;
    auto boardObstacles = from.overlaps({0, 0}, SearchRadius, {.layers = BodyLayer::Obstacle});
    // The first call creates the copies. Later calls only update their state.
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
