#pragma once

#include "board/BoardBodies.h"
#include "match/computer/AIModel.h"
#include "match/computer/PossibleHit.h"
#include "match/computer/SeatView.h"

#include <optional>
#include <vector>

/// Searches for the possible shots of one seat. It doesn't simulate them. Instead, it casts discs and rays
/// from a pocket to a token and on to the base line: straight, at an angle or off a rail.
class AIProcessor {
public:
    AIProcessor(const AIModel& model, const PhysicsWorld& world, const BoardBodies& bodies, int seat);

    /// Finds all shots that drive this token into this pocket, and adds them to `possibleHits`. Pockets are
    /// numbered 0 to 3, as in `PossibleHit`.
    void evaluate(int pocketId, int coin);
    /// Returns the best shot in `possibleHits` that wasn't excluded by `exclude`. If several are equally
    /// good, returns the first.
    std::optional<PossibleHit> bestHit() const;
    /// Excludes a shot that has been played. If its token lies at the same position again, the same shot
    /// would fail again.
    void exclude(const PossibleHit& hit) { excluded.push_back(hit); }

    /// Sets the material and the force factor of the seat's striker.
    void setStriker(const BodyMaterial& material, float forceFactor);

    std::vector<PossibleHit> possibleHits;
    const AIModel& model;

private:
    struct TokenPath;

    // The following functions search for shots that drive a token along `path`.
    bool addStraightShot(const TokenPath& path);
    void sweepAngles(const TokenPath& path);
    void SetSweepDirection(Vec2 coin, int pocketId);
    bool addDirectShot(const TokenPath& path, Vec2 area, Vec2 direction, float cutAngle);
    void addRailShot(const TokenPath& path, Vec2 direction, float cutAngle);
    bool addHit(const TokenPath& path, Vec2 from, Vec2 aim, float cutAngle, std::optional<float> toRail = {});

    // The following functions check where pieces are on the board.
    CastHit castDisc(Vec2 from, float radius, Vec2 direction) const;
    bool isFree(Vec2 position, float radius = RoomForStriker, const PhysicsBody* except = nullptr) const;
    bool reachesToken(const TokenPath& path, Vec2 from) const;
    bool pocketsStriker(const TokenPath& path, const PossibleHit& hit) const;

    static constexpr float RoomForStriker = 0.23f;

    const PhysicsWorld& world;
    const BoardBodies& bodies;
    const int seat;
    const SeatView view;
    BodyMaterial striker = BoardSheet::StrikerMaterial;
    float force = BoardSheet::ForceFactor;
    /// True if angles are tried from left to right.
    bool isLeftToRight = false;
    std::vector<PossibleHit> excluded;
};
