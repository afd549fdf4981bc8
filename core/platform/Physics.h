#pragma once

#include "platform/Vec2.h"

#include <cstdint>
#include <limits>
#include <memory>
#include <vector>

class PhysicsBody;
class PhysicsWorld;

/// Interface for objects that are notified when their body touches another body. All functions are called
/// after the physics step, so they may move, deactivate or remove bodies.
class BodyOwner {
public:
    virtual ~BodyOwner() = default;

    /// Called when two solid bodies have hit each other. `speed` is the speed at which they approached each
    /// other.
    virtual void touched(PhysicsBody& /*own*/, PhysicsBody& /*other*/, float /*speed*/) {}

    // Called when two bodies begin to touch, and at least one of them is a trigger. `triggerLeft` follows
    // later, unless one of the bodies is removed.
    virtual void triggerEntered(PhysicsBody& /*own*/, PhysicsBody& /*other*/) {}
    /// Called in each further step while the two bodies touch, even if both rest.
    virtual void triggerStayed(PhysicsBody& /*own*/, PhysicsBody& /*other*/) {}
    virtual void triggerLeft(PhysicsBody& /*own*/, PhysicsBody& /*other*/) {}
};

/// Mass, bounciness and friction of a body. They can be changed at any time.
struct BodyMaterial {
    float mass = 1;
    /// Part of the approach speed that is left after a hit. The physics uses the mean value of both bodies.
    float bounciness = 0;
    /// Friction of the body's rim in a hit. The physics uses the mean value of both bodies.
    float friction = 0;
    /// Loss of speed on the board. `drag` is the part lost per second, `deceleration` a fixed loss in units/s
    /// per second.
    float drag = 0, deceleration = 0;
    /// Loss of spin on the board. `spinDrag` is the part lost per second, `spinDeceleration` a fixed loss in
    /// degrees/s per second.
    float spinDrag = 0, spinDeceleration = 0;
};

/// Properties and initial state of a new body. Boxes never move.
struct BodyDef {
    /// Radius of a disc; 0 for a box.
    float radius = 0;
    /// For a box, the distances from its centre to its sides.
    Vec2 halfSize = {};
    Vec2 position = {};
    float yaw = 0;

    /// True for a disc that can't move.
    bool fixed = false;
    /// True if the body bounces off others. If false, it is a trigger: other bodies pass through it, and the
    /// contact is reported.
    bool solid = true;
    /// True for a pocket: a trigger that reacts only when the centre of a body passes over it.
    bool hole = false;
    bool active = true;

    BodyMaterial material = {};
    /// Type of the body, for the code that creates it. The physics doesn't use it.
    int tag = 0;
    /// Bits by which queries select bodies.
    uint32_t layers = 1;
    BodyOwner* owner = nullptr;
};

struct BodyPose {
    Vec2 position;
    float yaw = 0;
};

/// A disc or a box on the board. Its `PhysicsWorld` owns it.
class PhysicsBody {
public:
    PhysicsBody(const PhysicsBody&) = delete;

    // --- Position

    Vec2 position() const { return currentPose.position; }
    /// Angle in degrees. Spinning may take it beyond a full turn.
    float yaw() const { return currentPose.yaw; }
    const BodyPose& pose() const { return currentPose; }
    /// Moves the body to a position immediately, without changing its speed. Drawing doesn't interpolate this
    /// move.
    void place(Vec2 position) { place(position, currentPose.yaw); }
    void place(Vec2 position, float yaw);
    /// Copies the exact position, motion and activity of another body. The other body may be in another
    /// world.
    void copyState(const PhysicsBody& from);
    /// Returns an interpolated position for drawing. `part` is 0 for the position before the last step, and 1
    /// for the current position.
    BodyPose interpolated(float part) const;

    // --- Motion

    Vec2 velocity() const { return currentVelocity; }
    /// In degrees per second.
    float spin() const { return currentSpin; }
    void setVelocity(Vec2 velocity);
    /// Applies a force during the next step. This changes the speed by force / mass * length of a step.
    void applyForce(Vec2 force);
    /// Changes the speed immediately, by impulse / mass.
    void applyImpulse(Vec2 impulse);
    /// Stops the body immediately, and drops forces that `applyForce` has not applied yet.
    void stop();
    /// True if the body has stood still for several steps. Then only a hit can move it.
    bool isAtRest() const { return isResting; }

