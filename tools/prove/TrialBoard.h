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
    Attempt startAttempt() const;
    /// Returns whether the striker has room at this position of the base line.
    bool hasRoom(const Position& position, float slider);
    Trace play(const Position& position, const Shot& shot);
    /// Applies the rules after a shot, and puts tokens back on the board if the rules require this.
    void applyRules(Attempt& attempt, const Trace& trace);

    /// Number of shots played so far.
    long shotsPlayed = 0;

private:
    struct World {
        explicit World(const LevelLayout& layout);
        PhysicsWorld physics;
        BoardBodies bodies{physics};
    };

    void placeTokens(const Position& position);
    int pieceOf(const PhysicsBody& body) const;
    void touched(PhysicsBody& own, PhysicsBody& other, float speed) override;
    void triggerEntered(PhysicsBody& own, PhysicsBody& other) override;

    const int numberOfShots;
    const bool strikerFalls;
    /// `restingWorld` contains the pieces at rest. For each shot, `play` copies them to `shotWorld` and
    /// simulates the shot there.
    World restingWorld{layout}, shotWorld{layout};
    std::string restingKey;
    Trace trace;
    /// How many things each piece has hit in the current physics step.
    std::array<size_t, Trace::PieceCount> contactsInStep{};
};
