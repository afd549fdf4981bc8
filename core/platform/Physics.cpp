#include "platform/Physics.h"

#include <algorithm>
#include <box2d/box2d.h>
#include <cassert>
#include <optional>
#include <utility>

namespace {

// Number of Box2D units in a board unit. A larger value makes collisions more exact, but lowers the highest
// possible speed, which is 25 board units/s now. A power of two avoids rounding errors.
constexpr float Scale = 4;
constexpr float Dt = PhysicsWorld::StepSeconds;
constexpr int VelocityIterations = 8, PositionIterations = 3;
// A piece that has stopped is slightly enlarged for some steps, to push its neighbours away. If pieces
// touched, they would all move together when one is hit.
constexpr int StepsToRest = 10;
constexpr float Swelling = 0.002f;
// If a piece ends a step at least this far from a hole, it can't have crossed the hole in that step.
constexpr float FarFromHole = 1;
// In board units. A cast ignores bodies that are closer than this to its start, because they count as
// touching already.
constexpr float TouchGap = 1e-4f;
constexpr float DegreesPerRadian = 57.29578f;

b2Vec2 toBox2d(Vec2 v) { return {v.x * Scale, v.z * Scale}; }
Vec2 fromBox2d(b2Vec2 v) { return {v.x / Scale, v.y / Scale}; }

struct Body final : PhysicsBody {
    explicit Body(const BodyDef& def) : PhysicsBody(def) {}

    static Body& of(PhysicsBody& body) { return static_cast<Body&>(body); }
    static Body& of(b2Fixture* fixture) {
        return *reinterpret_cast<Body*>(fixture->GetBody()->GetUserData().pointer);
    }

    /// Creates the body in Box2D, with its current position and motion.
    void createIn(b2World& world);
    void setFilter() {
        b2Filter filter;
        filter.maskBits = solid ? 1 : 0;
        box2dBody->GetFixtureList()->SetFilterData(filter);
    }
    void setMass() {
        if (def.fixed) return;
        float mass = def.material.mass, r = def.radius * Scale;
        float inertia = 0.5f * mass * r * r;
        b2MassData data{mass, {0, 0}, inertia};
        box2dBody->SetMassData(&data);
    }
    void wake() {
        stillSteps = 0;
        isResting = def.fixed || !active;
        wasWoken = !isResting;
        if (wasWoken) box2dBody->SetAwake(true);
    }
    /// Passes the current speed and spin to Box2D.
    void sendMotion() {
        box2dBody->SetLinearVelocity(toBox2d(currentVelocity));
        box2dBody->SetAngularVelocity(-currentSpin / DegreesPerRadian);
        if (isResting) box2dBody->SetAwake(false);
    }
    void stopMotion() {
        box2dBody->SetAwake(false); // also sets speed and spin in Box2D to zero
        currentVelocity = pendingForce = {};
        currentSpin = 0;
        wasMoving = false;
    }
    float currentRadius() const { return def.radius + (stillSteps > 0 && !isResting ? Swelling : 0); }
    void savePose() { previousPose = currentPose; }
    void finishStep();

    // --- Shape

    Vec2 toLocal(Vec2 v) const {
        if (currentPose.yaw == 0) return v;
        Vec2 ahead = directionOf(currentPose.yaw);
        return {v.x * ahead.z - v.z * ahead.x, v.x * ahead.x + v.z * ahead.z};
    }
    Vec2 toWorld(Vec2 v) const {
        if (currentPose.yaw == 0) return v;
        Vec2 ahead = directionOf(currentPose.yaw);
        return {v.x * ahead.z + v.z * ahead.x, v.z * ahead.z - v.x * ahead.x};
    }
    /// Returns the distance between this body and a disc, which is negative if they overlap.
    float gap(Vec2 centre, float discRadius) const {
        if (def.hole) discRadius = 0;
        Vec2 away = centre - currentPose.position;
        if (isDisc()) return away.length() - def.radius - discRadius;
        Vec2 local = toLocal(away);
        Vec2 outside{std::abs(local.x) - def.halfSize.x, std::abs(local.z) - def.halfSize.z};
        float inside = std::min(std::max(outside.x, outside.z), 0.f);
        return Vec2{std::max(outside.x, 0.f), std::max(outside.z, 0.f)}.length() + inside - discRadius;
    }
    std::optional<CastHit> cast(Vec2 origin, Vec2 direction, float discRadius);

