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

b2Vec2 inner(Vec2 v) { return {v.x * Scale, v.z * Scale}; }
Vec2 outer(b2Vec2 v) { return {v.x / Scale, v.y / Scale}; }

struct Body final : PhysicsBody {
    explicit Body(const BodyDef& def) : PhysicsBody(def) {}

    static Body& of(PhysicsBody& body) { return static_cast<Body&>(body); }
    static Body& of(b2Fixture* fixture) {
        return *reinterpret_cast<Body*>(fixture->GetBody()->GetUserData().pointer);
    }

    /// Creates the body in Box2D, with its current position and motion.
    void enter(b2World& world);
    void setFilter() {
        b2Filter filter;
        filter.maskBits = solid ? 1 : 0;
        solid2d->GetFixtureList()->SetFilterData(filter);
    }
    void setMass() {
        if (def.fixed) return;
        float mass = def.material.mass, r = def.radius * Scale;
        b2MassData data{mass, {0, 0}, 0.5f * mass * r * r};
        solid2d->SetMassData(&data);
    }
    void wake() {
        still = 0;
        resting = def.fixed || !active;
        woken = !resting;
        if (woken) solid2d->SetAwake(true);
    }
    /// Passes the current speed and spin to Box2D.
    void takeMotion() {
        solid2d->SetLinearVelocity(inner(speed));
        solid2d->SetAngularVelocity(-turning / DegreesPerRadian);
        if (resting) solid2d->SetAwake(false);
    }
    void halt() {
        solid2d->SetAwake(false); // also sets speed and spin in Box2D to zero
        speed = waitingPush = {};
        turning = 0;
        underWay = false;
    }
    float presentRadius() const { return def.radius + (still > 0 && !resting ? Swelling : 0); }
    void startStep() { before = now; }
    void follow();

    // --- Shape

    Vec2 toLocal(Vec2 v) const {
        if (now.yaw == 0) return v;
        Vec2 ahead = facing(now.yaw);
        return {v.x * ahead.z - v.z * ahead.x, v.x * ahead.x + v.z * ahead.z};
    }
    Vec2 toWorld(Vec2 v) const {
        if (now.yaw == 0) return v;
        Vec2 ahead = facing(now.yaw);
        return {v.x * ahead.z + v.z * ahead.x, v.z * ahead.z - v.x * ahead.x};
    }
    /// Returns the distance between this body and a disc, which is negative if they overlap.
    float gap(Vec2 centre, float discRadius) const {
        if (def.hole) discRadius = 0;
        Vec2 away = centre - now.position;
        if (isDisc()) return away.length() - def.radius - discRadius;
        Vec2 local = toLocal(away);
        Vec2 out{std::abs(local.x) - def.halfSize.x, std::abs(local.z) - def.halfSize.z};
        float inside = std::min(std::max(out.x, out.z), 0.f);
        return Vec2{std::max(out.x, 0.f), std::max(out.z, 0.f)}.length() + inside - discRadius;
    }
    std::optional<CastHit> cast(Vec2 origin, Vec2 direction, float discRadius);

    b2Body* solid2d = nullptr;
    Vec2 waitingPush;
    uint32_t number = 0;
    int still = 0;
    bool woken = false;    // has been woken since the last step
    bool underWay = false; // was still moving after the last step
    bool gone = false;
};

void Body::enter(b2World& world) {
    b2BodyDef state;
    state.type = def.fixed ? b2_staticBody : b2_dynamicBody;
    state.position = inner(now.position);
    state.angle = -now.yaw / DegreesPerRadian;
    state.linearVelocity = inner(speed);
    state.angularVelocity = -turning / DegreesPerRadian;
    state.bullet = true;
    state.awake = !resting;
    state.enabled = active;
    state.userData.pointer = reinterpret_cast<uintptr_t>(this);
    solid2d = world.CreateBody(&state);

    b2CircleShape disc;
    disc.m_radius = presentRadius() * Scale;
    b2PolygonShape box;
    // The box is made slightly smaller, because Box2D surrounds polygons with a thin skin.
    if (!isDisc())
        box.SetAsBox(def.halfSize.x * Scale - b2_polygonRadius, def.halfSize.z * Scale - b2_polygonRadius);
    b2FixtureDef fixture;
    fixture.shape = isDisc() ? static_cast<b2Shape*>(&disc) : &box;
    fixture.restitutionThreshold = 0;
    solid2d->CreateFixture(&fixture);
    setFilter();
    setMass();
}

