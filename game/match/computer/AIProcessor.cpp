#include "match/computer/AIProcessor.h"

#include <cmath>

using namespace BoardSheet;

namespace {

// A token nearer to a pocket than this is rated as if it were this far away, because the rating divides by
// the distance.
constexpr float NearestPocket = 0.05f;

Vec2 turned(Vec2 v, float degrees) {
    Vec2 ahead = facing(degrees);
    return {v.x * ahead.z + v.z * ahead.x, v.z * ahead.z - v.x * ahead.x};
}

/// Returns the direction from the rail back to the striker's start, for a shot off that rail. `after` is the
/// direction from the token to the rail.
///
/// The angles before and after the bounce differ, because the rail slows the striker mainly in the direction
/// of `normal`.
Vec2 beforeBounce(const BodyMaterial& striker, Vec2 after, Vec2 normal) {
    float bounciness = (striker.bounciness + RailMaterial.bounciness) / 2,
          friction = (striker.friction + RailMaterial.friction) / 2;
    float into = -dot(after, normal) / bounciness;
    Vec2 along = after - normal * dot(after, normal);
    float lost = std::min(friction * (1 + bounciness) * into, along.length() / 2);
    return (along + along.unit() * lost + normal * into).unit();
}

/// Returns a measure of how fast a token moves after a straight hit by this striker. `force` is the striker's
/// force factor.
float push(const BodyMaterial& striker, float force) {
    float bounciness = (striker.bounciness + TokenMaterial.bounciness) / 2;
    return force * (1 + bounciness) * striker.mass / (striker.mass + TokenMaterial.mass);
}

/// Activates the area from which a seat can shoot, so that collision queries find it. The destructor
/// deactivates it.
struct Shown {
    explicit Shown(PhysicsBody& area) : area(area) { area.setActive(true); }
    ~Shown() { area.setActive(false); }
    PhysicsBody& area;
};

} // namespace

/// A free path of a token into a pocket.
struct AIProcessor::Line {
    int coin, pocketId;
    PhysicsBody& token;
    /// Direction from the pocket to the token.
    Vec2 direction;
    float distanceToPocket;
    /// The point where the striker touches the token, and the striker's centre at that moment.
    Vec2 contact, ghost;
    /// `onlyRaycast` is true if the token lies near the base line. The search then casts rays instead of
    /// discs. `onTheBar` is true if the token lies on the base line.
    bool onlyRaycast, onTheBar;
};

AIProcessor::AIProcessor(const AIModel& model, const PhysicsWorld& world, const BoardBodies& bodies, int seat)
    : model(model), world(world), bodies(bodies), seat(seat), view(seat) {}

void AIProcessor::setStriker(const BodyMaterial& matter, float forceFactor) {
    striker = matter;
    force = forceFactor;
}

void AIProcessor::evaluate(int pocketId, int coin) {
    PhysicsBody& token = *bodies.tokens[size_t(coin)];
    Vec2 at = token.position(), pocket = PocketSpots[size_t(SeatPockets[size_t(seat)][size_t(pocketId)])];
    Vec2 direction = (at - pocket).unit();
    float radius = token.radius(), way = distance(at, pocket);
    if (world.circleCast(at, radius, -direction, way - PocketRadius,
                         {.layers = BodyLayer::Token, .except = &token}))
        return;

    Vec2 contact = at + direction * radius, ghost = contact + direction * StrikerRadius;
    auto isBetween = [&](Vec2 p, float a, float b) { return view.depth(p) > a && view.depth(p) < b; };
    bool onlyRaycast = isBetween(ghost, 1.2f, 2.2f);
    Line line{.coin = coin,
              .pocketId = pocketId,
              .token = token,
              .direction = direction,
              .distanceToPocket = std::max(way - 2 * radius, NearestPocket),
              .contact = contact,
              .ghost = ghost,
              .onlyRaycast = onlyRaycast,
              .onTheBar = onlyRaycast && isBetween(contact, 1.55f, 1.95f)};

    SetSweepDirection(at, pocketId);
    if (!isFree(onlyRaycast ? contact : ghost, StrikerRadius, &token)) return;
    Shown area(*bodies.strikingAreas[size_t(seat)]);
    if (!straight(line)) sweepAngles(line);
}

/// Adds the shot that hits the token head-on, perhaps after a bounce off a rail. Returns true if it added a
/// shot without a bounce.
bool AIProcessor::straight(const Line& line) {
    auto hit = world.sweep(line.token, line.direction, PhysicsWorld::Unbounded,
                           {.layers = ~BodyLayer::Striker, .triggers = true});
    if (!hit) return false;
    if (hit.body->tag() == Tag::Boundary) offRail(line, line.direction, 0);
    return hit.body->tag() == Tag::StrikerArea && direct(line, hit.point, line.direction, 0);
}

void AIProcessor::sweepAngles(const Line& line) {
    float widest = model.sweepHalfWidth, step = increment ? model.sweepInterval : -model.sweepInterval;
    for (float cut = increment ? -widest : widest; std::abs(cut) <= widest;) {
        cut += step;
        Vec2 direction = turned(line.direction, cut);
        auto hit =
            line.onlyRaycast ? look(line.contact, 0, direction) : look(line.ghost, StrikerRadius, direction);
        if (!hit) continue;
        if (hit.body->tag() == Tag::StrikerArea)
            direct(line, hit.point, direction, cut);
        else if (hit.body->tag() == Tag::Boundary)
            offRail(line, direction, cut);
    }
}