    b2Body* box2dBody = nullptr;
    Vec2 pendingForce;
    uint32_t number = 0;
    int stillSteps = 0;
    bool wasWoken = false;  // has been woken since the last step
    bool wasMoving = false; // was still moving after the last step
    bool isRemoved = false;
};

void Body::createIn(b2World& world) {
    b2BodyDef bodyDef;
    bodyDef.type = def.fixed ? b2_staticBody : b2_dynamicBody;
    bodyDef.position = toBox2d(currentPose.position);
    // Angles in Box2D are in radians, and increase in the opposite direction.
    bodyDef.angle = -currentPose.yaw / DegreesPerRadian;
    bodyDef.linearVelocity = toBox2d(currentVelocity);
    bodyDef.angularVelocity = -currentSpin / DegreesPerRadian;
    bodyDef.bullet = true; // a fast body can't pass through other moving bodies
    bodyDef.awake = !isResting;
    bodyDef.enabled = active;
    bodyDef.userData.pointer = reinterpret_cast<uintptr_t>(this);
    box2dBody = world.CreateBody(&bodyDef);

    b2CircleShape disc;
    disc.m_radius = currentRadius() * Scale;
    b2PolygonShape box;
    // The box is made slightly smaller, because Box2D surrounds polygons with a thin skin.
    if (!isDisc())
        box.SetAsBox(def.halfSize.x * Scale - b2_polygonRadius, def.halfSize.z * Scale - b2_polygonRadius);
    b2FixtureDef fixture;
    fixture.shape = isDisc() ? static_cast<b2Shape*>(&disc) : &box;
    fixture.restitutionThreshold = 0; // slow bodies bounce off, too
    box2dBody->CreateFixture(&fixture);
    setFilter();
    setMass();
}

/// Reads the body's new position and motion from Box2D after a step. Then slows the body down, as friction on
/// the board does.
void Body::finishStep() {
    // Box2D wakes a resting body when another body hits it.
    if (def.fixed || (isResting && !box2dBody->IsAwake())) return;
    currentPose = {fromBox2d(box2dBody->GetPosition()), -box2dBody->GetAngle() * DegreesPerRadian};
    currentVelocity = fromBox2d(box2dBody->GetLinearVelocity());
    currentSpin = -box2dBody->GetAngularVelocity() * DegreesPerRadian;

    const BodyMaterial& m = def.material;
    float oldSpeed = currentVelocity.length(), newSpeed = oldSpeed * (1 - m.drag * Dt) - m.deceleration * Dt;
    currentVelocity = newSpeed > 0 ? currentVelocity * (newSpeed / oldSpeed) : Vec2{};
    float oldSpin = std::abs(currentSpin),
          newSpin = oldSpin * (1 - m.spinDrag * Dt) - m.spinDeceleration * Dt;
    currentSpin = newSpin > 0 ? std::copysign(newSpin, currentSpin) : 0;

    stillSteps = currentVelocity == Vec2{} && currentSpin == 0 ? stillSteps + 1 : 0;
    isResting = stillSteps >= StepsToRest;
    wasMoving = stillSteps == 0;
    // While the body comes to rest, it is slightly enlarged (`Swelling`).
    box2dBody->GetFixtureList()->GetShape()->m_radius = currentRadius() * Scale;
    sendMotion();
}

/// Returns the distance at which a ray enters a disc around the origin.
std::optional<float> enterDisc(Vec2 from, Vec2 direction, float radius) {
    float along = dot(from, direction);
    if (along >= 0) return {}; // the ray leads away from the disc
    Vec2 nearest = from - direction * along;
    float squaredHalfChord = radius * radius - nearest.lengthSquared();
    if (squaredHalfChord < 0) return {}; // the ray misses the disc
    return -along - std::sqrt(squaredHalfChord);
}

/// Returns the distance at which a ray enters a box around the origin, with sides parallel to the axes.
std::optional<float> enterBox(Vec2 from, Vec2 direction, Vec2 half) {
    float enter = -PhysicsWorld::Unbounded, leave = PhysicsWorld::Unbounded;
    // The ray is in the box while it is between the two sides of each axis.
    for (auto [start, speed, side] :
         {std::tuple{from.x, direction.x, half.x}, {from.z, direction.z, half.z}}) {
        bool isParallel = speed == 0;
        if (isParallel) {
            if (std::abs(start) > side) return {};
            continue;
        }
        float toLowSide = (-side - start) / speed, toHighSide = (side - start) / speed;
        enter = std::max(enter, std::min(toLowSide, toHighSide));
        leave = std::min(leave, std::max(toLowSide, toHighSide));
    }
    if (enter > leave || enter < 0) return {}; // the ray misses the box, or doesn't start in front of it
    return enter;
}

/// Returns where a disc hits this body if it moves from `origin` along a unit vector.
std::optional<CastHit> Body::cast(Vec2 origin, Vec2 direction, float discRadius) {
    if (def.hole) discRadius = 0; // a disc falls into a hole when its centre reaches the hole
    // In this body's coordinates, so that the sides of a box are parallel to the axes.
    Vec2 from = toLocal(origin - currentPose.position), along = toLocal(direction);
    std::optional<float> hitDistance;
    if (isDisc())
        hitDistance = enterDisc(from, along, def.radius + discRadius);
    else {
        // Extend the box by the disc's radius, with round corners. The disc hits the box where the disc's
        // centre reaches this larger shape.
        Vec2 half = def.halfSize;
        if (!enterBox(from, along, {half.x + discRadius, half.z + discRadius})) return {};
        // The larger shape consists of two boxes that cross each other, and a disc at each corner.
        auto keepNearest = [&](std::optional<float> t) {
            if (t && (!hitDistance || *t < *hitDistance)) hitDistance = t;
        };
        keepNearest(enterBox(from, along, {half.x + discRadius, half.z}));
        keepNearest(enterBox(from, along, {half.x, half.z + discRadius}));
        if (discRadius > 0)
            for (float x : {-half.x, half.x})
                for (float z : {-half.z, half.z})
                    keepNearest(enterDisc(from - Vec2{x, z}, along, discRadius));
    }
    if (!hitDistance) return {};
    bool isTouchingAtStart = gap(origin, discRadius) < TouchGap;
    if (isTouchingAtStart) return {}; // for example, this body is the moving disc itself

    Vec2 centre = from + along * *hitDistance;
    Vec2 contactPoint = isDisc() ? centre.unit() * def.radius
                                 : Vec2{std::clamp(centre.x, -def.halfSize.x, def.halfSize.x),
                                        std::clamp(centre.z, -def.halfSize.z, def.halfSize.z)};
    Vec2 normal = (centre - contactPoint).unit();
    if (isDisc())
        normal = centre.unit();
    else if (discRadius == 0) {
        // A ray has no radius, so it ends exactly on a side of the box. That side determines the normal.
        bool onX = std::abs(centre.x) / def.halfSize.x > std::abs(centre.z) / def.halfSize.z;
        normal = onX ? Vec2{std::copysign(1.f, centre.x), 0} : Vec2{0, std::copysign(1.f, centre.z)};
    }
    return CastHit{this, currentPose.position + toWorld(contactPoint), toWorld(normal), *hitDistance};
}

} // namespace

