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
            bool isOnBoard = place && place->kind == TokenState::OnBoard;
            bodies.tokens[token]->setActive(isOnBoard);
            if (isOnBoard) bodies.tokens[token]->place(place->position, NoRotation);
        }
        runUntilRest(); // placed tokens push touching neighbours away a little
    }

    /// Simulates the shot until all tokens are at rest. Returns false if a token is in the striker's way.
    bool shoot(const Referee::Shot& shot) {
        auto& striker = *bodies.striker;
        if (shot.striker) striker.setMaterial(strikerMaterial(*shot.striker));
        striker.setActive(true);
        striker.place(strikerPosition(shot.seat, shot.slider), shot.yaw);
        auto touchedTokens = world.overlaps(striker.position(), StrikerRadius, {.layers = BodyLayer::Token});
        if (!touchedTokens.empty()) return false;
        striker.setSolid(true); // until the shot, tokens pass through the striker
        striker.applyForce(directionOf(shot.yaw) * shot.thrust);
        runUntilRest();
        striker.setSolid(false);
        return true;
    }

    /// Puts a token back on the board, at the free position that is nearest to its start position.
    void putBack(size_t token) {
        auto& body = *bodies.tokens[token];
        body.setActive(false); // so that the token doesn't block its own position
        auto position = world.freeSpot(StartPositions[token], TokenRadius,
                                       {.layers = BodyLayer::Token | BodyLayer::Boundary});
        body.place(position, NoRotation);
        body.setActive(true);
    }

    /// Returns where all tokens are now. Tokens that aren't part of this match stay away from the board.
    std::array<TokenState, Tokens::Count> tokenStates(const TurnRecord& before) const {
        std::array<TokenState, Tokens::Count> all;
        for (size_t token = 0; token < all.size(); ++token) {
            auto& placeBefore = before.tokens[token];
            if (bodies.tokens[token]->isActive())
                all[token] = {TokenState::OnBoard, bodies.tokens[token]->position()};
            else if (placeBefore && placeBefore->kind != TokenState::Unused)
                all[token] = {TokenState::Pocketed};
        }
        return all;
    }

    /// Duration of the last simulation.
    double seconds = 0;

private:
    static constexpr float NoRotation = 0;

    void runUntilRest() {
        // Limit for the simulated seconds of a shot. Even a shot of full power comes to rest after four
        // seconds.
        constexpr double Longest = 20;
        for (seconds = 0; !bodies.isAtRest() && seconds < Longest; seconds += PhysicsWorld::StepSeconds)
            world.step();
    }

    /// Called when a token or the striker (`own`) begins to touch a trigger, such as a hole.
    void triggerEntered(PhysicsBody& own, PhysicsBody& other) override {
        if (!other.isHole() || !own.isActive()) return;
        if (&own == bodies.striker) {
            if (!own.isSolid()) return; // the shot is over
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
        turn = TurnRecord::decode(before, match.fourSeats);
        if (!turn || !turn->hasTokens) return false;
        turn->applyTo(match, scores);
        match.localSeat = match.currentPlayerTurn = seat;
        return true;
    }

    /// Returns whether the match is over. In variants with points, the match ends as soon as a side has
    /// enough, even if tokens are left on the board.
    bool isOver() const {
        if (match.isGameOver) return true;
        if (!match.isFreeStyle()) return false;
        auto [black, white] = rules.outcome().sides;
        int tokens = 2 * match.totalTokenForAPlayerInMultiplayer;
        return std::max(black.points, white.points) >= freeStyleTarget(tokens);
    }
    /// Returns the winner's seat. If the result is a draw, the last shooter wins.
    int winner(int shooter) const {
        int winningSide = rules.outcome().winner;
        bool hasBlackWon = winningSide == 0;
        bool hasShooterWon = winningSide == Outcome::Draw || hasBlackWon == match.isBlackSeat(shooter);
        return hasShooterWon ? shooter : match.opponentOf(shooter);
    }

    PreferenceStore store{""};
    ScoreManager scores;
    MatchRules rules;
    MatchState& match = rules.match;
    std::optional<TurnRecord> turn;
};

} // namespace

float Referee::mostThrust(const std::optional<StrikerAttributes>& striker) {
    auto mass = striker ? strikerMaterial(*striker).mass : StrikerMaterial.mass;
    bool hasOwnForce = striker && striker->forceFactor > 0;
    return thrust(MaxPull, mass, hasOwnForce ? striker->forceFactor : ForceFactor);
}

TokensFinalPosition Referee::openingBoard(const MatchState& match) {
    // The tokens used in a match with six of each colour. Three of each colour are in the inner ring and
    // three in the outer one. The pattern repeats every 120 degrees.
    static constexpr int tokensOfSix[] = {0, 1, 2, 3, 5, 7, 9, 10, 11, 13, 15, 17, Tokens::Queen};
    Play play(match);
    std::array<TokenState, Tokens::Count> places;
    for (int token = 0; token < Tokens::Count; ++token) {
        bool isInPlay =
            match.totalTokenForAPlayerInMultiplayer == 9 || std::ranges::count(tokensOfSix, token);
        if (token == Tokens::Queen) isInPlay = match.GameMode != GameModeEnum::DISCPOOL; // disc pool has none
        if (isInPlay) places[size_t(token)] = {TokenState::OnBoard, StartPositions[size_t(token)]};
    }
    return TurnRecord::encode(play.match, play.scores, places);
}

std::optional<Referee::Verdict> Referee::judge(const MatchState& match, const TokensFinalPosition& before,
                                               const Shot& shot) {
    Play play(match);
    if (!isPossible(shot) || !play.resume(before, shot.seat)) return {};

    Simulation simulation(play.rules);
    simulation.placeTokens(*play.turn);
    if (!simulation.shoot(shot)) return {}; // a token is in the striker's way
    Verdict verdict{.seconds = simulation.seconds};
    // The rules update the scores and the turn themselves. Most of their decisions only concern the display.
    for (auto& decision : play.rules.shotOver()) {
        if (auto* back = std::get_if<Decide::ReturnToken>(&decision)) simulation.putBack(size_t(back->token));
        if (auto* earned = std::get_if<Decide::FireXpEvent>(&decision))
            verdict.events.emplace_back(earned->event, earned->seat);
    }
    verdict.board = TurnRecord::encode(play.match, play.scores, simulation.tokenStates(*play.turn));
    if (play.isOver())
        verdict.winnerSeat = play.winner(shot.seat);
    else
        verdict.nextSeat = play.match.currentPlayerTurn;
    return verdict;
}

std::optional<TokensFinalPosition> Referee::skipTurn(const MatchState& match,
                                                     const TokensFinalPosition& before) {
    Play play(match);
    constexpr int AnySeat = 0; // a skipped turn has the same result for all seats
    if (!play.resume(before, AnySeat)) return {};
    Simulation simulation(play.rules);
    simulation.placeTokens(*play.turn);
    play.rules.handleTimeUp();
    if (play.match.isQueenHolding) { // the queen wasn't covered in time
        play.match.isQueenHolding = false;
        simulation.putBack(Tokens::Queen);
    }
    auto board = TurnRecord::encode(play.match, play.scores, simulation.tokenStates(*play.turn));
    board.timeRanOut = '1';
    return board;
}
