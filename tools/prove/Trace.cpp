#include "prove/Trace.h"

#include "levels/play/BoosterChances.h"

#include <algorithm>
#include <span>
#include <utility>

using namespace BoardSheet;

namespace {

using ContactPath = std::span<const Trace::Contact>;

/// Within this distance of a pocket, in board units, a rail only guides tokens into the pocket. They don't
/// rebound there.
constexpr float PocketMouth = 0.8f;

/// Returns whether a piece rebounds from a rail at the point `i` of its path.
bool reboundsAt(ContactPath path, size_t i) {
    return path[i].hit == Trace::Rail &&
           isRebound(path[i].point,
                     degreesBetween(path[i].point - path[i - 1].point, path[i + 1].point - path[i].point));
}

template <class Test> bool anySegment(ContactPath path, Test test) {
    for (size_t i = 1; i < path.size(); ++i)
        if (test(path[i - 1].point, path[i].point)) return true;
    return false;
}

bool comesNear(ContactPath path, Vec2 spot, float near) {
    return anySegment(path, [&](Vec2 a, Vec2 b) { return distanceToSegment(spot, a, b) < near; });
}

/// Returns whether the path crosses the line from `p` to `q`. Two lines cross if the ends of each are on
/// different sides of the other.
bool crosses(ContactPath path, Vec2 p, Vec2 q) {
    auto isLeft = [](Vec2 from, Vec2 to, Vec2 it) {
        return dot({from.z - to.z, to.x - from.x}, it - from) > 0;
    };
    return anySegment(path, [&](Vec2 a, Vec2 b) {
        return isLeft(p, q, a) != isLeft(p, q, b) && isLeft(a, b, p) != isLeft(a, b, q);
    });
}

/// Passing through a gap only counts as a move if the gap is narrower than this, in board units.
constexpr float WidestGap = 1;

/// Returns whether the path leads through a narrow gap between two obstacles.
bool passesBetweenObstacles(ContactPath path, const std::vector<BodyDef>& pegs) {
    for (auto a = pegs.begin(); a != pegs.end(); ++a)
        for (auto b = pegs.begin(); b != a; ++b)
            if (distance(a->position, b->position) - a->radius - b->radius < WidestGap &&
                crosses(path, a->position, b->position))
                return true;
    return false;
}

/// Returns whether the path leads through a narrow gap between an obstacle and a rail.
bool passesByRail(ContactPath path, const std::vector<BodyDef>& pegs) {
    for (auto& peg : pegs)
        for (Vec2 base : BaseLineCentres) { // there is a base line in front of each rail
            Vec2 outward = base.unit();
            float toRail = FieldHalfWidth - dot(peg.position, outward);
            if (toRail - peg.radius < WidestGap &&
                crosses(path, peg.position, peg.position + outward * toRail))
                return true;
        }
    return false;
}

/// Returns whether a path crosses the original position of a token that an earlier shot has removed.
/// `remaining` are the tokens that are still on the board.
bool crossesRemovedToken(ContactPath path, float radius, const LevelLayout& level,
                         const Tokens::Board& remaining) {
    for (size_t token = 0; token < remaining.size(); ++token)
        if (level.tokens.test(token) && !remaining.test(token) &&
            comesNear(path, level.tokenPositions[token], radius + TokenRadius))
            return true;
    return false;
}

/// Adds the striker's moves to `moves`. `path` is the striker's path up to its hit on a token, and `token` is
/// the position of this token.
void addStrikersMoves(Moves& moves, ContactPath path, Vec2 token) {
    // A contact with a rail isn't a rebound if it is this close to the hit on the token, in board units. The
    // striker only brushes the rail there.
    constexpr float BrushDistance = 0.6f;
    int rails = 0;
    for (auto& contact : path.subspan(1, path.size() - 2)) {
        if (contact.hit != Trace::Rail) {
            bool isObstacle = contact.hit == Trace::Peg; // otherwise, the striker rebounds from another token
            moves.add(isObstacle ? Move::Ricochet : Move::Glance);
            continue;
        }
        if (distance(contact.point, path.back().point) < BrushDistance) continue;
        bool isSideRail = std::abs(contact.point.x) > std::abs(contact.point.z);
        if (isSideRail)
            moves.add(Move::Side);
        else
            moves.add(contact.point.z > 0 ? Move::Return : Move::Heel); // the far rail, or the player's own
        ++rails;
        moves.add(Move::Round, rails > 1);
    }
    bool isDirect = path.size() == 2; // only the start and the hit
    if (!isDirect) return;
    Vec2 ahead = path[1].point - path[0].point;
    float cut = degreesBetween(ahead, token - path[1].point); // 0 if the token is hit in the middle
    moves.add(Move::Back, ahead.z < 0);
    moves.add(cut < 30 ? Move::Straight : cut < 55 ? Move::Cut : Move::Thin);
}

/// Adds the moves of a token that fell into a pocket. `path` is the token's path. Returns true if nothing
/// changed the token's direction.
bool addTokensMoves(Moves& moves, ContactPath path) {
    constexpr float AtRail = 0.2f, LongWay = 3;
    Moves deflections;
    // Begin after `path[1]`, the hit that set the token in motion.
    for (size_t i = 2; i + 1 < path.size(); ++i) {
        deflections.add(Move::Bank, reboundsAt(path, i));
        deflections.add(Move::Deflect, path[i].hit == Trace::Peg);
        deflections.add(Move::Kiss, Trace::isToken(path[i].hit));
    }
    moves |= deflections;
    if (deflections.any()) return false;
    Vec2 start = path[0].point;
    float pathLength = distance(start, path.back().point);
    float toNearestRail = FieldHalfWidth - TokenRadius - std::max(std::abs(start.x), std::abs(start.z));
    moves.add(Move::Long, pathLength > LongWay);
    // A path shorter than `PocketMouth` doesn't count, because the token was right in front of the pocket.
    moves.add(Move::Rail, pathLength > PocketMouth && toNearestRail < AtRail);
    return true;
}

} // namespace