// --- Body

PhysicsBody::PhysicsBody(const BodyDef& def)
    : owner(def.owner), def(def), currentPose{def.position, def.yaw}, previousPose(currentPose),
      active(def.active), solid(def.solid && !def.hole) {
    this->def.fixed |= def.hole || !isDisc();
}

void PhysicsBody::place(Vec2 position, float yaw) {
    Body& body = Body::of(*this);
    currentPose = previousPose = {position, yaw};
    body.box2dBody->SetTransform(toBox2d(position), -yaw / DegreesPerRadian);
    body.wake();
}

void PhysicsBody::copyState(const PhysicsBody& from) {
    const Body& fromBody = static_cast<const Body&>(from);
    setActive(from.active);
    place(from.currentPose.position, from.currentPose.yaw);
    stop();
    if (def.fixed || !active) return;
    Body& body = Body::of(*this);
    currentVelocity = from.currentVelocity;
    currentSpin = from.currentSpin;
    body.pendingForce = fromBody.pendingForce;
    body.stillSteps = fromBody.stillSteps;
    isResting = from.isResting;
    body.wasMoving = fromBody.wasMoving;
    body.sendMotion();
}

BodyPose PhysicsBody::interpolated(float part) const {
    return {previousPose.position + (currentPose.position - previousPose.position) * part,
            previousPose.yaw + (currentPose.yaw - previousPose.yaw) * part};
}