/// Chooses the order in which angles are tried. If several shots are equally good, the computer plays the one
/// found first.
void AIProcessor::SetSweepDirection(Vec2 coin, int pocketId) {
    struct Zone {
        bool here;
        bool increase[4];
    };
    float side = view.side(coin), depth = view.depth(coin);
    const Zone zones[] = {
        {std::abs(depth) > 1.6f, {true, false, true, false}},
        {side < -1.3f, {false, false, false, true}},
        {side > 1.3f, {true, true, false, true}},
        {depth > 0 && side < 0, {false, false, false, true}},
        {depth > 0 && side > 0, {true, true, true, true}},
        {depth < 0 && side < 0, {true, true, true, false}},
        {depth < 0 && side > 0, {true, false, true, true}},
    };
    for (auto& zone : zones)
        if (zone.here) {
            increment = zone.increase[pocketId];
            return;
        }
}

/// Adds a shot without a bounce, and returns true if that shot is possible. The striker starts near `area`.
/// `direction` points from the token to the striker.
bool AIProcessor::direct(const Line& line, Vec2 area, Vec2 direction, float cut) {
    Vec2 spot = view.strikingSpot(area), aim = line.onlyRaycast && !line.onTheBar ? line.contact : line.ghost;
    if (model.useAdvancedPrecision) {
        aim = line.ghost;
        spot = view.crossing(aim, direction).value_or(spot);
        if (!meets(line, spot)) return false;
    }
    return isFree(spot) && note(line, spot, aim, cut);
}

void AIProcessor::offRail(const Line& line, Vec2 direction, float cut) {
    if (!model.considerRebound) return;
    auto rail = look(line.ghost, StrikerRadius, direction);
    if (!rail || rail.body->tag() != Tag::Boundary) return;
    Vec2 bounce = line.ghost + direction * rail.distance,
         before = beforeBounce(striker, direction, rail.normal);
    auto area = look(bounce, StrikerRadius, before);
    auto spot = view.crossing(bounce, before);
    if (area && area.body->tag() == Tag::StrikerArea && spot && isFree(*spot) && meets(line, bounce))
        note(line, *spot, bounce, cut, rail.distance);
}

bool AIProcessor::note(const Line& line, Vec2 from, Vec2 aim, float cut, std::optional<float> toRail) {
    PossibleHit hit{.coin = line.coin,
                    .pocketId = line.pocketId,
                    .coinPosition = line.token.position(),
                    .strikingPosition = from,
                    .hitPosition = aim,
                    .cut = std::abs(cut),
                    .distanceToPocket = line.distanceToPocket,
                    .distanceToHit = distance(from, aim) + toRail.value_or(0),
                    .rebound = toRail.has_value(),
                    .effort = push(StrikerMaterial, ForceFactor) / push(striker, force)};
    if (model.useAdvancedPrecision && losesStriker(line, hit)) return false;
    possibleHits.push_back(hit);
    return true;
}

CastHit AIProcessor::look(Vec2 from, float radius, Vec2 direction) const {
    return world.circleCast(from, radius, direction, PhysicsWorld::Unbounded,
                            {.layers = BodyLayer::Striking, .triggers = true});
}

bool AIProcessor::isFree(Vec2 spot, float radius, const PhysicsBody* but) const {
    return world.overlaps(spot, radius, {.layers = BodyLayer::Token, .except = but}).empty();
}

/// True if a striker from this position reaches the token without touching anything before.
bool AIProcessor::meets(const Line& line, Vec2 from) const {
    constexpr float Tolerance = 0.01f;
    auto hit = world.circleCast(from, StrikerRadius, line.ghost - from, PhysicsWorld::Unbounded,
                                {.layers = BodyLayer::Token | BodyLayer::Boundary});
    return hit.body == &line.token && std::abs(hit.distance - distance(from, line.ghost)) < Tolerance;
}

/// True if the striker would fall into a pocket after it has hit the token.
bool AIProcessor::losesStriker(const Line& line, const PossibleHit& hit) const {
    const BodyMaterial &S = striker, &T = TokenMaterial;
    float passed = (1 + (S.bounciness + T.bounciness) / 2) * T.mass / (S.mass + T.mass);
    Vec2 way = (line.ghost - (hit.rebound ? hit.hitPosition : hit.strikingPosition)).unit();
    float start = thrust(1, 1, force) * PhysicsWorld::StepSeconds * hit.pull();
    float squared = start * start - 2 * S.gliding * hit.distanceToHit;
    if (squared <= 0) return false;
    Vec2 after = way + line.direction * (passed * -dot(way, line.direction));
    float length = after.squared() * squared / (2 * S.gliding);
    after = after.unit();
    for (Vec2 pocket : PocketSpots) {
        float along = std::clamp(dot(pocket - line.ghost, after), 0.f, length);
        if (distance(line.ghost + after * along, pocket) < PocketRadius) return true;
    }
    return false;
}

std::optional<PossibleHit> AIProcessor::choose() const {
    std::optional<PossibleHit> best;
    float highest = 0;
    for (auto& hit : possibleHits) {
        float score = hit.selectionCoefficient(seat);
        if (best && score <= highest) continue;
        if (std::ranges::any_of(barred, [&](auto& before) { return hit.isSameShot(before); })) continue;
        best = hit;
        highest = score;
    }
    return best;
}
