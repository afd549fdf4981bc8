#include "server/match/Referee.h"

#include "match/board/BoardBodies.h"
#include "platform/PreferenceStore.h"

using namespace BoardSheet;

namespace {

/// A board without a game around it.
class Table : BodyOwner {
public:
    explicit Table(MatchRules& rules) : rules(rules) {
        for (auto* token : bodies.tokens) token->owner = this;
        bodies.striker->owner = this;
        bodies.striker->setActive(false);
    }

    void lay(const TurnRecord& turn) {
        for (size_t token = 0; token < bodies.tokens.size(); ++token) {
            auto& place = turn.tokens[token];
            bool isThere = place && place->kind == TokenPlace::OnBoard;
            bodies.tokens[token]->setActive(isThere);
            if (isThere) bodies.tokens[token]->place(place->spot, 0);
        }
        settle();
    }

    bool shoot(const Referee::Shot& shot) {
        auto& striker = *bodies.striker;
        if (shot.striker) striker.setMatter(strikerMatter(*shot.striker));
        striker.setActive(true);
        striker.place(strikerSpot(shot.seat, shot.slider), shot.yaw);
        if (!world.overlaps(striker.position(), StrikerRadius, {.layers = BodyLayer::Token}).empty())
            return false;
        striker.setSolid(true);
        striker.push(facing(shot.yaw) * shot.thrust);
        settle();
        striker.setSolid(false);
        return true;
    }

    void putBack(size_t token) {
        auto& body = *bodies.tokens[token];
        body.setActive(false);
        body.place(
            world.freeSpot(HomeSpots[token], TokenRadius, {.layers = BodyLayer::Token | BodyLayer::Boundary}),
            0);
        body.setActive(true);
    }

    std::array<TokenPlace, Tokens::Count> places(const TurnRecord& before) const {
        std::array<TokenPlace, Tokens::Count> all;
        for (size_t token = 0; token < all.size(); ++token) {
            auto& was = before.tokens[token];
            if (bodies.tokens[token]->isActive())
                all[token] = {TokenPlace::OnBoard, bodies.tokens[token]->position()};
            else if (was && was->kind != TokenPlace::Away)
                all[token] = {TokenPlace::Pocketed};
        }
        return all;
    }

    double seconds = 0;

private:
    void settle() {
        // A shot of full power rests after four seconds.
        constexpr double Longest = 20;
        for (seconds = 0; !bodies.isAtRest() && seconds < Longest; seconds += PhysicsWorld::StepSeconds)
            world.step();
    }

    void triggerEntered(PhysicsBody& own, PhysicsBody& other) override {
        if (!other.isHole() || !own.isActive()) return;
        if (&own == bodies.striker) {
            if (!own.isSolid()) return;
            own.setActive(false);
            return rules.strikerPocketed();
        }
        auto token = std::ranges::find(bodies.tokens, &own) - bodies.tokens.begin();
        auto pocket = std::ranges::find(bodies.pockets, &other) - bodies.pockets.begin();
        own.stop();
        own.setActive(false);
        rules.tokenPocketed(int(token), int(pocket));
    }

    MatchRules& rules;
    PhysicsWorld world;
    BoardBodies bodies{world};
};

bool isPossible(const Referee::Shot& shot) {
    Matter matter = shot.striker ? strikerMatter(*shot.striker) : StrikerMatter;
    float factor = shot.striker && shot.striker->p > 0 ? shot.striker->p : ForceFactor;
    constexpr float Rounding = 1.0001f;
    return std::abs(shot.slider) <= SliderRange * Rounding && std::isfinite(shot.yaw) &&
           shot.thrust >= LeastThrust && shot.thrust <= thrust(MaxPull, matter.mass, factor) * Rounding;
}

/// The server ends a match for points as soon as a side has them; the devices play on until the board is
/// empty.
bool isWonByPoints(const MatchState& match, const ScoreManager& scores) {
    if (!match.isFreeStyle()) return false;
    int target = freeStyleTarget(2 * match.totalTokenForAPlayerInMultiplayer), points[2] = {};
    for (int seat = 0; seat < 4; ++seat) points[!match.isBlackSeat(seat)] += scores.getPlayerScore(seat);
    return std::max(points[0], points[1]) >= target;
}

} // namespace

std::optional<Referee::Verdict> Referee::judge(const MatchState& played, const TokensFinalPosition& before,
                                               const Shot& shot) {
    auto turn = TurnRecord::read(before, played.fourSeats);
    if (!turn || !turn->hasTokens || !isPossible(shot)) return {};

    PreferenceStore store{""};
    ScoreManager scores(store, played.GameMode);
    MatchRules rules(played, scores);
    auto& match = rules.match;
    match.IsOnlineMode = true;
    match.localSeat = match.currentPlayerTurn = shot.seat;
    turn->applyTo(match, scores);

    Table table(rules);
    table.lay(*turn);
    if (!table.shoot(shot)) return {};
    Verdict verdict{.seconds = table.seconds};
    for (auto& decision : rules.shotOver()) {
        if (auto* back = std::get_if<Decide::ReturnToken>(&decision)) table.putBack(size_t(back->token));
        if (auto* earned = std::get_if<Decide::FireXpEvent>(&decision))
            verdict.events.emplace_back(earned->event, earned->seat);
    }
    verdict.board = TurnRecord::of(match, scores, table.places(*turn));
    if (!match.isGameOver && !isWonByPoints(match, scores)) verdict.next = match.currentPlayerTurn;
    return verdict;
}

float Referee::distance(const TokensFinalPosition& one, const TokensFinalPosition& other) {
    float farthest = 0;
    for (size_t token = 0; token < one.f.size(); ++token) {
        auto here = TokenPlace::read(one.f[token]), there = TokenPlace::read(other.f[token]);
        if (!here || !there || here->kind != there->kind) return std::numeric_limits<float>::infinity();
        if (here->kind == TokenPlace::OnBoard)
            farthest = std::max(farthest, ::distance(here->spot, there->spot));
    }
    return farthest;
}