void PhysicsBody::setVelocity(Vec2 velocity) {
    if (!active || def.fixed) return;
    Body& body = Body::of(*this);
    currentVelocity = velocity;
    body.wake();
    body.sendMotion();
}

void PhysicsBody::applyForce(Vec2 force) {
    if (!active || def.fixed) return;
    Body::of(*this).pendingForce += force;
    Body::of(*this).wake();
}

void PhysicsBody::applyImpulse(Vec2 impulse) { setVelocity(currentVelocity + impulse / def.material.mass); }

void PhysicsBody::stop() {
    Body::of(*this).stopMotion();
    Body::of(*this).wake();
}

void PhysicsBody::setActive(bool on) {
    if (on == active) return;
    Body& body = Body::of(*this);
    active = on;
    previousPose = currentPose; // the body stands still now, so drawing must not interpolate
    body.stopMotion();
    body.box2dBody->SetEnabled(on);
    body.wake();
}

void PhysicsBody::setSolid(bool on) {
    if (on == solid || def.hole) return;
    solid = on;
    Body::of(*this).setFilter();
    Body::of(*this).wake();
}

void PhysicsBody::setMaterial(const BodyMaterial& material) {
    def.material = material;
    Body::of(*this).setMass();
}

// --- World

class PhysicsWorld::Solver : b2ContactListener {
public:
    Body& add(const BodyDef& def);
    void remove(Body& body);
    void step();
    std::vector<Vec2> bouncePositions(const Body& body) const;
    template <class Visit> void visitBodies(const QueryFilter& filter, Visit visit) const {
        for (auto& body : bodies)
            if (body->isActive() && (body->layers() & filter.layers) &&
                (filter.includesTriggers || body->isSolid()) && body.get() != filter.except)
                visit(*body);
    }

private:
    /// Two bodies that touch. At least one of them is a trigger.
    struct Contact {
        Body *a, *b;
        bool operator==(const Contact&) const = default;
        bool operator<(const Contact& c) const {
            return a != c.a ? a->number < c.a->number : b->number < c.b->number;
        }
    };
    struct Hit {
        Body *a, *b;
        float speed;
    };
    /// Position of a body at the moment when it bounced off another body within a step.
    struct Bounce {
        Body* body;
        Vec2 position;
    };

    void resetWorld();
    void simulate();
    void BeginContact(b2Contact* contact) override;
    bool crosses(const Body& body, const Body& trigger) const;
    bool touches(const Body& body, const Body& trigger) const;
    void findTouchedTriggers();
    void notifyOwners();

