#include "prove/Sight.h"

#include <algorithm>
#include <bit>

using namespace BoardSheet;

namespace {

constexpr float Step = 0.4f;
constexpr int Rays = int(360 / Step + 0.5f), MostDeflections = 2;

/// Estimates what a shot does. Follows one disc at a time, as if all others stood still.
class ShotEstimator {
public:
    ShotEstimator(const Position& position, const std::vector<BodyDef>& obstacles) {
        for (int token = 0; token < Tokens::Count; ++token)
            if (position.has(token)) bodies.push_back({position.spots[size_t(token)], TokenRadius, token});
        for (auto& peg : obstacles) bodies.push_back({peg.position, peg.radius, Trace::Peg});
    }

    bool isFree(Vec2 spot) const {
        return std::ranges::none_of(
            bodies, [&](auto& it) { return distance(it.position, spot) < it.radius + StrikerRadius; });
    }

    /// Estimates which token the shot pockets.
    SeenShot estimate(const Shot& shot) const {
        float speed = thrust(shot.pull) / StrikerMaterial.mass * PhysicsWorld::StepSeconds;
        SeenShot seen{shot};
        constexpr unsigned NoMovedTokens = 0;
        followDisc({Trace::Striker, shot.startPoint(), directionOf(shot.yaw) * speed}, NoMovedTokens,
                   MostDeflections, seen);
        return seen;
    }

    /// Returns the pull for a shot: only a little more than necessary, because a harder shot moves more of
    /// the other tokens.
    float pullFor(SeenShot seen) const {
        for (seen.shot.pull = 0.35f; seen.shot.pull < 1; seen.shot.pull += 0.1f)
            if (estimate(seen.shot).token == seen.token) break;
        return std::min(seen.shot.pull * 1.4f, 1.35f);
    }

private:
    struct Body {
        Vec2 position;
        float radius;
        int number;
    };
    struct Disc {
        int number;
        Vec2 position, speed;
    };
    struct Collision {
        float travel;
        /// The direction from the disc to the thing that it hits.
        Vec2 normal;
        int number;
    };

    /// Returns the first thing that a disc hits on its path: a token, an obstacle, a rail or a pocket.
    /// `movedTokens` has a bit for each token that the shot has already moved away.
    Collision firstCollision(Vec2 start, Vec2 direction, float radius, unsigned movedTokens) const {
        // The disc moves towards this corner, so it can only hit the two rails that meet there. `toSide` and
        // `toEnd` are the distances that it travels to each of them.
        Vec2 corner{std::copysign(1.f, direction.x), std::copysign(1.f, direction.z)};
        float toSide =
            (FieldHalfWidth - radius - start.x * corner.x) / std::max(std::abs(direction.x), 1e-6f);
        float toEnd = (FieldHalfWidth - radius - start.z * corner.z) / std::max(std::abs(direction.z), 1e-6f);
        Collision first = toSide < toEnd ? Collision{toSide, {corner.x, 0}, Trace::Rail}
                                         : Collision{toEnd, {0, corner.z}, Trace::Rail};
        // Finds where the disc's path enters the circle with the radius `reach` around a thing. Inside the
        // circle, the path is a chord.
        auto addCollision = [&](Vec2 centre, float reach, int number) {
            float toChordMiddle = dot(centre - start, direction),
                  halfChordSquared =
                      reach * reach - (centre - start).lengthSquared() + toChordMiddle * toChordMiddle;
            if (toChordMiddle <= 0 || halfChordSquared <= 0) return; // behind the disc, or beside its path
            float travel = toChordMiddle - std::sqrt(halfChordSquared);
            if (travel < first.travel)
                first = {travel, (centre - start - direction * travel) / reach, number};
        };
        for (auto& it : bodies) {
            bool hasMoved = movedTokens >> it.number & 1;
            if (!hasMoved) addCollision(it.position, it.radius + radius, it.number);
        }
        for (Vec2 pocket : PocketPositions) addCollision(pocket, PocketRadius, Trace::Nothing);
        return first;
    }