/// Reads the body's new position and motion from Box2D after a step. Then slows the body down, as friction on
/// the board does.
void Body::follow() {
    if (def.fixed || (resting && !solid2d->IsAwake())) return;
    now = {outer(solid2d->GetPosition()), -solid2d->GetAngle() * DegreesPerRadian};
    speed = outer(solid2d->GetLinearVelocity());
    turning = -solid2d->GetAngularVelocity() * DegreesPerRadian;

    const BodyMaterial& m = def.material;
    float fast = speed.length(), slower = fast * (1 - m.drag * Dt) - m.gliding * Dt;
    speed = slower > 0 ? speed * (slower / fast) : Vec2{};
    float spins = std::abs(turning), spinsLess = spins * (1 - m.spinDrag * Dt) - m.spinGliding * Dt;
    turning = spinsLess > 0 ? std::copysign(spinsLess, turning) : 0;

    still = speed == Vec2{} && turning == 0 ? still + 1 : 0;
    resting = still >= StepsToRest;
    underWay = still == 0;
    solid2d->GetFixtureList()->GetShape()->m_radius = presentRadius() * Scale;
    takeMotion();
}

/// Returns the distance at which a ray enters a disc around the origin.
std::optional<float> enterDisc(Vec2 from, Vec2 direction, float radius) {
    float along = dot(from, direction);
    if (along >= 0) return {};
    Vec2 nearest = from - direction * along;
    float depth = radius * radius - nearest.squared();
    if (depth < 0) return {};
    return -along - std::sqrt(depth);
}

/// Returns the distance at which a ray enters a box around the origin, with sides parallel to the axes.
std::optional<float> enterBox(Vec2 from, Vec2 direction, Vec2 half) {
    float enter = -PhysicsWorld::Unbounded, leave = PhysicsWorld::Unbounded;
    for (auto [p, d, h] : {std::tuple{from.x, direction.x, half.x}, {from.z, direction.z, half.z}}) {
        if (d == 0) {
            if (std::abs(p) > h) return {};
            continue;
        }
        float a = (-h - p) / d, b = (h - p) / d;
        enter = std::max(enter, std::min(a, b));
        leave = std::min(leave, std::max(a, b));
    }
    if (enter > leave || enter < 0) return {};
    return enter;
}

/// Returns where a disc hits this body if it moves from `origin` along a unit vector.
std::optional<CastHit> Body::cast(Vec2 origin, Vec2 direction, float discRadius) {
    if (def.hole) discRadius = 0;
    Vec2 from = toLocal(origin - now.position), along = toLocal(direction);
    std::optional<float> way;
    if (isDisc())
        way = enterDisc(from, along, def.radius + discRadius);
    else {
        // Extend the box by the disc's radius, with round corners. The disc hits the box where the disc's
        // centre reaches this larger shape.
        Vec2 half = def.halfSize;
        if (!enterBox(from, along, {half.x + discRadius, half.z + discRadius})) return {};
        auto nearer = [&](std::optional<float> t) {
            if (t && (!way || *t < *way)) way = t;
        };
        nearer(enterBox(from, along, {half.x + discRadius, half.z}));
        nearer(enterBox(from, along, {half.x, half.z + discRadius}));
        if (discRadius > 0)
            for (float x : {-half.x, half.x})
                for (float z : {-half.z, half.z}) nearer(enterDisc(from - Vec2{x, z}, along, discRadius));
    }
    if (!way || gap(origin, discRadius) < TouchGap) return {};

    Vec2 centre = from + along * *way;
    Vec2 touch = isDisc() ? centre.unit() * def.radius
                          : Vec2{std::clamp(centre.x, -def.halfSize.x, def.halfSize.x),
                                 std::clamp(centre.z, -def.halfSize.z, def.halfSize.z)};
    Vec2 normal = (centre - touch).unit();
    if (isDisc())
        normal = centre.unit();
    else if (discRadius == 0) {
        // A ray has no radius, so it ends exactly on a side of the box. That side determines the normal.
        bool onX = std::abs(centre.x) / def.halfSize.x > std::abs(centre.z) / def.halfSize.z;
        normal = onX ? Vec2{std::copysign(1.f, centre.x), 0} : Vec2{0, std::copysign(1.f, centre.z)};
    }
    return CastHit{this, now.position + toWorld(touch), toWorld(normal), *way};
}

} // namespace