    std::optional<b2World> world;
    std::vector<std::unique_ptr<Body>> bodies, removed;
    uint32_t count = 0;
    std::vector<Hit> hits;
    std::vector<Bounce> bounces;
    std::vector<Contact> contacts, previousContacts; // sorted by the numbers of the bodies
    bool isNotifying = false;
};

Body& PhysicsWorld::Solver::add(const BodyDef& def) {
    auto& body = *bodies.emplace_back(std::make_unique<Body>(def));
    body.number = count++;
    if (!world)
        resetWorld(); // also creates this body
    else
        body.createIn(*world);
    body.wake();
    return body;
}

/// Creates a new Box2D world, so that earlier steps have no influence on the next ones.
void PhysicsWorld::Solver::resetWorld() {
    world.emplace(b2Vec2{0, 0});
    world->SetAllowSleeping(false); // `Body::finishStep` decides which bodies sleep
    world->SetContactListener(this);
    for (auto& body : bodies) body->createIn(*world);
}

void PhysicsWorld::Solver::remove(Body& body) {
    auto at = std::find_if(bodies.begin(), bodies.end(), [&](auto& b) { return b.get() == &body; });
    assert(at != bodies.end());
    body.isRemoved = true;
    world->DestroyBody(body.box2dBody);
    std::erase_if(contacts, [&](auto& c) { return c.a == &body || c.b == &body; });
    // Owners that are still being notified may use the body, so it is destroyed later.
    if (isNotifying) removed.push_back(std::move(*at));
    bodies.erase(at);
}

/// Box2D calls this when two solid bodies have met, possibly in the middle of a step.
void PhysicsWorld::Solver::BeginContact(b2Contact* contact) {
    Body &a = Body::of(contact->GetFixtureA()), &b = Body::of(contact->GetFixtureB());
    const BodyMaterial &ma = a.material(), &mb = b.material();
    contact->SetRestitution((ma.bounciness + mb.bounciness) / 2);
    contact->SetFriction((ma.friction + mb.friction) / 2);

    b2WorldManifold manifold;
    contact->GetWorldManifold(&manifold);
    b2Vec2 relativeVelocity = a.box2dBody->GetLinearVelocity() - b.box2dBody->GetLinearVelocity();
    // The speed at which the bodies approached each other, in board units per second.
    hits.push_back({&a, &b, std::max(0.f, b2Dot(relativeVelocity, manifold.normal)) / Scale});
    // `crosses` needs the positions where a body's path changes direction.
    for (Body* body : {&a, &b})
        if (!body->isFixed()) bounces.push_back({body, fromBox2d(body->box2dBody->GetPosition())});
}

/// Returns whether the path of `body` in the last step crossed the hole `trigger`.
bool PhysicsWorld::Solver::crosses(const Body& body, const Body& trigger) const {
    if ((body.position() - trigger.position()).lengthSquared() > FarFromHole * FarFromHole) return false;
    // The path is straight between two bounces. All positions are relative to the hole's centre.
    Vec2 start = body.interpolated(0).position - trigger.position(); // where the body was before the step
    float nearest = PhysicsWorld::Unbounded;
    auto addSegment = [&](Vec2 to) {
        nearest = std::min(nearest, distanceToSegment(/*point=*/{}, start, to - trigger.position()));
        start = to - trigger.position();
    };
    for (auto& bounce : bounces)
        if (bounce.body == &body) addSegment(bounce.position);
    addSegment(body.position());
    return nearest < trigger.radius();
}

std::vector<Vec2> PhysicsWorld::Solver::bouncePositions(const Body& body) const {
    std::vector<Vec2> positions;
    for (auto& bounce : bounces)
        if (bounce.body == &body) positions.push_back(bounce.position);
    return positions;
}

