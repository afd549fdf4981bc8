#include "prove/TrialBoard.h"

#include "board/LevelObjectClass.h"

#include <algorithm>

using namespace BoardSheet;

TrialBoard::World::World(const LevelLayout& layout) {
    for (auto& obstacle : layout.obstacles) physics.add(obstacle);
}

TrialBoard::TrialBoard(const LevelObjectClass& level, bool strikerFalls)
    : layout(level), numberOfShots(level.numberOfShots), strikerFalls(strikerFalls) {
    laid.bodies.striker->setActive(false);
    played.bodies.striker->setSolid(true);
    played.bodies.striker->owner = this;
    for (auto* token : played.bodies.tokens) token->owner = this;
}

Attempt TrialBoard::begin() const {
    Attempt attempt{{layout.tokens, layout.tokenPositions}, {layout.tokens, numberOfShots}};
    attempt.rules.shotOver();
    return attempt;
}

void TrialBoard::lay(const Position& position) {
    if (auto key = position.key(); std::exchange(laidKey, key) == key) return;
    for (size_t token = 0; token < Tokens::Count; ++token) {
        laid.bodies.tokens[token]->setActive(position.tokens.test(token));
        laid.bodies.tokens[token]->place(position.spots[token], 0);
    }
    while (!laid.bodies.isAtRest()) laid.physics.step();
}

bool TrialBoard::isFree(const Position& position, float slider) {
    lay(position);
    return laid.physics
        .overlaps(Shot{slider}.from(), StrikerRadius, {.layers = BodyLayer::Token | BodyLayer::Obstacle})
        .empty();
}

Trace TrialBoard::play(const Position& position, const Shot& shot) {
    ++shotsPlayed;
    lay(position);
    auto& bodies = played.bodies;
    bodies.copyPieces(laid.bodies);
    bodies.striker->setActive(true);
    bodies.striker->place(shot.from(), shot.yaw);
    bodies.striker->push(facing(shot.yaw) * thrust(shot.pull));

    trace = {.shot = shot, .after = position};
    trace.ways[Trace::Striker] = {{shot.from()}};
    while (!bodies.isAtRest()) {
        metInStep = {};
        played.physics.step();
    }
    for (size_t piece = 0; piece < Trace::Pieces; ++piece) {
        Vec2 end = (piece == Trace::Striker ? bodies.striker : bodies.tokens[piece])->position();
        if (!trace.ways[piece].empty()) trace.ways[piece].push_back({end});
        if (piece != Trace::Striker) trace.after.spots[piece] = end;
    }
    return std::move(trace);
}

int TrialBoard::numberOf(const PhysicsBody& body) const {
    if (body.tag() == Tag::Coin)
        return int(std::ranges::find(played.bodies.tokens, &body) - played.bodies.tokens.begin());
    return body.tag() == Tag::Striker    ? Trace::Striker
           : body.tag() == Tag::Obstacle ? Trace::Peg
                                         : Trace::Rail;
}

void TrialBoard::touched(PhysicsBody& own, PhysicsBody& other, float) {
    auto piece = size_t(numberOf(own));
    auto& way = trace.ways[piece];
    if (way.empty()) way.push_back({trace.after.spots[piece]});
    way.push_back({played.physics.turns(own)[metInStep[piece]++], numberOf(other)});
}

void TrialBoard::triggerEntered(PhysicsBody& own, PhysicsBody& other) {
    int piece = numberOf(own);
    if (!other.isHole() || (piece == Trace::Striker && !strikerFalls)) return;
    own.setActive(false);
    if (piece == Trace::Striker) {
        trace.foul = true;
        return;
    }
    // A token that was placed over a pocket falls without being hit. It has no path yet, so add its position.
    if (trace.ways[size_t(piece)].empty()) trace.ways[size_t(piece)].push_back({own.position()});
    trace.fallen.push_back(piece);
    trace.after.tokens.reset(size_t(piece));
}

void TrialBoard::judge(Attempt& attempt, const Trace& shot) {
    attempt.position = shot.after;
    shot.tell(attempt.rules);
    for (auto& decision : attempt.rules.shotOver())
        if (auto* back = std::get_if<Decide::ReturnToken>(&decision)) {
            auto token = size_t(back->token);
            lay(attempt.position);
            attempt.position.spots[token] = laid.physics.freeSpot(layout.tokenPositions[token], TokenRadius);
            attempt.position.tokens.set(token);
        }
}
