#include "prove/TrialBoard.h"

#include "board/LevelObjectClass.h"

#include <algorithm>

using namespace BoardSheet;

TrialBoard::World::World(const LevelLayout& layout) {
    for (auto& obstacle : layout.obstacles) physics.add(obstacle);
}

TrialBoard::TrialBoard(const LevelObjectClass& level, bool strikerFalls)
    : layout(level), numberOfShots(level.numberOfShots), strikerFalls(strikerFalls) {
    restingWorld.bodies.striker->setActive(false);
    shotWorld.bodies.striker->setSolid(true);
    shotWorld.bodies.striker->owner = this;
    for (auto* token : shotWorld.bodies.tokens) token->owner = this;
}

Attempt TrialBoard::startAttempt() const {
    Attempt attempt{{layout.tokens, layout.tokenPositions}, {layout.tokens, numberOfShots}};
    attempt.rules.shotOver(); // the first call starts the level
    return attempt;
}

// Sets up the tokens of a position in `restingWorld`.
void TrialBoard::placeTokens(const Position& position) {
    auto key = position.key();
    if (key == restingKey) return; // the tokens are already there
    restingKey = key;
    for (size_t token = 0; token < Tokens::Count; ++token) {
        restingWorld.bodies.tokens[token]->setActive(position.tokens.test(token));
        restingWorld.bodies.tokens[token]->place(position.spots[token], /*yaw=*/0);
    }
    while (!restingWorld.bodies.isAtRest()) restingWorld.physics.step();
}

bool TrialBoard::hasRoom(const Position& position, float slider) {
    placeTokens(position);
    return restingWorld.physics
        .overlaps(Shot{slider}.startPoint(), StrikerRadius,
                  {.layers = BodyLayer::Token | BodyLayer::Obstacle})
        .empty();
}

// Simulates a shot. Meanwhile, the physics calls `touched` and `triggerEntered`, which add all hits and
// pocketed tokens to `trace`.
Trace TrialBoard::play(const Position& position, const Shot& shot) {
    ++shotsPlayed;
    placeTokens(position);
    auto& bodies = shotWorld.bodies;
    bodies.copyPieces(restingWorld.bodies); // the tokens of the position, at rest
    bodies.striker->setActive(true);
    bodies.striker->place(shot.startPoint(), shot.yaw);
    bodies.striker->applyForce(directionOf(shot.yaw) * thrust(shot.pull));

    trace = {.shot = shot, .after = position};
    trace.paths[Trace::Striker] = {{shot.startPoint()}};
    while (!bodies.isAtRest()) {
        contactsInStep = {};
        shotWorld.physics.step();
    }
    for (size_t piece = 0; piece < Trace::PieceCount; ++piece) {
        Vec2 end = (piece == Trace::Striker ? bodies.striker : bodies.tokens[piece])->position();
        if (!trace.paths[piece].empty()) trace.paths[piece].push_back({end});
        if (piece != Trace::Striker) trace.after.spots[piece] = end;
    }
    return std::move(trace);
}

// Returns the number of a piece, as in `Trace::Piece`.
int TrialBoard::pieceOf(const PhysicsBody& body) const {
    if (body.tag() == Tag::Coin)
        return int(std::ranges::find(shotWorld.bodies.tokens, &body) - shotWorld.bodies.tokens.begin());
    return body.tag() == Tag::Striker    ? Trace::Striker
           : body.tag() == Tag::Obstacle ? Trace::Peg
                                         : Trace::Rail;
}

// Called by the physics when the piece `own` has hit something. Adds the hit to the piece's path.
void TrialBoard::touched(PhysicsBody& own, PhysicsBody& other, float) {
    auto piece = size_t(pieceOf(own));
    auto& path = trace.paths[piece];
    if (path.empty()) path.push_back({trace.after.spots[piece]});
    // The physics has a list with the position of each contact in this step, in the same order.
    size_t contact = contactsInStep[piece]++;
    path.push_back({shotWorld.physics.bouncePositions(own)[contact], pieceOf(other)});
}

// Called by the physics when the piece `own` reaches a pocket.
void TrialBoard::triggerEntered(PhysicsBody& own, PhysicsBody& other) {
    int piece = pieceOf(own);
    // `strikerFalls` is false for trick shots, where the striker can't fall into pockets.
    if (!other.isHole() || (piece == Trace::Striker && !strikerFalls)) return;
    own.setActive(false);
    if (piece == Trace::Striker) {
        trace.isFoul = true;
        return;
    }
    // A token that was placed over a pocket falls without being hit. It has no path yet, so add its position.
    if (trace.paths[size_t(piece)].empty()) trace.paths[size_t(piece)].push_back({own.position()});
    trace.pocketed.push_back(piece);
    trace.after.tokens.reset(size_t(piece));
}

void TrialBoard::applyRules(Attempt& attempt, const Trace& shot) {
    attempt.position = shot.after;
    shot.applyTo(attempt.rules);
    for (auto& decision : attempt.rules.shotOver())
        if (auto* returned = std::get_if<Decide::ReturnToken>(&decision)) {
            auto token = size_t(returned->token);
            placeTokens(attempt.position);
            attempt.position.spots[token] =
                restingWorld.physics.freeSpot(layout.tokenPositions[token], TokenRadius);
            attempt.position.tokens.set(token);
        }
}