bool isRebound(Vec2 spot, float degrees) {
    // The board is symmetrical. So mirror `spot` to the quarter with the second pocket, where x and z are
    // positive.
    float toPocket = distance({std::abs(spot.x), std::abs(spot.z)}, PocketPositions[1]);
    return degrees > 30 && toPocket > PocketMouth;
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

void Trace::applyTo(Rules& rules) const {
    for (int token : pocketed) rules.tokenPocketed(token, 0);
    if (isFoul) rules.strikerPocketed();
}

bool Trace::canReplace(const Trace& other) const {
    if (isFoul) return false;
    for (int token = 0; token < Tokens::Count; ++token) {
        auto& path = other.paths[size_t(token)];
        if (path.empty()) continue; // the token didn't move in `other`
        if (after.has(token) != other.after.has(token)) return false;
        // The farther a token ran, the more its end may differ.
        float slack = 0.4f + 0.3f * distance(path.front().point, path.back().point);
        if (after.has(token) && distance(after.spots[size_t(token)], path.back().point) > slack) return false;
    }
    return true;
}

int Trace::firstTokenOver(Vec2 spot) const {
    for (int token = 0; token < Tokens::Count; ++token)
        if (comesNear(paths[size_t(token)], spot, BoosterChances::Radius + TokenRadius)) return token;
    return Tokens::None;
}

int Trace::deflections() const {
    // The striker's rebounds only count if it hits a token afterwards.
    int strikerRebounds = 0, reboundsSinceToken = 0;
    for (auto& contact : paths[Striker]) {
        reboundsSinceToken += contact.hit == Rail || contact.hit == Peg;
        if (isToken(contact.hit)) {
            strikerRebounds += reboundsSinceToken;
            reboundsSinceToken = 0;
        }
    }
    // The rebounds of a token only count if it falls into a pocket.
    int movedTokens = 0, tokenRebounds = 0;
    for (int token = 0; token < Tokens::Count; ++token) {
        auto& path = paths[size_t(token)];
        movedTokens += !path.empty();
        if (after.has(token)) continue;
        // Skip the path's start, the hit that moved the token, and the path's end.
        for (size_t i = 2; i + 1 < path.size(); ++i)
            tokenRebounds += path[i].hit == Peg || reboundsAt(path, i);
    }
    int furtherTokens = movedTokens - 1; // a player easily foresees the first hit
    return strikerRebounds + furtherTokens + tokenRebounds;
}

std::span<const Trace::Contact> Trace::strikerPathTo(int token) const {
    if (paths[size_t(token)].empty()) return {};
    // To find the token that the striker hit, go back through the tokens that passed the hit on. The second
    // point of a token's path is the hit that moved it.
    int firstToken = token;
    for (int links = 0; links < Tokens::Count && isToken(paths[size_t(firstToken)][1].hit); ++links)
        firstToken = paths[size_t(firstToken)][1].hit;
    auto& strikerPath = paths[Striker];
    auto contact = std::ranges::find(strikerPath, firstToken, &Contact::hit);
    if (contact == strikerPath.end()) return {};
    return {strikerPath.begin(), contact + 1};
}

Moves Trace::movesOf(int token, const std::vector<BodyDef>& pegs) const {
    Moves made;
    ContactPath strikerPath = strikerPathTo(token), tokenPath = paths[size_t(token)];
    if (strikerPath.empty()) return made;
    int firstToken = strikerPath.back().hit;
    addStrikersMoves(made, strikerPath, paths[size_t(firstToken)][0].point);
    bool runsStraight = addTokensMoves(made, tokenPath);
    bool isHitByStriker = firstToken == token;
    // These moves describe a simple shot: the striker drives the token straight into a pocket.
    if (!runsStraight || !isHitByStriker)
        for (auto simple : {Move::Straight, Move::Cut, Move::Thin}) made.reset(size_t(simple));
    made.add(Move::Plant, !isHitByStriker); // another token drives this one
    made.add(Move::Gate, passesBetweenObstacles(strikerPath, pegs));
    made.add(Move::Slot, passesBetweenObstacles(tokenPath, pegs));
    made.add(Move::Lane, passesByRail(strikerPath, pegs) || passesByRail(tokenPath, pegs));
    return made;
}

Moves Trace::moves(const LevelLayout& level, int levelPosition) const {
    Moves all;
    // The tokens before the shot. Their positions are only right in the first shot, and only needed there.
    Position before{after.tokens, level.tokenPositions};
    for (int token : pocketed) before.tokens.set(size_t(token));

    for (int token : pocketed) {
        auto made = movesOf(token, level.obstacles);
        if (made.none()) continue;
        // The path was blocked until an earlier shot removed the token there.
        made.add(Move::Order,
                 crossesRemovedToken(strikerPathTo(token), StrikerRadius, level, before.tokens) ||
                     crossesRemovedToken(paths[size_t(token)], TokenRadius, level, before.tokens));
        made.add(Move::Queen, token == Tokens::Queen);
        all |= made;
    }

    int scattered = 0;
    for (int token = 0; token < Tokens::Count; ++token)
        scattered += after.has(token) && !paths[size_t(token)].empty();
    all.add(Move::Break, scattered > 1);
    all.add(Move::Double, pocketed.size() > 1);
    all.add(Move::Wide, std::abs(shot.slider) > 0.7f * SliderRange);
    bool isFirstShot = before.tokens == level.tokens;
    // The booster `Glove` may appear in the first shot. The player gets it if a token runs over it.
    if (levelPosition >= BoosterChances::FirstWithGlove && isFirstShot && level.tokens.count() > 1) {
        Vec2 glove =
            BoosterChances::positionOf(Booster::Glove, BoosterChances::SelectPocket(before.firstSpot()));
        all.add(Move::Glove, firstTokenOver(glove) != Tokens::None);
    }
    return all;
}
