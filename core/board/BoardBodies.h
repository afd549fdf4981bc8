#pragma once

#include "board/BoardSheet.h"
#include "platform/Physics.h"

#include <array>

/// The type of a body on the board.
struct Tag {
    enum : int { Coin = 1, Striker, Boundary, PocketTrigger, StrikerArea, Obstacle };
};

/// Layers by which physics queries select bodies.
struct BodyLayer {
    enum : uint32_t {
        Token = 1,
        Striker = 2,
        Boundary = 4,
        Pocket = 8,
        StrikerArea = 16,
        Obstacle = 32,
        /// Layers that can stop a cast from a token towards a base line: tokens, rails and striking areas.
        Striking = Token | Boundary | StrikerArea
    };
};

struct StrikerAttributes;
/// Returns the mass, bounciness and friction of a striker from the catalogue.
BodyMaterial strikerMaterial(const StrikerAttributes& attributes);

/// All bodies of a board, created in a physics world. Matches, previews, tests and benchmarks use them. The
/// world owns the bodies. To be notified of what happens to a body, set its `owner`.
struct BoardBodies {
    /// Creates the start of a match: the tokens on their home positions, and a striker on the base line of
    /// seat 0. The striking areas are inactive.
    explicit BoardBodies(PhysicsWorld& world);
    /// Adds another striker, at rest in the middle of a seat's base line. It is a trigger at first, so it
    /// passes through other pieces.
    static PhysicsBody& addStriker(PhysicsWorld& world, int seat);

    /// Copies the tokens and the striker from another board, but not whether the striker is solid. If it is
    /// solid on both boards, the same shot has exactly the same result on both.
    void copyPieces(const BoardBodies& from);
    /// True if the striker and all tokens in play are at rest.
    bool isAtRest() const;

    std::array<PhysicsBody*, 4> rails;
    std::array<PhysicsBody*, BoardSheet::Pockets> pockets;
    std::array<PhysicsBody*, BoardSheet::Seats> strikingAreas;
    std::array<PhysicsBody*, BoardSheet::Tokens> tokens;
    PhysicsBody* striker;
};
