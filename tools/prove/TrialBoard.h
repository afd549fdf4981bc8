#pragma once

#include "prove/Trace.h"
#include "rules/LevelRules.h"

/// A level under way.
struct Attempt {
    Position position;
    LevelRules rules;

    bool isWon() const { return rules.isGameOver && position.tokens.none(); }
};

/// A level's board without a game around it: the bodies, physics and rules of a match, so that a shot does
/// the same here as there.
class TrialBoard : BodyOwner {
public:
    /// In a trick shot the striker runs over the pockets.
    explicit TrialBoard(const LevelObjectClass& level, bool strikerFalls = true);

    const LevelLayout layout;

    /// Before the first shot.
    Attempt begin() const;
    /// The striker has room to stand there.
    bool isFree(const Position& position, float slider);
    Trace play(const Position& position, const Shot& shot);
    /// Lets the rules judge a shot, and puts back what they say.
    void judge(Attempt& attempt, const Trace& trace);

    /// So far.
    long shotsPlayed = 0;

private:
    struct World {
        explicit World(const LevelLayout& layout);
        PhysicsWorld physics;
        BoardBodies bodies{physics};
    };

    void lay(const Position& position);
    int numberOf(const PhysicsBody& body) const;
    void touched(PhysicsBody& own, PhysicsBody& other, float speed) override;
    void triggerEntered(PhysicsBody& own, PhysicsBody& other) override;

    const int numberOfShots;
    const bool strikerFalls;
    /// Holds a position at rest; each shot is played on a copy.
    World laid{layout}, played{layout};
    std::string laidKey;
    Trace trace;
    /// How many things each piece has met in this step.
    std::array<size_t, Trace::Pieces> metInStep{};
};
