#pragma once

#include "board/BoardBodies.h"
#include "board/TrickLayout.h"

/// Simulates trick shots without the app's screens, for example on the server. A shot has exactly the same
/// result here as on the player's board.
class TrickBoard : BodyOwner {
public:
    explicit TrickBoard(const TrickLayout& layout);

    struct Shot {
        float slider = 0; ///< position of the striker on its base line
        float yaw = 0;    ///< in degrees
        float thrust = 0;

        /// Returns whether a player could make this shot.
        bool isPossible() const;
    };

    /// Plays a shot. Returns where the golden token comes to rest, or nothing if it falls into a pocket. In
    /// trick shots, pockets don't catch the striker.
    std::optional<Vec2> play(const Shot& shot);

private:
    void triggerEntered(PhysicsBody& own, PhysicsBody& other) override;

    struct World {
        PhysicsWorld physics;
        BoardBodies bodies{physics};
    };
    /// `start` is the board before a shot, and `simulated` the board on which `play` simulates the shot.
    World start, simulated;
};
