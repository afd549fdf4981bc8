#pragma once

#include "platform/Vec2.h"

#include <cstdint>
#include <limits>
#include <memory>
#include <vector>

class PhysicsBody;
class PhysicsWorld;

/// Whoever a body belongs to: hears what happens to it, and is found again through hits and queries.
/// All is told after a step is solved, so an owner may move, switch or remove any body. Both sides are told.
class BodyOwner {
public:
    virtual ~BodyOwner() = default;

    /// Two solid bodies met; `speed` is how fast they closed in on each other.
    virtual void touched(PhysicsBody& /*own*/, PhysicsBody& /*other*/, float /*speed*/) {}

    // One of the two is a trigger. Each `entered` is followed by one `left`, also when a body is switched off
    // or turned solid meanwhile; only a removed body ends its contacts without a word.
    virtual void triggerEntered(PhysicsBody& /*own*/, PhysicsBody& /*other*/) {}
    /// Every further step, also while both rest.
    virtual void triggerStayed(PhysicsBody& /*own*/, PhysicsBody& /*other*/) {}
    virtual void triggerLeft(PhysicsBody& /*own*/, PhysicsBody& /*other*/) {}
};

/// What a body is made of; can be changed at any time.
struct Matter {
    float mass = 1;
    /// Share of the closing speed that is left after a hit; two bodies take the mean of theirs.
    float bounciness = 0;
    /// Of its rim; two bodies take the mean of theirs.
    float friction = 0;
    /// Speed lost by gliding: a share each second, and a fixed amount in units/s each second.
    float drag = 0, gliding = 0;
    /// The same for its spin, in degrees/s each second.
    float spinDrag = 0, spinGliding = 0;
};

/// How a body begins. Discs move; boxes stand still.
struct BodyDef {
    /// Of a disc.
    float radius = 0;
    /// Of a box, from its middle to its sides.
    Vec2 halfSize = {};
    Vec2 position = {};
    float yaw = 0;

    /// A disc that nothing moves.
    bool fixed = false;
    /// Bounces off others. If not, it is a trigger: passes through them and reports it.
    bool solid = true;
    /// A trigger that is touched only by what has its centre over it, as a disc falls into a pocket. What
    /// flies over it within one step touches it too.
    bool hole = false;
    bool active = true;

    Matter matter = {};
    /// What it is, in the words of whoever makes it.
    int tag = 0;
    /// Bits by which queries choose.
    uint32_t layers = 1;
    BodyOwner* owner = nullptr;
};

struct BodyPose {
    Vec2 position;
    float yaw = 0;
};

/// A disc or a box on the board. Belongs to its world.
class PhysicsBody {
public:
    PhysicsBody(const PhysicsBody&) = delete;

    // --- Where it is

    Vec2 position() const { return now.position; }
    /// In degrees; spinning may take it past a full turn.
    float yaw() const { return now.yaw; }
    const BodyPose& pose() const { return now; }
    /// Puts it there at once; its speed stays. Drawing doesn't blend over it.
    void place(Vec2 position) { place(position, now.yaw); }
    void place(Vec2 position, float yaw);
    /// Takes over place, motion and switch of another body, of another world say, to the bit.
    void copyState(const PhysicsBody& from);
    /// For drawing between two steps: 0 is before the last step, 1 is now.
    BodyPose blended(float part) const;

    // --- How it moves

    Vec2 velocity() const { return speed; }
    /// Degrees a second.
    float spin() const { return turning; }
    void setVelocity(Vec2 velocity);
    /// A force during the next step: changes the speed by force / mass x the length of a step.
    void push(Vec2 force);
    /// Changes the speed at once by impulse / mass.
    void kick(Vec2 impulse);
    /// Stops it dead; drops pushes that wait.
    void stop();
    /// Stands still, and for long enough that nothing will move it but a hit.
    bool isAtRest() const { return resting; }

    // --- What it is

    bool isActive() const { return active; }
    /// Off, it touches nothing, is seen by no query and stands still.
    void setActive(bool on);
    bool isSolid() const { return solid; }
    /// Solid or a trigger. A push that waits stays.
    void setSolid(bool on);
    bool isDisc() const { return def.radius > 0; }
    float radius() const { return def.radius; }
    Vec2 halfSize() const { return def.halfSize; }
    bool isFixed() const { return def.fixed; }
    bool isHole() const { return def.hole; }
    const Matter& matter() const { return def.matter; }
    void setMatter(const Matter& matter);
    int tag() const { return def.tag; }
    uint32_t layers() const { return def.layers; }

    /// The owner, if it is a `T`.
    template <class T> T* ownerAs() const { return dynamic_cast<T*>(owner); }
    BodyOwner* owner;

protected:
    explicit PhysicsBody(const BodyDef& def);
    ~PhysicsBody() = default;

    BodyDef def;
    BodyPose now, before;
    Vec2 speed;
    float turning = 0;
    bool active, solid, resting = false;
};

/// Which bodies a query sees. Those switched off are never seen.
struct Seen {
    uint32_t layers = ~0u;
    bool triggers = false;
    const PhysicsBody* except = nullptr;
};

/// What a cast met first; reads as false if nothing.
struct CastHit {
    PhysicsBody* body = nullptr;
    /// Where the two touch, and the way out of the body that was hit.
    Vec2 point, normal;
    /// How far the cast went.
    float distance = 0;

    explicit operator bool() const { return body != nullptr; }
};

/// A flat world of its own: no gravity, and nothing is too fast to collide. One input gives one result, to
/// the bit.
class PhysicsWorld {
public:
    static constexpr float StepSeconds = 0.02f;
    static constexpr float Unbounded = std::numeric_limits<float>::max();

    PhysicsWorld();
    ~PhysicsWorld();
    PhysicsWorld(const PhysicsWorld&) = delete;

    /// The world keeps the body until it is removed or the world ends.
    PhysicsBody& add(const BodyDef& def);
    void remove(PhysicsBody& body);
    /// One step of `StepSeconds`, then tells the owners what happened.
    void step();
    /// Where a disc was in the last step each time that it met a solid body, in the order of `touched`.
    std::vector<Vec2> turns(const PhysicsBody& body) const;

    // --- Looking. A cast doesn't report what it touches where it starts.

    CastHit circleCast(Vec2 origin, float radius, Vec2 direction, float length = Unbounded, Seen = {}) const;
    CastHit rayCast(Vec2 origin, Vec2 direction, float length = Unbounded, Seen = {}) const;
    /// Nearest first.
    std::vector<CastHit> rayCastAll(Vec2 origin, Vec2 direction, float length = Unbounded, Seen = {}) const;
    /// What the disc `body` would meet on its way.
    CastHit sweep(const PhysicsBody& body, Vec2 direction, float length = Unbounded, Seen = {}) const;
    std::vector<PhysicsBody*> overlaps(Vec2 centre, float radius, Seen = {}) const;
    /// The place nearest to `wanted` where a disc touches nothing; `wanted` itself if it is free, or if there
    /// is no room anywhere.
    Vec2 freeSpot(Vec2 wanted, float radius, Seen = {}) const;

private:
    class Solver;
    std::unique_ptr<Solver> solver;
};
