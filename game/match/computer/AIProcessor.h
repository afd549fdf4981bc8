#pragma once

#include "board/BoardBodies.h"
#include "match/computer/AIModel.h"
#include "match/computer/PossibleHit.h"
#include "match/computer/SeatView.h"

#include <optional>
#include <vector>

/// Looks for shots for one seat. It plays nothing out: it casts discs and rays over the board, from a pocket
/// to a token and on to the base line, straight, at an angle or off a rail.
class AIProcessor {
public:
    AIProcessor(const AIModel& model, const PhysicsWorld& world, const BoardBodies& bodies, int seat);

    /// Notes every way to drive that token into that pocket, 0 to 3 as `PossibleHit` counts them.
    void evaluate(int pocketId, int coin);
    /// The best of what was noted, if any; the first of equals. None that is barred.
    std::optional<PossibleHit> choose() const;
    /// A shot had its chance. Should its token lie there again, it would come to nothing again.
    void bar(const PossibleHit& hit) { barred.push_back(hit); }

    /// Looks for shots of another striker than the usual one.
    void setStriker(const Matter& matter, float forceFactor);

    std::vector<PossibleHit> possibleHits;
    const AIModel& model;

private:
    struct Line;

    // Ways to hit a token, by the line on which it has to go
    bool straight(const Line& line);
    void sweepAngles(const Line& line);
    void SetSweepDirection(Vec2 coin, int pocketId);
    bool direct(const Line& line, Vec2 area, Vec2 direction, float cut);
    void offRail(const Line& line, Vec2 direction, float cut);
    bool note(const Line& line, Vec2 from, Vec2 aim, float cut, std::optional<float> toRail = {});

    // What is there
    CastHit look(Vec2 from, float radius, Vec2 direction) const;
    bool isFree(Vec2 spot, float radius = RoomForStriker, const PhysicsBody* but = nullptr) const;
    bool meets(const Line& line, Vec2 from) const;
    bool losesStriker(const Line& line, const PossibleHit& hit) const;

    static constexpr float RoomForStriker = 0.23f;

    const PhysicsWorld& world;
    const BoardBodies& bodies;
    const int seat;
    const SeatView view;
    Matter striker = BoardSheet::StrikerMatter;
    float force = BoardSheet::ForceFactor;
    /// Whether angles are tried from left to right; some places keep what the one before has set.
    bool increment = false;
    std::vector<PossibleHit> barred;
};