// --- Body

PhysicsBody::PhysicsBody(const BodyDef& def)
    : owner(def.owner), def(def), now{def.position, def.yaw}, before(now), active(def.active),
      solid(def.solid && !def.hole) {
    this->def.fixed |= def.hole || !isDisc();
}

void PhysicsBody::place(Vec2 position, float yaw) {
    Body& body = Body::of(*this);
    now = before = {position, yaw};
    body.solid2d->SetTransform(inner(position), -yaw / DegreesPerRadian);
    body.wake();
}

void PhysicsBody::copyState(const PhysicsBody& from) {
    const Body& other = static_cast<const Body&>(from);
    setActive(from.active);
    place(from.now.position, from.now.yaw);
    stop();
    if (def.fixed || !active) return;
    Body& body = Body::of(*this);
    speed = from.speed;
    turning = from.turning;
    body.waitingPush = other.waitingPush;
    body.still = other.still;
    resting = from.resting;
    body.underWay = other.underWay;
    body.takeMotion();
}

BodyPose PhysicsBody::blended(float part) const {
    return {before.position + (now.position - before.position) * part,
            before.yaw + (now.yaw - before.yaw) * part};
}

void PhysicsBody::setVelocity(Vec2 velocity) {
    if (!active || def.fixed) return;
    Body& body = Body::of(*this);
    speed = velocity;
    body.wake();
    body.takeMotion();
}

void PhysicsBody::push(Vec2 force) {
    if (!active || def.fixed) return;
    Body::of(*this).waitingPush += force;
    Body::of(*this).wake();
}

void PhysicsBody::kick(Vec2 impulse) { setVelocity(speed + impulse / def.material.mass); }

void PhysicsBody::stop() {
    Body::of(*this).halt();
    Body::of(*this).wake();
}