/// Returns whether `body` touches `trigger`. If `trigger` is a hole, only the centre of a disc touches it.
bool PhysicsWorld::Solver::touches(const Body& body, const Body& trigger) const {
    // A box never moves, so only a moving disc can be its trigger.
    if (!body.isDisc()) return body.gap(trigger.position(), trigger.radius()) < 0;
    if (trigger.isHole()) return crosses(body, trigger);
    return trigger.gap(body.position(), body.radius()) < 0;
}

void PhysicsWorld::Solver::findTouchedTriggers() {
    std::swap(contacts, previousContacts);
    contacts.clear();
    for (auto& trigger : bodies) {
        if (trigger->isSolid() || !trigger->isActive()) continue;
        for (auto& body : bodies) {
            if (!body->isActive() || body == trigger || (body->isFixed() && trigger->isFixed())) continue;
            if (!body->isSolid() && body->number < trigger->number)
                continue; // a pair of two triggers is added only once
            if (touches(*body, *trigger)) contacts.push_back({trigger.get(), body.get()});
        }
    }
}

/// Notifies the owners of the bodies about hits and about touched triggers.
void PhysicsWorld::Solver::notifyOwners() {
    isNotifying = true;
    auto notify = [](Body& a, Body& b, auto event) {
        if (a.owner && !a.isRemoved && !b.isRemoved) event(*a.owner, a, b);
        if (b.owner && !a.isRemoved && !b.isRemoved) event(*b.owner, b, a);
    };
    auto areBothActive = [](const auto& pair) { return pair.a->isActive() && pair.b->isActive(); };

    for (size_t i = 0; i < hits.size(); ++i)
        if (auto hit = hits[i]; areBothActive(hit))
            notify(*hit.a, *hit.b,
                   [&](BodyOwner& owner, Body& own, Body& other) { owner.touched(own, other, hit.speed); });

    // This must be a copy: if an owner removes a body when it is notified, `contacts` changes.
    auto currentContacts = contacts;
    auto isIn = [](const auto& list, const Contact& c) { // the lists are sorted by the bodies' numbers
        return std::binary_search(list.begin(), list.end(), c);
    };
    for (auto& c : previousContacts)
        if (!isIn(currentContacts, c))
            notify(*c.a, *c.b,
                   [](BodyOwner& owner, Body& own, Body& other) { owner.triggerLeft(own, other); });
    // First notify of all new contacts, then of those that continue.
    for (bool stays : {false, true})
        for (auto& c : currentContacts) {
            bool wasTouching = isIn(previousContacts, c);
            if (wasTouching != stays || !areBothActive(c)) continue;
            notify(*c.a, *c.b, [&](BodyOwner& owner, Body& own, Body& other) {
                if (stays)
                    owner.triggerStayed(own, other);
                else
                    owner.triggerEntered(own, other);
            });
        }
    isNotifying = false;
    removed.clear();
}

/// Moves all bodies by one step.
void PhysicsWorld::Solver::simulate() {
    bool isAnyAwake = false, wasAnyWoken = false, wasAnyMoving = false;
    for (auto& body : bodies) {
        isAnyAwake |= !body->isAtRest();
        wasAnyWoken |= body->wasWoken;
        body->wasWoken = false;
        wasAnyMoving |= body->wasMoving;
    }
    if (!isAnyAwake) return;
    // The result of a shot must depend only on the positions of the pieces, not on earlier shots. So each
    // shot starts with a new Box2D world. A shot starts when a body is woken while no body moves.
    if (wasAnyWoken && !wasAnyMoving) resetWorld();
    for (auto& body : bodies)
        if (body->pendingForce != Vec2{}) {
            body->box2dBody->ApplyForceToCenter(toBox2d(body->pendingForce), true);
            body->pendingForce = {};
        }
    world->Step(Dt, VelocityIterations, PositionIterations);
    for (auto& body : bodies) body->finishStep();
}

