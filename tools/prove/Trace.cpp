#include "prove/Trace.h"

#include "levels/play/BoosterChances.h"

#include <algorithm>
#include <span>
#include <utility>

using namespace BoardSheet;

namespace {

using Way = std::span<const Trace::Turn>;

/// Within this distance of a pocket, in board units, a rail only guides tokens into the pocket. They don't
/// rebound there.
constexpr float Mouth = 0.8f;

bool banksAt(Way way, size_t i) {
    return way[i].met == Trace::Rail &&
           isBank(way[i].at, degreesBetween(way[i].at - way[i - 1].at, way[i + 1].at - way[i].at));
}

template <class Test> bool anyLeg(Way way, Test test) {
    for (size_t i = 1; i < way.size(); ++i)
        if (test(way[i - 1].at, way[i].at)) return true;
    return false;
}

bool comesNear(Way way, Vec2 spot, float near) {
    return anyLeg(way, [&](Vec2 a, Vec2 b) { return distanceToWay(spot, a, b) < near; });
}

bool crosses(Way way, Vec2 p, Vec2 q) {
    auto isLeft = [](Vec2 from, Vec2 to, Vec2 it) {
        return dot({from.z - to.z, to.x - from.x}, it - from) > 0;
    };
    return anyLeg(way, [&](Vec2 a, Vec2 b) {
        return isLeft(p, q, a) != isLeft(p, q, b) && isLeft(a, b, p) != isLeft(a, b, q);
    });
}

/// Passing through a gap only counts as a move if the gap is narrower than this, in board units.
constexpr float WidestGap = 1;

bool passesBetweenObstacles(Way way, const std::vector<BodyDef>& pegs) {
    for (auto a = pegs.begin(); a != pegs.end(); ++a)
        for (auto b = pegs.begin(); b != a; ++b)
            if (distance(a->position, b->position) - a->radius - b->radius < WidestGap &&
                crosses(way, a->position, b->position))
                return true;
    return false;
}

bool passesByRail(Way way, const std::vector<BodyDef>& pegs) {
    for (auto& peg : pegs)
        for (Vec2 base : BaseLineCentres) {
            float toRail = FieldHalfWidth - dot(peg.position, base.unit());
            if (toRail - peg.radius < WidestGap &&
                crosses(way, peg.position, peg.position + base.unit() * toRail))
                return true;
        }
    return false;
}

bool runsOverGone(Way way, float radius, const LevelLayout& level, const Tokens::Board& there) {
    for (size_t token = 0; token < there.size(); ++token)
        if (level.tokens.test(token) && !there.test(token) &&
            comesNear(way, level.tokenPositions[token], radius + TokenRadius))
            return true;
    return false;
}

/// Adds the striker's moves to `moves`. `way` is the striker's path up to its hit on a token, and `token` is
/// the position of this token.
void addStrikersMoves(Moves& moves, Way way, Vec2 token) {
    // A contact with a rail isn't a rebound if it is this close to the hit on the token, in board units. The
    // striker only brushes the rail there.
    constexpr float Brushed = 0.6f;
    int rails = 0;
    for (auto& turn : way.subspan(1, way.size() - 2)) {
        if (turn.met != Trace::Rail) {
            moves.add(turn.met == Trace::Peg ? Move::Ricochet : Move::Glance);
            continue;
        }
        if (distance(turn.at, way.back().at) < Brushed) continue;
        moves.add(std::abs(turn.at.x) > std::abs(turn.at.z) ? Move::Side
                  : turn.at.z > 0                           ? Move::Return
                                                            : Move::Heel);
        moves.add(Move::Round, ++rails > 1);
    }
    if (way.size() > 2) return;
    Vec2 ahead = way[1].at - way[0].at;
    float cut = degreesBetween(ahead, token - way[1].at);
    moves.add(Move::Back, ahead.z < 0);
    moves.add(cut < 30 ? Move::Straight : cut < 55 ? Move::Cut : Move::Thin);
}

/// Adds the moves of a token that fell into a pocket. `way` is the token's path. Returns true if nothing
/// changed the token's direction.
bool addTokensMoves(Moves& moves, Way way) {
    constexpr float AtRail = 0.2f, LongWay = 3;
    Moves turns;
    // Begin after `way[1]`, the hit that set the token in motion.
    for (size_t i = 2; i + 1 < way.size(); ++i) {
        turns.add(Move::Bank, banksAt(way, i));
        turns.add(Move::Deflect, way[i].met == Trace::Peg);
        turns.add(Move::Kiss, way[i].met < Tokens::Count);
    }
    moves |= turns;
    if (turns.any()) return false;
    Vec2 start = way[0].at;
    float run = distance(start, way.back().at);
    moves.add(Move::Long, run > LongWay);
    moves.add(Move::Rail,
              run > Mouth &&
                  FieldHalfWidth - TokenRadius - std::max(std::abs(start.x), std::abs(start.z)) < AtRail);
    return true;
}

} // namespace

