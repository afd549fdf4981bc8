#pragma once

#include "board/BoardSheet.h"
#include "platform/Physics.h"

#include <array>

/// What a body of the board is.
struct Tag {
    enum : int { Coin = 1, Striker, Boundary, PocketTrigger, StrikerArea, Obstacle };
};

/// By what queries choose bodies.
struct BodyLayer {
    enum : uint32_t {
        Token = 1,
        Striker = 2,
        Boundary = 4,
        Pocket = 8,
        StrikerArea = 16,
        Obstacle = 32,
        /// What may lie between a token and a base line.
        Striking = Token | Boundary | StrikerArea
    };
};

struct StrikerAttributes;
/// What a striker of the catalogue is made of.
Matter strikerMatter(const StrikerAttributes& attributes);

/// All bodies of a board in a world: for a match, its preview, a test or a benchmark alike. They belong to
/// the world; whoever plays them takes them by setting their `owner`.
struct BoardBodies {
    /// The tokens on their home spots, a striker on the base line of seat 0, striking areas off.
    explicit BoardBodies(PhysicsWorld& world);
    /// One more striker, at rest as a trigger in the middle of a seat's base line.
    static PhysicsBody& addStriker(PhysicsWorld& world, int seat);

    /// Makes the tokens and the striker the same as those of another board. The same shot then does the same
    /// on both, to the bit. Whether the striker is solid stays.
    void copyPieces(const BoardBodies& from);
    /// The striker and all tokens in play.
    bool isAtRest() const;

    std::array<PhysicsBody*, 4> rails;
    std::array<PhysicsBody*, BoardSheet::Pockets> pockets;
    std::array<PhysicsBody*, BoardSheet::Seats> strikingAreas;
    std::array<PhysicsBody*, BoardSheet::Tokens> tokens;
    PhysicsBody* striker;
};