void PhysicsWorld::Solver::step() {
    assert(!isNotifying);
    hits.clear();
    bounces.clear();
    for (auto& body : bodies) body->savePose();
    simulate();
    findTouchedTriggers();
    notifyOwners();
}

PhysicsWorld::PhysicsWorld() : solver(std::make_unique<Solver>()) {}
PhysicsWorld::~PhysicsWorld() = default;

PhysicsBody& PhysicsWorld::add(const BodyDef& def) { return solver->add(def); }
void PhysicsWorld::remove(PhysicsBody& body) { solver->remove(Body::of(body)); }
void PhysicsWorld::step() { solver->step(); }
std::vector<Vec2> PhysicsWorld::bouncePositions(const PhysicsBody& body) const {
    return solver->bouncePositions(static_cast<const Body&>(body));
}

std::vector<CastHit> PhysicsWorld::rayCastAll(Vec2 origin, Vec2 direction, float length,
                                              QueryFilter filter) const {
    std::vector<CastHit> hits;
    direction = direction.unit();
    solver->visitBodies(filter, [&](Body& body) {
        if (auto hit = body.cast(origin, direction, 0); hit && hit->distance <= length) hits.push_back(*hit);
    });
    std::stable_sort(hits.begin(), hits.end(), [](auto& a, auto& b) { return a.distance < b.distance; });
    return hits;
}

/// Returns the first body that a disc hits if it moves from `origin` along `direction`.
CastHit PhysicsWorld::circleCast(Vec2 origin, float radius, Vec2 direction, float length,
                                 QueryFilter filter) const {
    CastHit first;
    direction = direction.unit();
    solver->visitBodies(filter, [&](Body& body) {
        auto hit = body.cast(origin, direction, radius);
        if (hit && hit->distance <= length && (!first || hit->distance < first.distance)) first = *hit;
    });
    return first;
}

CastHit PhysicsWorld::rayCast(Vec2 origin, Vec2 direction, float length, QueryFilter filter) const {
    return circleCast(origin, 0, direction, length, filter);
}

CastHit PhysicsWorld::sweep(const PhysicsBody& body, Vec2 direction, float length, QueryFilter filter) const {
    assert(body.isDisc());
    // The cast ignores all bodies that it touches at its start, including `body` itself.
    return circleCast(body.position(), body.radius(), direction, length, filter);
}

std::vector<PhysicsBody*> PhysicsWorld::overlaps(Vec2 centre, float radius, QueryFilter filter) const {
    std::vector<PhysicsBody*> found;
    solver->visitBodies(filter, [&](Body& body) {
        if (body.gap(centre, radius) < 0) found.push_back(&body);
    });
    return found;
}

Vec2 PhysicsWorld::freeSpot(Vec2 wanted, float radius, QueryFilter filter) const {
    constexpr QueryFilter AllBodies{.includesTriggers = true};
    constexpr float EdgeWidth = 0.01f;
    auto isFree = [&](Vec2 at) {
        bool free = true;
        solver->visitBodies(filter, [&](Body& body) { free = free && body.gap(at, radius) >= 0; });
        // A disc above a hole would fall at once, whatever `filter` contains. At its edge, a disc would fall
        // when the physics separates it from its neighbours.
        solver->visitBodies(AllBodies, [&](Body& body) {
            if (body.isHole()) free = free && body.gap(at, radius) >= EdgeWidth;
        });
        return free;
    };
    if (isFree(wanted)) return wanted;
    // Try positions on rings around `wanted`, which are 0.01 board units apart. This finds every gap of a
    // useful size.
    constexpr float RingDistance = 0.01f, LargestRing = 4;
    constexpr int Directions = 72;
    for (float ringRadius = RingDistance; ringRadius < LargestRing; ringRadius += RingDistance)
        for (int i = 0; i < Directions; ++i)
            if (Vec2 at = wanted + directionOf(360.f * i / Directions) * ringRadius; isFree(at)) return at;
    return wanted; // there is no room anywhere
}
