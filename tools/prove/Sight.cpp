#include "prove/Sight.h"

#include <algorithm>
#include <bit>

using namespace BoardSheet;

namespace {

constexpr float Step = 0.4f;
constexpr int Rays = int(360 / Step + 0.5f), MostTurns = 2;

/// Estimates what a shot does. Follows one disc at a time, as if all others stood still.
class Eye {
public:
    Eye(const Position& position, const std::vector<BodyDef>& obstacles) {
        for (int token = 0; token < Tokens::Count; ++token)
            if (position.has(token)) things.push_back({position.spots[size_t(token)], TokenRadius, token});
        for (auto& peg : obstacles) things.push_back({peg.position, peg.radius, Trace::Peg});
    }

    bool isFree(Vec2 spot) const {
        return std::ranges::none_of(
            things, [&](auto& it) { return distance(it.at, spot) < it.radius + StrikerRadius; });
    }

    /// Estimates which token the shot pockets.
    SeenShot look(const Shot& shot) const {
        float speed = thrust(shot.pull) / StrikerMaterial.mass * PhysicsWorld::StepSeconds;
        SeenShot line{shot};
        follow({Trace::Striker, shot.from(), facing(shot.yaw) * speed}, 0, MostTurns, line);
        return line;
    }

    /// Returns the pull for a shot: only a little more than necessary, because a harder shot moves more of
    /// the other tokens.
    float pullFor(SeenShot line) const {
        for (line.shot.pull = 0.35f; line.shot.pull < 1; line.shot.pull += 0.1f)
            if (look(line.shot).token == line.token) break;
        return std::min(line.shot.pull * 1.4f, 1.35f);
    }

private:
    struct Thing {
        Vec2 at;
        float radius;
        int number;
    };
    struct Disc {
        int number;
        Vec2 at, speed;
    };
    struct Meeting {
        float way;
        /// The direction from the disc to the thing that it hits.
        Vec2 normal;
        int number;
    };

    /// Returns the first thing that a disc hits on its path: a token, an obstacle, a rail or a pocket. `gone`
    /// has a bit for each token that the shot has already moved away.
    Meeting next(Vec2 at, Vec2 ahead, float radius, unsigned gone) const {
        Vec2 corner{std::copysign(1.f, ahead.x), std::copysign(1.f, ahead.z)};
        float toSide = (FieldHalfWidth - radius - at.x * corner.x) / std::max(std::abs(ahead.x), 1e-6f);
        float toEnd = (FieldHalfWidth - radius - at.z * corner.z) / std::max(std::abs(ahead.z), 1e-6f);
        Meeting first = toSide < toEnd ? Meeting{toSide, {corner.x, 0}, Trace::Rail}
                                       : Meeting{toEnd, {0, corner.z}, Trace::Rail};
        auto meet = [&](Vec2 centre, float reach, int number) {
            float along = dot(centre - at, ahead),
                  depth = reach * reach - (centre - at).squared() + along * along;
            if (along <= 0 || depth <= 0) return;
            float way = along - std::sqrt(depth);
            if (way < first.way) first = {way, (centre - at - ahead * way) / reach, number};
        };
        for (auto& it : things)
            if (!(gone >> it.number & 1)) meet(it.at, it.radius + radius, it.number);
        for (Vec2 pocket : PocketPositions) meet(pocket, PocketRadius, Trace::Nothing);
        return first;
    }

    /// Returns how much a collision changes the relative velocity of `disc` and the thing that it hits.
    static Vec2 blow(const Disc& disc, Vec2 normal, const BodyMaterial& other) {
        float closing = dot(disc.speed, normal);
        Vec2 sliding = disc.speed - normal * closing;
        float push = closing * (1 + (TokenMaterial.bounciness + other.bounciness) / 2);
        float grip = std::min(push * (TokenMaterial.friction + other.friction) / 2, sliding.length() / 3);
        return normal * push + sliding.unit() * grip;
    }

    bool follow(Disc disc, unsigned gone, int turns, SeenShot& line) const {
        bool isStriker = disc.number == Trace::Striker;
        auto& matter = isStriker ? StrikerMaterial : TokenMaterial;
        for (; turns >= 0; --turns) {
            float fast = disc.speed.length();
            if (fast == 0) return false;
            Vec2 ahead = disc.speed / fast;
            auto met = next(disc.at, ahead, isStriker ? StrikerRadius : TokenRadius, gone);
            float left = fast * fast - 2 * (matter.gliding + matter.drag * fast) * met.way;
            if (left <= 0) return false;
            if (met.number == Trace::Nothing) {
                if (!isStriker) line.token = disc.number;
                return !isStriker;
            }
            disc.at += ahead * met.way;
            disc.speed = ahead * std::sqrt(left);
            if (met.number >= Tokens::Count) {
                disc.speed -= blow(disc, met.normal, RailMaterial);
                line.turns += isStriker || met.number == Trace::Peg ||
                              isBank(disc.at, degreesBetween(ahead, disc.speed));
                continue;
            }
            Vec2 given = blow(disc, met.normal, TokenMaterial) / (matter.mass + TokenMaterial.mass);
            Vec2 from = std::ranges::find(things, met.number, &Thing::number)->at;
            gone |= 1u << met.number;
            int turnsSoFar = line.turns += std::popcount(gone) > 1;
            if (follow({met.number, from, given * matter.mass}, gone, turns - !isStriker, line)) return true;
            line.turns = turnsSoFar;
            disc.speed -= given * TokenMaterial.mass;
        }
        return false;
    }

    std::vector<Thing> things;
};

} // namespace

std::vector<SeenShot> seeLines(const Position& position, const std::vector<BodyDef>& obstacles, int places) {
    Eye eye(position, obstacles);
    std::vector<SeenShot> lines;
    for (int place = 0; place < places; ++place) {
        auto shot = Shot{SliderRange * (2 * float(place) / float(places - 1) - 1), 0, MaxPull}.rounded();
        if (!eye.isFree(shot.from())) continue;
        SeenShot last;
        for (int ray = 0; ray < Rays; ++ray) {
            shot.yaw = float(ray) * Step - 180;
            auto line = eye.look(shot);
            if (line.token != Tokens::None) {
                if (line.token != last.token || line.turns != last.turns)
                    lines.push_back(line);
                else
                    lines.back().shot.yaw += Step / 2;
                lines.back().window += Step;
            }
            last = line;
        }
    }
    for (auto& line : lines) line.shot.pull = eye.pullFor(line);
    std::ranges::stable_sort(lines, std::greater(), &SeenShot::promise);
    return lines;
}