    /// Returns how much a collision changes the relative velocity of `disc` and the thing that it hits.
    static Vec2 collisionImpulse(const Disc& disc, Vec2 normal, const BodyMaterial& other) {
        float closing = dot(disc.speed, normal);
        Vec2 sliding = disc.speed - normal * closing;
        float push = closing * (1 + (TokenMaterial.bounciness + other.bounciness) / 2);
        // Friction turns the disc. After a third of the sliding speed, the disc rolls, and friction ends.
        float grip = std::min(push * (TokenMaterial.friction + other.friction) / 2, sliding.length() / 3);
        return normal * push + sliding.unit() * grip;
    }

    /// Follows a disc, and the tokens that it hits, until a token falls into a pocket. Adds this token and
    /// the deflections to `seen`. Returns false if no token falls, or only after more than `deflectionsLeft`
    /// deflections.
    bool followDisc(Disc disc, unsigned movedTokens, int deflectionsLeft, SeenShot& seen) const {
        bool isStriker = disc.number == Trace::Striker;
        auto& material = isStriker ? StrikerMaterial : TokenMaterial;
        for (; deflectionsLeft >= 0; --deflectionsLeft) {
            float speed = disc.speed.length();
            if (speed == 0) return false;
            Vec2 direction = disc.speed / speed;
            auto collision = firstCollision(disc.position, direction, isStriker ? StrikerRadius : TokenRadius,
                                            movedTokens);
            float speedSquared =
                speed * speed - 2 * (material.deceleration + material.drag * speed) * collision.travel;
            if (speedSquared <= 0) return false; // the disc stops before the collision
            bool isPocketed = collision.number == Trace::Nothing;
            if (isPocketed) {
                if (!isStriker) seen.token = disc.number;
                return !isStriker;
            }
            disc.position += direction * collision.travel;
            disc.speed = direction * std::sqrt(speedSquared);
            bool hitsToken = Trace::isToken(collision.number);
            if (!hitsToken) {
                disc.speed -= collisionImpulse(disc, collision.normal, RailMaterial);
                seen.deflections += isStriker || collision.number == Trace::Peg ||
                                    isRebound(disc.position, degreesBetween(direction, disc.speed));
                continue;
            }
            Vec2 impulse = collisionImpulse(disc, collision.normal, TokenMaterial) /
                           (material.mass + TokenMaterial.mass);
            Vec2 from = std::ranges::find(bodies, collision.number, &Body::number)->position;
            movedTokens |= 1u << collision.number;
            // The first token that is hit isn't a deflection, but each further one is.
            seen.deflections += std::popcount(movedTokens) > 1;
            int deflectionsSoFar = seen.deflections;
            int tokensDeflections = isStriker ? deflectionsLeft : deflectionsLeft - 1;
            if (followDisc({collision.number, from, impulse * material.mass}, movedTokens, tokensDeflections,
                           seen))
                return true;
            // The token that was hit doesn't fall. So continue with the disc that hit it.
            seen.deflections = deflectionsSoFar;
            disc.speed -= impulse * TokenMaterial.mass;
        }
        return false;
    }

    std::vector<Body> bodies;
};

} // namespace

std::vector<SeenShot> findShots(const Position& position, const std::vector<BodyDef>& obstacles,
                                int startCount) {
    ShotEstimator estimator(position, obstacles);
    std::vector<SeenShot> shots;
    for (int index = 0; index < startCount; ++index) {
        float side = 2 * float(index) / float(startCount - 1) - 1; // from -1, left, to 1, right
        auto shot = Shot{SliderRange * side, /*yaw=*/0, MaxPull}.rounded();
        if (!estimator.isFree(shot.startPoint())) continue;
        // Try all directions, in steps of `Step` degrees.
        SeenShot previous;
        for (int ray = 0; ray < Rays; ++ray) {
            shot.yaw = float(ray) * Step - 180;
            auto seen = estimator.estimate(shot);
            if (seen.token != Tokens::None) {
                bool hasSameResult = seen.token == previous.token && seen.deflections == previous.deflections;
                // Neighbouring angles with the same result are a single shot. Aim it at the middle of their
                // range.
                if (hasSameResult)
                    shots.back().shot.yaw += Step / 2;
                else
                    shots.push_back(seen);
                shots.back().window += Step;
            }
            previous = seen;
        }
    }
    for (auto& seen : shots) seen.shot.pull = estimator.pullFor(seen);
    std::ranges::stable_sort(shots, std::greater(), &SeenShot::rating);
    return shots;
}