bool isBank(Vec2 spot, float degrees) {
    return degrees > 30 && distance({std::abs(spot.x), std::abs(spot.z)}, PocketPositions[1]) > Mouth;
}

Shot Shot::rounded() const {
    auto hundredths = [](float value) { return float(std::round(double(value) * 100) / 100); };
    return {hundredths(slider), hundredths(std::remainder(yaw, 360.f)), hundredths(pull)};
}

Vec2 Position::firstSpot() const {
    for (int token = 0; token < Tokens::Count; ++token)
        if (has(token)) return spots[size_t(token)];
    return {};
}

std::string Position::key() const {
    auto bytes = tokens.to_string();
    for (int token = 0; token < Tokens::Count; ++token)
        if (has(token)) bytes.append(reinterpret_cast<const char*>(&spots[size_t(token)]), sizeof(Vec2));
    return bytes;
}

void Trace::tell(Rules& rules) const {
    for (int token : fallen) rules.tokenPocketed(token, 0);
    if (foul) rules.strikerPocketed();
}

bool Trace::isLike(const Trace& other) const {
    if (foul) return false;
    for (int token = 0; token < Tokens::Count; ++token) {
        auto& way = other.ways[size_t(token)];
        if (way.empty()) continue;
        if (after.has(token) != other.after.has(token)) return false;
        float slack = 0.4f + 0.3f * distance(way.front().at, way.back().at);
        if (after.has(token) && distance(after.spots[size_t(token)], way.back().at) > slack) return false;
    }
    return true;
}

int Trace::tokenOver(Vec2 spot) const {
    for (int token = 0; token < Tokens::Count; ++token)
        if (comesNear(ways[size_t(token)], spot, BoosterChances::Radius + TokenRadius)) return token;
    return Tokens::None;
}

int Trace::turns() const {
    int count = -1, bounces = 0;
    for (auto& turn : ways[Striker]) {
        bounces += turn.met == Rail || turn.met == Peg;
        if (turn.met < Tokens::Count) count += std::exchange(bounces, 0);
    }
    for (int token = 0; token < Tokens::Count; ++token) {
        auto& way = ways[size_t(token)];
        count += !way.empty();
        for (size_t i = 2; i + 1 < way.size() && !after.has(token); ++i)
            count += way[i].met == Peg || banksAt(way, i);
    }
    return count;
}

std::span<const Trace::Turn> Trace::blowFor(int token) const {
    if (ways[size_t(token)].empty()) return {};
    // To find the token that the striker hit, go back through the tokens that passed the hit on.
    int head = token;
    for (int links = 0; links < Tokens::Count && ways[size_t(head)][1].met < Tokens::Count; ++links)
        head = ways[size_t(head)][1].met;
    auto& strikers = ways[Striker];
    auto hit = std::ranges::find(strikers, head, &Turn::met);
    if (hit == strikers.end()) return {};
    return {strikers.begin(), hit + 1};
}

Moves Trace::movesOf(int token, const std::vector<BodyDef>& pegs) const {
    Moves made;
    Way strikers = blowFor(token), tokens = ways[size_t(token)];
    if (strikers.empty()) return made;
    int head = strikers.back().met;
    addStrikersMoves(made, strikers, ways[size_t(head)][0].at);
    if (!addTokensMoves(made, tokens) || head != token)
        for (auto plain : {Move::Straight, Move::Cut, Move::Thin}) made.reset(size_t(plain));
    made.add(Move::Plant, head != token);
    made.add(Move::Gate, passesBetweenObstacles(strikers, pegs));
    made.add(Move::Slot, passesBetweenObstacles(tokens, pegs));
    made.add(Move::Lane, passesByRail(strikers, pegs) || passesByRail(tokens, pegs));
    return made;
}

Moves Trace::moves(const LevelLayout& level, int position) const {
    Moves all;
    Position before{after.tokens, level.tokenPositions};
    for (int token : fallen) before.tokens.set(size_t(token));

    for (int token : fallen) {
        auto made = movesOf(token, level.obstacles);
        if (made.none()) continue;
        made.add(Move::Order, runsOverGone(blowFor(token), StrikerRadius, level, before.tokens) ||
                                  runsOverGone(ways[size_t(token)], TokenRadius, level, before.tokens));
        made.add(Move::Queen, token == Tokens::Queen);
        all |= made;
    }

    int scattered = 0;
    for (int token = 0; token < Tokens::Count; ++token)
        scattered += after.has(token) && !ways[size_t(token)].empty();
    all.add(Move::Break, scattered > 1);
    all.add(Move::Double, fallen.size() > 1);
    all.add(Move::Wide, std::abs(shot.slider) > 0.7f * SliderRange);
    if (position >= BoosterChances::FirstWithGlove && before.tokens == level.tokens &&
        level.tokens.count() > 1) {
        Vec2 glove = BoosterChances::spot(Booster::Glove, BoosterChances::SelectPocket(before.firstSpot()));
        all.add(Move::Glove, tokenOver(glove) != Tokens::None);
    }
    return all;
}
