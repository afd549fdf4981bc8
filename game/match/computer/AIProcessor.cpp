#include "match/computer/AIProcessor.h"

#include <cmath>

using namespace BoardSheet;

namespace {

// A token nearer to a pocket than this is rated as if it were this far away, because the rating divides by
// the distance.
constexpr float NearestPocket = 0.05f;

Vec2 rotatedBy(Vec2 v, float degrees) {
    Vec2 rotation = directionOf(degrees);
    return {v.x * rotation.z + v.z * rotation.x, v.z * rotation.z - v.x * rotation.x};
}

/// Returns the direction from the rail back to the striker's start, for a shot off that rail. `toRail` is the
/// direction from the token to the rail, and `normal` points from the rail into the field.
///
/// The angles before and after the bounce differ, because the rail slows the striker mainly in the direction
/// of `normal`.
Vec2 beforeBounce(const BodyMaterial& striker, Vec2 toRail, Vec2 normal) {
    float bounciness = (striker.bounciness + RailMaterial.bounciness) / 2,
          friction = (striker.friction + RailMaterial.friction) / 2;
    float normalSpeed = -dot(toRail, normal) / bounciness;
    Vec2 tangent = toRail - normal * dot(toRail, normal);
    float frictionLoss = std::min(friction * (1 + bounciness) * normalSpeed, tangent.length() / 2);
    return (tangent + tangent.unit() * frictionLoss + normal * normalSpeed).unit();
}

/// Returns a measure of how fast a token moves after a straight hit by this striker. `force` is the striker's
/// force factor.
float tokenSpeed(const BodyMaterial& striker, float force) {
    float bounciness = (striker.bounciness + TokenMaterial.bounciness) / 2;
    return force * (1 + bounciness) * striker.mass / (striker.mass + TokenMaterial.mass);
}

/// Activates the area from which a seat can shoot, so that collision queries find it. The destructor
/// deactivates it.
struct ActiveArea {
    explicit ActiveArea(PhysicsBody& area) : area(area) { area.setActive(true); }
    ~ActiveArea() { area.setActive(false); }
    PhysicsBody& area;
};

} // namespace

/// A free path of a token into a pocket.
struct AIProcessor::TokenPath {
    int coin, pocketId;
    PhysicsBody& token;
    /// Direction from the pocket to the token.
    Vec2 direction;
    float distanceToPocket;
    /// The point where the striker touches the token, and the striker's centre at that moment.
    Vec2 contact, strikerAtHit;
    /// `onlyRaycast` is true if the token lies near the base line. The search then casts rays instead of
    /// discs. `isOnBaseLine` is true if the token lies on the base line.
    bool onlyRaycast, isOnBaseLine;
};

AIProcessor::AIProcessor(const AIModel& model, const PhysicsWorld& world, const BoardBodies& bodies, int seat)
    : model(model), world(world), bodies(bodies), seat(seat), view(seat) {}

void AIProcessor::setStriker(const BodyMaterial& material, float forceFactor) {
    striker = material;
    force = forceFactor;
}

// The search goes backwards: from the pocket to the token, and from the token to the striker's start.
void AIProcessor::evaluate(int pocketId, int coin) {
    PhysicsBody& token = *bodies.tokens[size_t(coin)];
    int pocketIndex = SeatPockets[size_t(seat)][size_t(pocketId)];
    Vec2 tokenPosition = token.position(), pocket = PocketPositions[size_t(pocketIndex)];
    Vec2 direction = (tokenPosition - pocket).unit();
    float radius = token.radius(), pathLength = distance(tokenPosition, pocket);
    auto obstacle = world.circleCast(tokenPosition, radius, -direction, pathLength - PocketRadius,
                                     {.layers = BodyLayer::Token, .except = &token});
    if (obstacle) return; // another token blocks the way to the pocket

    Vec2 contact = tokenPosition + direction * radius, strikerAtHit = contact + direction * StrikerRadius;
    // Depth is the distance from the board's middle towards the seat. The base line has the depth 1.75.
    auto isBetween = [&](Vec2 p, float minDepth, float maxDepth) {
        return view.depth(p) > minDepth && view.depth(p) < maxDepth;
    };
    // Near the base line, a disc could already touch the striking area at its start. Casts don't report such
    // contacts, so the search casts rays there.
    bool onlyRaycast = isBetween(strikerAtHit, 1.2f, 2.2f);
    TokenPath path{.coin = coin,
                   .pocketId = pocketId,
                   .token = token,
                   .direction = direction,
                   .distanceToPocket = std::max(pathLength - 2 * radius, NearestPocket),
                   .contact = contact,
                   .strikerAtHit = strikerAtHit,
                   .onlyRaycast = onlyRaycast,
                   .isOnBaseLine = onlyRaycast && isBetween(contact, 1.55f, 1.95f)};

    SetSweepDirection(tokenPosition, pocketId); // for `sweepAngles`
    // Without free space for the striker, it can't reach the token.
    if (!isFree(onlyRaycast ? contact : strikerAtHit, StrikerRadius, &token)) return;
    ActiveArea area(*bodies.strikingAreas[size_t(seat)]); // lets the following casts hit this area
    if (!addStraightShot(path)) sweepAngles(path);
}