void PhysicsBody::setActive(bool on) {
    if (on == active) return;
    Body& body = Body::of(*this);
    active = on;
    before = now;
    body.halt();
    body.solid2d->SetEnabled(on);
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
    std::vector<Vec2> turns(const Body& body) const;
    template <class Visit> void each(const Seen& seen, Visit visit) const {
        for (auto& body : bodies)
            if (body->isActive() && (body->layers() & seen.layers) && (seen.triggers || body->isSolid()) &&
                body.get() != seen.except)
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
    struct Bend {
        Body* body;
        Vec2 position;
    };

    void startAnew();
    void move();
    void BeginContact(b2Contact* contact) override;
    bool crosses(const Body& body, const Body& trigger) const;
    void findTouchedTriggers();
    void tellOwners();

    std::optional<b2World> world;
    std::vector<std::unique_ptr<Body>> bodies, removed;
    uint32_t count = 0;
    std::vector<Hit> hits;
    std::vector<Bend> bends;
    std::vector<Contact> contacts, contactsBefore; // sorted by the numbers of the bodies
    bool telling = false;
};

Body& PhysicsWorld::Solver::add(const BodyDef& def) {
    auto& body = *bodies.emplace_back(std::make_unique<Body>(def));
    body.number = count++;
    if (!world)
        startAnew();
    else
        body.enter(*world);
    body.wake();
    return body;
}

/// Creates a new Box2D world, so that earlier steps have no influence on the next ones.
void PhysicsWorld::Solver::startAnew() {
    world.emplace(b2Vec2{0, 0});
    world->SetAllowSleeping(false); // `Body::follow` decides which bodies sleep
    world->SetContactListener(this);
    for (auto& body : bodies) body->enter(*world);
}

void PhysicsWorld::Solver::remove(Body& body) {
    auto at = std::find_if(bodies.begin(), bodies.end(), [&](auto& b) { return b.get() == &body; });
    assert(at != bodies.end());
    body.gone = true;
    world->DestroyBody(body.solid2d);
    std::erase_if(contacts, [&](auto& c) { return c.a == &body || c.b == &body; });
    if (telling) removed.push_back(std::move(*at));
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
    b2Vec2 closing = a.solid2d->GetLinearVelocity() - b.solid2d->GetLinearVelocity();
    hits.push_back({&a, &b, std::max(0.f, b2Dot(closing, manifold.normal)) / Scale});
    for (Body* body : {&a, &b})
        if (!body->isFixed()) bends.push_back({body, outer(body->solid2d->GetPosition())});
}

/// Returns whether the path of `body` in the last step crossed the hole `trigger`.
bool PhysicsWorld::Solver::crosses(const Body& body, const Body& trigger) const {
    if ((body.position() - trigger.position()).squared() > FarFromHole * FarFromHole) return false;
    Vec2 at = body.blended(0).position - trigger.position();
    float nearest = PhysicsWorld::Unbounded;
    auto go = [&](Vec2 to) {
        nearest = std::min(nearest, distanceToWay({}, at, to - trigger.position()));
        at = to - trigger.position();
    };
    for (auto& bend : bends)
        if (bend.body == &body) go(bend.position);
    go(body.position());
    return nearest < trigger.radius();
}

std::vector<Vec2> PhysicsWorld::Solver::turns(const Body& body) const {
    std::vector<Vec2> places;
    for (auto& bend : bends)
        if (bend.body == &body) places.push_back(bend.position);
    return places;
}

void PhysicsWorld::Solver::findTouchedTriggers() {
    std::swap(contacts, contactsBefore);
    contacts.clear();
    for (auto& trigger : bodies) {
        if (trigger->isSolid() || !trigger->isActive()) continue;
        for (auto& body : bodies) {
            if (!body->isActive() || body == trigger || (body->isFixed() && trigger->isFixed())) continue;
            if (!body->isSolid() && body->number < trigger->number)
                continue; // a pair of two triggers is added only once
            bool disc = body->isDisc();
            if (trigger->isHole() && disc ? crosses(*body, *trigger)
                                          : (disc ? trigger->gap(body->position(), body->radius())
                                                  : body->gap(trigger->position(), trigger->radius())) < 0)
                contacts.push_back({trigger.get(), body.get()});
        }
    }
}

void PhysicsWorld::Solver::tellOwners() {
    telling = true;
    auto tell = [](Body& a, Body& b, auto event) {
        if (a.owner && !a.gone && !b.gone) event(*a.owner, a, b);
        if (b.owner && !a.gone && !b.gone) event(*b.owner, b, a);
    };
    auto both = [](const auto& pair) { return pair.a->isActive() && pair.b->isActive(); };

    for (size_t i = 0; i < hits.size(); ++i)
        if (auto hit = hits[i]; both(hit))
            tell(*hit.a, *hit.b,
                 [&](BodyOwner& owner, Body& own, Body& other) { owner.touched(own, other, hit.speed); });

    // This must be a copy: if an owner removes a body when it is notified, `contacts` changes.
    auto present = contacts;
    auto isIn = [](const auto& list, const Contact& c) {
        return std::binary_search(list.begin(), list.end(), c);
    };
    for (auto& c : contactsBefore)
        if (!isIn(present, c))
            tell(*c.a, *c.b, [](BodyOwner& owner, Body& own, Body& other) { owner.triggerLeft(own, other); });
    for (bool stays : {false, true})
        for (auto& c : present)
            if (isIn(contactsBefore, c) == stays && both(c))
                tell(*c.a, *c.b, [&](BodyOwner& owner, Body& own, Body& other) {
                    stays ? owner.triggerStayed(own, other) : owner.triggerEntered(own, other);
                });
    telling = false;
    removed.clear();
}

void PhysicsWorld::Solver::move() {
    bool awake = false, woken = false, underWay = false;
    for (auto& body : bodies) {
        awake |= !body->isAtRest();
        woken |= std::exchange(body->woken, false);
        underWay |= body->underWay;
    }
    if (!awake) return;
    // The result of a shot must depend only on the positions of the pieces, not on earlier shots. So each
    // shot starts with a new Box2D world.
    if (woken && !underWay) startAnew();
    for (auto& body : bodies)
        if (body->waitingPush != Vec2{}) {
            body->solid2d->ApplyForceToCenter(inner(body->waitingPush), true);
            body->waitingPush = {};
        }
    world->Step(Dt, VelocityIterations, PositionIterations);
    for (auto& body : bodies) body->follow();
}

void PhysicsWorld::Solver::step() {
    assert(!telling);
    hits.clear();
    bends.clear();
    for (auto& body : bodies) body->startStep();
    move();
    findTouchedTriggers();
    tellOwners();
}

PhysicsWorld::PhysicsWorld() : solver(std::make_unique<Solver>()) {}
PhysicsWorld::~PhysicsWorld() = default;

PhysicsBody& PhysicsWorld::add(const BodyDef& def) { return solver->add(def); }
void PhysicsWorld::remove(PhysicsBody& body) { solver->remove(Body::of(body)); }
void PhysicsWorld::step() { solver->step(); }
std::vector<Vec2> PhysicsWorld::turns(const PhysicsBody& body) const {
    return solver->turns(static_cast<const Body&>(body));
}

std::vector<CastHit> PhysicsWorld::rayCastAll(Vec2 origin, Vec2 direction, float length, Seen seen) const {
    std::vector<CastHit> hits;
    direction = direction.unit();
    solver->each(seen, [&](Body& body) {
        if (auto hit = body.cast(origin, direction, 0); hit && hit->distance <= length) hits.push_back(*hit);
    });
    std::stable_sort(hits.begin(), hits.end(), [](auto& a, auto& b) { return a.distance < b.distance; });
    return hits;
}

CastHit PhysicsWorld::circleCast(Vec2 origin, float radius, Vec2 direction, float length, Seen seen) const {
    CastHit first;
    direction = direction.unit();
    solver->each(seen, [&](Body& body) {
        auto hit = body.cast(origin, direction, radius);
        if (hit && hit->distance <= length && (!first || hit->distance < first.distance)) first = *hit;
    });
    return first;
}

CastHit PhysicsWorld::rayCast(Vec2 origin, Vec2 direction, float length, Seen seen) const {
    return circleCast(origin, 0, direction, length, seen);
}

CastHit PhysicsWorld::sweep(const PhysicsBody& body, Vec2 direction, float length, Seen seen) const {
    assert(body.isDisc());
    // The cast ignores all bodies that it touches at its start, including `body` itself.
    return circleCast(body.position(), body.radius(), direction, length, seen);
}

std::vector<PhysicsBody*> PhysicsWorld::overlaps(Vec2 centre, float radius, Seen seen) const {
    std::vector<PhysicsBody*> found;
    solver->each(seen, [&](Body& body) {
        if (body.gap(centre, radius) < 0) found.push_back(&body);
    });
    return found;
}

Vec2 PhysicsWorld::freeSpot(Vec2 wanted, float radius, Seen seen) const {
    auto isFree = [&](Vec2 at) {
        bool free = true;
        solver->each(seen, [&](Body& body) { free = free && body.gap(at, radius) >= 0; });
        return free;
    };
    if (isFree(wanted)) return wanted;
    // Try positions on rings around `wanted`, which are 0.01 board units apart. This finds every gap of a
    // useful size.
    constexpr float Apart = 0.01f, Widest = 4;
    constexpr int Directions = 72;
    for (float away = Apart; away < Widest; away += Apart)
        for (int i = 0; i < Directions; ++i)
            if (Vec2 at = wanted + facing(360.f * i / Directions) * away; isFree(at)) return at;
    return wanted;
}
