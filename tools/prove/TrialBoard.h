#pragma once

#include "prove/Trace.h"
#include "rules/LevelRules.h"

/// A level that is being played.
struct Attempt {
    Position position;
    LevelRules rules;

    bool isWon() const { return rules.isGameOver && position.tokens.none(); }
};

/// Plays the shots of a level without a running app. It uses the bodies, physics and rules of a real match,
/// so each shot has the same result as in the app.
class TrialBoard : BodyOwner {
public:
    /// Set `strikerFalls` to false for trick shots, where the striker can't fall into pockets.
    explicit TrialBoard(const LevelObjectClass& level, bool strikerFalls = true);

    const LevelLayout layout;

    /// Returns a new attempt at the level, before the first shot.
    Attempt begin() const;
    /// Returns whether the striker has room at this position of the base line.
    bool isFree(const Position& position, float slider);
    Trace play(const Position& position, const Shot& shot);
    /// Applies the rules after a shot, and puts tokens back on the board if the rules require this.
    void judge(Attempt& attempt, const Trace& trace);

    /// Number of shots played so far.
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
    /// `laid` contains the pieces at rest. For each shot, `play` copies them to `played` and simulates the
    /// shot there.
    World laid{layout}, played{layout};
    std::string laidKey;
    Trace trace;
    /// How many things each piece has hit in the current physics step.
    std::array<size_t, Trace::Pieces> metInStep{};
};
