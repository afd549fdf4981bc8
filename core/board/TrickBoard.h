#pragma once

#include "board/BoardBodies.h"
#include "board/TrickLayout.h"

/// The board of a trick shot without a game around it. A shot does the same here as on the player's board, to
/// the bit.
class TrickBoard : BodyOwner {
public:
    explicit TrickBoard(const TrickLayout& layout);

    struct Shot {
        float slider = 0; ///< where the striker stands on its base line
        float yaw = 0;    ///< degrees
        float thrust = 0;

        /// A finger could make it.
        bool isPossible() const;
    };

    /// Where the golden token comes to rest; nothing if it falls. The striker itself runs over the pockets.
    std::optional<Vec2> play(const Shot& shot);

private:
    void triggerEntered(PhysicsBody& own, PhysicsBody& other) override;

    struct World {
        PhysicsWorld physics;
        BoardBodies bodies{physics};
    };
    /// Holds the layout at rest; each shot is played on a copy.
    World laid, played;
};