/// Adds the shot that hits the token head-on, perhaps after a bounce off a rail. Returns true if it added a
/// shot without a bounce.
bool AIProcessor::addStraightShot(const TokenPath& path) {
    constexpr float HeadOn = 0;
    auto hit = world.sweep(path.token, path.direction, PhysicsWorld::Unbounded,
                           {.layers = ~BodyLayer::Striker, .includesTriggers = true});
    if (!hit) return false;
    if (hit.body->tag() == Tag::Boundary) addRailShot(path, path.direction, HeadOn);
    return hit.body->tag() == Tag::StrikerArea && addDirectShot(path, hit.point, path.direction, HeadOn);
}

/// Tries to hit the token at different angles, from one side to the other, and adds the possible shots.
void AIProcessor::sweepAngles(const TokenPath& path) {
    constexpr float RayRadius = 0;
    float widest = model.sweepHalfWidth;
    float step = isLeftToRight ? model.sweepInterval : -model.sweepInterval;
    float cutAngle = isLeftToRight ? -widest : widest;
    while (std::abs(cutAngle) <= widest) {
        cutAngle += step;
        Vec2 direction = rotatedBy(path.direction, cutAngle);
        // Near the base line, a disc may touch the area at its start. Casts don't report such contacts.
        auto hit = path.onlyRaycast ? castDisc(path.contact, RayRadius, direction)
                                    : castDisc(path.strikerAtHit, StrikerRadius, direction);
        if (!hit) continue;
        if (hit.body->tag() == Tag::StrikerArea)
            addDirectShot(path, hit.point, direction, cutAngle);
        else if (hit.body->tag() == Tag::Boundary)
            addRailShot(path, direction, cutAngle);
    }
}

/// Chooses the order in which angles are tried. If several shots are equally good, the computer plays the one
/// found first.
void AIProcessor::SetSweepDirection(Vec2 coin, int pocketId) {
    struct Zone {
        bool isInside;       ///< whether the token lies in this zone; the first such zone counts
        bool leftToRight[4]; ///< for the pockets far left, far right, near right and near left
    };
    // Distances from the board's middle, to the right and towards the seat. The base line is at depth 1.75.
    float side = view.offsetRight(coin), depth = view.depth(coin);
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
        if (zone.isInside) {
            isLeftToRight = zone.leftToRight[pocketId];
            return;
        }
}

/// Adds a shot without a bounce, and returns true if that shot is possible. The striker starts near `area`.
/// `direction` points from the token to the striker.
bool AIProcessor::addDirectShot(const TokenPath& path, Vec2 area, Vec2 direction, float cutAngle) {
    // For a token near the base line, but not on it, the search cast a ray from the contact point. So the
    // striker is aimed at that point, not at its own position at the hit.
    bool aimsAtContact = path.onlyRaycast && !path.isOnBaseLine;
    Vec2 start = view.nearestStart(area), aim = aimsAtContact ? path.contact : path.strikerAtHit;
    // Only strong computer players compute the exact start, and check that the striker reaches the token.
    if (model.useAdvancedPrecision) {
        aim = path.strikerAtHit;
        start = view.baseLineCrossing(aim, direction).value_or(start);
        if (!reachesToken(path, start)) return false;
    }
    return isFree(start) && addHit(path, start, aim, cutAngle);
}

/// Adds a shot in which the striker bounces off a rail before it hits the token. `direction` points from the
/// token to the rail, because the search goes backwards.
void AIProcessor::addRailShot(const TokenPath& path, Vec2 direction, float cutAngle) {
    if (!model.considerRebound) return; // weak computer players don't use rails
    auto railHit = castDisc(path.strikerAtHit, StrikerRadius, direction);
    if (!railHit || railHit.body->tag() != Tag::Boundary) return;
    Vec2 bounce = path.strikerAtHit + direction * railHit.distance,
         toStart = beforeBounce(striker, direction, railHit.normal);
    auto areaHit = castDisc(bounce, StrikerRadius, toStart);
    auto start = view.baseLineCrossing(bounce, toStart);
    bool isPathFree = areaHit && areaHit.body->tag() == Tag::StrikerArea;
    if (!isPathFree || !start || !isFree(*start)) return;
    if (reachesToken(path, bounce)) addHit(path, *start, bounce, cutAngle, railHit.distance);
}