    // --- Properties

    bool isActive() const { return active; }
    /// Activates or deactivates the body. An inactive body touches nothing, stands still, and isn't found by
    /// queries.
    void setActive(bool on);
    bool isSolid() const { return solid; }
    /// Makes the body solid, or turns it into a trigger.
    void setSolid(bool on);
    bool isDisc() const { return def.radius > 0; }
    float radius() const { return def.radius; }
    Vec2 halfSize() const { return def.halfSize; }
    bool isFixed() const { return def.fixed; }
    bool isHole() const { return def.hole; }
    const BodyMaterial& material() const { return def.material; }
    void setMaterial(const BodyMaterial& material);
    int tag() const { return def.tag; }
    uint32_t layers() const { return def.layers; }

    /// Returns the owner if it is a `T`, otherwise null.
    template <class T> T* ownerAs() const { return dynamic_cast<T*>(owner); }
    BodyOwner* owner;

protected:
    explicit PhysicsBody(const BodyDef& def);
    ~PhysicsBody() = default;

    BodyDef def;
    BodyPose currentPose, previousPose;
    Vec2 currentVelocity;
    float currentSpin = 0;
    bool active, solid, isResting = false;
};

/// Selects the bodies that a query can find. Inactive bodies are never found.
struct QueryFilter {
    uint32_t layers = ~0u;
    bool includesTriggers = false;
    const PhysicsBody* except = nullptr;
};

/// The first body that a cast hits. Converts to false if there was no hit.
struct CastHit {
    PhysicsBody* body = nullptr;
    /// The point where the bodies touch, and the surface normal of the body that was hit.
    Vec2 point, normal;
    /// Distance from the start of the cast to the hit.
    float distance = 0;

    explicit operator bool() const { return body != nullptr; }
};

/// A two-dimensional physics world without gravity. Even the fastest bodies can't pass through others. The
/// same input always gives exactly the same result.
class PhysicsWorld {
public:
    static constexpr float StepSeconds = 0.02f;
    static constexpr float Unbounded = std::numeric_limits<float>::max();

    PhysicsWorld();
    ~PhysicsWorld();
    PhysicsWorld(const PhysicsWorld&) = delete;

    /// Adds a body. The world owns the body until it is removed or the world is destroyed.
    PhysicsBody& add(const BodyDef& def);
    void remove(PhysicsBody& body);
    /// Simulates one step of `StepSeconds`, then notifies the owners of the bodies.
    void step();
    /// Returns where the disc's centre was at each hit in the last step, in the order of the `touched` calls.
    std::vector<Vec2> bouncePositions(const PhysicsBody& body) const;

    // --- Queries. A cast doesn't report bodies that it touches at its start.

    CastHit circleCast(Vec2 origin, float radius, Vec2 direction, float length = Unbounded,
                       QueryFilter = {}) const;
    CastHit rayCast(Vec2 origin, Vec2 direction, float length = Unbounded, QueryFilter = {}) const;
    /// Returns all hits, nearest first.
    std::vector<CastHit> rayCastAll(Vec2 origin, Vec2 direction, float length = Unbounded,
                                    QueryFilter = {}) const;
    /// Returns what the disc `body` would hit if it moved in `direction`.
    CastHit sweep(const PhysicsBody& body, Vec2 direction, float length = Unbounded, QueryFilter = {}) const;
    std::vector<PhysicsBody*> overlaps(Vec2 centre, float radius, QueryFilter = {}) const;
    /// Returns the position nearest to `wanted` where a disc touches nothing and doesn't fall into a hole.
    /// Returns `wanted` itself if it is free, or if there is no room anywhere.
    Vec2 freeSpot(Vec2 wanted, float radius, QueryFilter = {}) const;

private:
    class Solver;
    std::unique_ptr<Solver> solver;
};
