#pragma once

#include "match/aim/SimulatedPiece.h"

class Board;

/// What a shot will do. A way leads from point to point in straight lines.
struct Prediction {
    /// From where the striker stands to where it touches the first thing in its way.
    std::vector<Vec2> striker;
    /// From where the first token that it hits lies to that token's first cushion or pocket. Empty if it hits
    /// none.
    std::vector<Vec2> token;
};

/// Plays shots in a world of its own before they are taken. Nothing changes in the match, where the same shot
/// then does the same.
class PredictionManager {
public:
    PredictionManager();

    /// The next second of a shot with that force to where the striker looks. The token's way is cut off after
    /// `longest`.
    Prediction SimulateImpulse(const Board& board, const PhysicsBody& striker, float thrust,
                               float longest = PhysicsWorld::Unbounded);

private:
    void copyObstacles(const PhysicsWorld& from);

    PhysicsWorld trajectoryPhysicsScene;
    BoardBodies bodies{trajectoryPhysicsScene};
    SimulatedPiece striker{*bodies.striker};
    std::vector<SimulatedPiece> tokens;
    std::vector<PhysicsBody*> obstacles;
};