/// Adds a shot to `possibleHits`, and returns true. Strong computer players don't add a shot that would also
/// pocket the striker: the function then returns false. `toRail` is the distance from the token to the rail,
/// if the striker bounces off one.
bool AIProcessor::addHit(const TokenPath& path, Vec2 from, Vec2 aim, float cutAngle,
                         std::optional<float> toRail) {
    // `pullFactor` compares this striker with the default one: a weak striker must be pulled back further.
    PossibleHit hit{.coin = path.coin,
                    .pocketId = path.pocketId,
                    .coinPosition = path.token.position(),
                    .strikingPosition = from,
                    .hitPosition = aim,
                    .cutAngle = std::abs(cutAngle),
                    .distanceToPocket = path.distanceToPocket,
                    .distanceToHit = distance(from, aim) + toRail.value_or(0),
                    .rebound = toRail.has_value(),
                    .pullFactor = tokenSpeed(StrikerMaterial, ForceFactor) / tokenSpeed(striker, force)};
    if (model.useAdvancedPrecision && pocketsStriker(path, hit)) return false;
    possibleHits.push_back(hit);
    return true;
}

CastHit AIProcessor::castDisc(Vec2 from, float radius, Vec2 direction) const {
    return world.circleCast(from, radius, direction, PhysicsWorld::Unbounded,
                            {.layers = BodyLayer::Striking, .includesTriggers = true});
}

bool AIProcessor::isFree(Vec2 position, float radius, const PhysicsBody* except) const {
    return world.overlaps(position, radius, {.layers = BodyLayer::Token, .except = except}).empty();
}

/// True if a striker from this position reaches the token without touching anything before.
bool AIProcessor::reachesToken(const TokenPath& path, Vec2 from) const {
    constexpr float Tolerance = 0.01f;
    auto hit = world.circleCast(from, StrikerRadius, path.strikerAtHit - from, PhysicsWorld::Unbounded,
                                {.layers = BodyLayer::Token | BodyLayer::Boundary});
    return hit.body == &path.token && std::abs(hit.distance - distance(from, path.strikerAtHit)) < Tolerance;
}

/// True if the striker would fall into a pocket after it has hit the token.
bool AIProcessor::pocketsStriker(const TokenPath& path, const PossibleHit& hit) const {
    Vec2 lastStart = hit.rebound ? hit.hitPosition : hit.strikingPosition; // the bounce, or the base line
    Vec2 approach = (path.strikerAtHit - lastStart).unit();
    constexpr float UnitPull = 1, UnitMass = 1;
    // The force of the shot acts for one step of the physics. The force grows with the striker's mass, so the
    // speed doesn't depend on the mass. Then friction slows the striker down: the square of its speed falls
    // by 2 * deceleration * distance.
    float startSpeed = thrust(UnitPull, UnitMass, force) * PhysicsWorld::StepSeconds * hit.pull();
    float hitSpeedSquared = startSpeed * startSpeed - 2 * striker.deceleration * hit.distanceToHit;
    bool stopsBeforeHit = hitSpeedSquared <= 0;
    if (stopsBeforeHit) return false;

    // The part of its speed towards the token that the striker passes on to the token.
    const BodyMaterial& token = TokenMaterial;
    float passed =
        (1 + (striker.bounciness + token.bounciness) / 2) * token.mass / (striker.mass + token.mass);
    Vec2 afterHit = approach + path.direction * (passed * -dot(approach, path.direction));
    float rollDistance = afterHit.lengthSquared() * hitSpeedSquared / (2 * striker.deceleration);
    afterHit = afterHit.unit();
    for (Vec2 pocket : PocketPositions) {
        float along = std::clamp(dot(pocket - path.strikerAtHit, afterHit), 0.f, rollDistance);
        Vec2 nearestPoint = path.strikerAtHit + afterHit * along;
        if (distance(nearestPoint, pocket) < PocketRadius) return true;
    }
    return false;
}

std::optional<PossibleHit> AIProcessor::bestHit() const {
    std::optional<PossibleHit> best;
    float bestScore = 0;
    for (auto& hit : possibleHits) {
        float score = hit.selectionCoefficient(seat);
        if (best && score <= bestScore) continue;
        bool isExcluded =
            std::ranges::any_of(excluded, [&](auto& excludedHit) { return hit.isSameShot(excludedHit); });
        if (isExcluded) continue; // the computer has already played this shot, and it would fail again
        best = hit;
        bestScore = score;
    }
    return best;
}
