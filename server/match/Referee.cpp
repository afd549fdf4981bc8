#include "server/match/Referee.h"

#include "board/BoardBodies.h"
#include "platform/PreferenceStore.h"

using namespace BoardSheet;

namespace {

/// Simulates the bodies on a board, without the rest of the app.
class Simulation : BodyOwner {
public:
    explicit Simulation(MatchRules& rules) : rules(rules) {
        for (auto* token : bodies.tokens) token->owner = this;
        bodies.striker->owner = this;
        bodies.striker->setActive(false);
    }

    void placeTokens(const TurnRecord& turn) {
        for (size_t token = 0; token < bodies.tokens.size(); ++token) {
            auto& place = turn.tokens[token];
            bool isThere = place && place->kind == TokenPlace::OnBoard;
            bodies.tokens[token]->setActive(isThere);
            if (isThere) bodies.tokens[token]->place(place->spot, 0);
        }
        runUntilRest();
    }

    bool shoot(const Referee::Shot& shot) {
        auto& striker = *bodies.striker;
        if (shot.striker) striker.setMaterial(strikerMaterial(*shot.striker));
        striker.setActive(true);
        striker.place(strikerPosition(shot.seat, shot.slider), shot.yaw);
        if (!world.overlaps(striker.position(), StrikerRadius, {.layers = BodyLayer::Token}).empty())
            return false;
        striker.setSolid(true);
        striker.push(facing(shot.yaw) * shot.thrust);
        runUntilRest();
        striker.setSolid(false);
        return true;
    }

    void putBack(size_t token) {
        auto& body = *bodies.tokens[token];
        body.setActive(false);
        body.place(world.freeSpot(StartPositions[token], TokenRadius,
                                  {.layers = BodyLayer::Token | BodyLayer::Boundary}),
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
    void runUntilRest() {
        // Limit for the simulated seconds of a shot. Even a shot of full power comes to rest after four
        // seconds.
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
    constexpr float Rounding = 1.0001f;
    return std::abs(shot.slider) <= SliderRange * Rounding && std::isfinite(shot.yaw) &&
           shot.thrust >= MinThrust && shot.thrust <= Referee::mostThrust(shot.striker) * Rounding;
}

/// An online match with its rules, scores and current turn.
struct Play {
    explicit Play(const MatchState& played) : scores(store, played.GameMode), rules(played, scores) {
        match.IsOnlineMode = true;
    }
    Play(const Play&) = delete;

    /// Continues from the board `before`, with the turn of `seat`. Returns false if the board is invalid.
    bool resume(const TokensFinalPosition& before, int seat) {
        turn = TurnRecord::read(before, match.fourSeats);
        if (!turn || !turn->hasTokens) return false;
        turn->applyTo(match, scores);
        match.localSeat = match.currentPlayerTurn = seat;
        return true;
    }

    /// Returns whether the match is over. In variants with points, the match ends as soon as a side has
    /// enough, even if tokens are left on the board.
    bool isOver() const {
        auto [black, white] = rules.outcome().sides;
        return match.isGameOver ||
               (match.isFreeStyle() && std::max(black.points, white.points) >=
                                           freeStyleTarget(2 * match.totalTokenForAPlayerInMultiplayer));
    }
    /// Returns the winner's seat. If the result is a draw, the last shooter wins.
    int winner(int shooter) const {
        int side = rules.outcome().winner;
        bool isShooter = side == Outcome::Draw || (side == 0) == match.isBlackSeat(shooter);
        return isShooter ? shooter : match.opponentOf(shooter);
    }

    PreferenceStore store{""};
    ScoreManager scores;
    MatchRules rules;
    MatchState& match = rules.match;
    std::optional<TurnRecord> turn;
};

} // namespace

float Referee::mostThrust(const std::optional<StrikerAttributes>& striker) {
    return thrust(MaxPull, (striker ? strikerMaterial(*striker) : StrikerMaterial).mass,
                  striker && striker->forceFactor > 0 ? striker->forceFactor : ForceFactor);
}

TokensFinalPosition Referee::openingBoard(const MatchState& match) {
    // The tokens used in a match with six of each colour. Three of each colour are in the inner ring and
    // three in the outer one. The pattern repeats every 120 degrees.
    static constexpr int ofSix[] = {0, 1, 2, 3, 5, 7, 9, 10, 11, 13, 15, 17, Tokens::Queen};
    Play play(match);
    std::array<TokenPlace, Tokens::Count> places;
    for (int token = 0; token < Tokens::Count; ++token) {
        bool isInPlay = match.totalTokenForAPlayerInMultiplayer == 9 || std::ranges::count(ofSix, token);
        if (token == Tokens::Queen) isInPlay = match.GameMode != GameModeEnum::DISCPOOL;
        if (isInPlay) places[size_t(token)] = {TokenPlace::OnBoard, StartPositions[size_t(token)]};
    }
    return TurnRecord::of(play.match, play.scores, places);
}

std::optional<Referee::Verdict> Referee::judge(const MatchState& match, const TokensFinalPosition& before,
                                               const Shot& shot) {
    Play play(match);
    if (!isPossible(shot) || !play.resume(before, shot.seat)) return {};

    Simulation simulation(play.rules);
    simulation.placeTokens(*play.turn);
    if (!simulation.shoot(shot)) return {};
    Verdict verdict{.seconds = simulation.seconds};
    for (auto& decision : play.rules.shotOver()) {
        if (auto* back = std::get_if<Decide::ReturnToken>(&decision)) simulation.putBack(size_t(back->token));
        if (auto* earned = std::get_if<Decide::FireXpEvent>(&decision))
            verdict.events.emplace_back(earned->event, earned->seat);
    }
    verdict.board = TurnRecord::of(play.match, play.scores, simulation.places(*play.turn));
    if (play.isOver())
        verdict.winnerSeat = play.winner(shot.seat);
    else
        verdict.nextSeat = play.match.currentPlayerTurn;
    return verdict;
}

std::optional<TokensFinalPosition> Referee::skipTurn(const MatchState& match,
                                                     const TokensFinalPosition& before) {
    Play play(match);
    if (!play.resume(before, 0)) return {};
    Simulation simulation(play.rules);
    simulation.placeTokens(*play.turn);
    play.rules.timeUp();
    if (std::exchange(play.match.isQueenHolding, false)) simulation.putBack(Tokens::Queen);
    auto board = TurnRecord::of(play.match, play.scores, simulation.places(*play.turn));
    board.timeRanOut = '1';
    return board;
}
