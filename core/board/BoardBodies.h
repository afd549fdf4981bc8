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
        /// Layers that the computer player checks when it searches for shots.
        Striking = Token | Boundary | StrikerArea
    };
};

struct StrikerAttributes;
/// Returns the mass, bounciness and friction of a striker from the catalogue.
BodyMaterial strikerMaterial(const StrikerAttributes& attributes);

/// All bodies of a board. They belong to the `PhysicsWorld` that the constructor receives.
struct BoardBodies {
    /// Creates the bodies as at the start of a match, with the striker on the base line of seat 0.
    explicit BoardBodies(PhysicsWorld& world);
    /// Adds another striker in the middle of a seat's base line. Other pieces pass through the striker until
    /// `setSolid(true)` is called.
    static PhysicsBody& addStriker(PhysicsWorld& world, int seat);

    /// Copies the tokens and the striker from another board, for example to preview a shot. Doesn't change
    /// whether they are solid.
    void copyPieces(const BoardBodies& from);
    /// True if the striker and all tokens in play are at rest.
    bool isAtRest() const;

    std::array<PhysicsBody*, 4> rails;
    std::array<PhysicsBody*, BoardSheet::PocketCount> pockets;
    /// The strips along the base lines. The computer player activates them while it searches for a shot.
    std::array<PhysicsBody*, BoardSheet::SeatCount> strikingAreas;
    std::array<PhysicsBody*, BoardSheet::TokenCount> tokens;
    PhysicsBody* striker;
};
