#pragma once

#include "match/aim/SimulatedPiece.h"

class Board;

/// The predicted result of a shot. Each path is a list of points, connected by straight lines.
struct Prediction {
    /// The striker's path, from its position to the first thing that it touches.
    std::vector<Vec2> striker;
    /// The path of the first token that the striker hits, up to the first rail or pocket. Empty if it hits
    /// none.
    std::vector<Vec2> token;
};

/// Simulates shots in a separate physics world before they are made. The match doesn't change, and the real
/// shot has exactly the same result.
class PredictionManager {
public:
    PredictionManager();

    /// Predicts the first second of a shot in the striker's current direction. `thrust` is the force of the
    /// shot, and `maxTokenPath` the greatest length of the token's path.
    Prediction SimulateImpulse(const Board& board, const PhysicsBody& striker, float thrust,
                               float maxTokenPath = PhysicsWorld::Unbounded);

private:
    void copyObstacles(const PhysicsWorld& from);

    PhysicsWorld trajectoryPhysicsScene;
    BoardBodies bodies{trajectoryPhysicsScene};
    SimulatedPiece striker{*bodies.striker};
    std::vector<SimulatedPiece> tokens;
    std::vector<PhysicsBody*> obstacles;
};
