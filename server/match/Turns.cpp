#include "board/BoardSheet.h"
#include "rules/ConstantsMp.h"
#include "server/match/Matches.h"
#include "server/match/Referee.h"
#include "server/match/Search.h"
#include "server/numbers/MatchesData.h"
#include "server/numbers/ServerData.h"
#include "server/rewards/Tasks.h"

#include <cmath>
#include <numeric>

using Node = Match::Node;

namespace {

// Tolerance for differences between the clocks of the devices, in milliseconds.
constexpr int64_t ClockTolerance = 500;
/// How long the other devices must wait after the shooter's time is up, before they can skip the turn. The
/// shooter's last shot may arrive late.
constexpr int64_t SkipDelay = 2'000;
/// How long the server waits for the devices to report that the shooter's time is up. After that, the server
/// skips the turn itself.
constexpr int64_t ServerSkipDelay = 5'000;
/// If the shooter's device doesn't report the end of the shot, the server ends the turn. It does so
/// `ShotTimeout` after the shot, or `RestTimeout` after the tokens have come to rest, whichever is later.
constexpr int64_t ShotTimeout = 6'000, RestTimeout = 2'000;

/// Ends the shooter's turn without a shot, and starts the next player's turn.
void passTurn(Match& match) {
    Matches::openTurn(match, *Referee::skipTurn(match.rules(), match.turn),
                      match.playerAfter(match.shooter()));
}

Path missedTurnsOf(const Match& match, int player) {
    return match.node / Node::PLAYERS / Match::keyOf(player) / Match::MissedTurnsKey;
}

/// Skips the turn because the shooter's time is up. A player who misses several turns in a row is out.
void skipTurn(Match& match) {
    int player = match.shooter();
    auto missedTurns = match.change.add(missedTurnsOf(match, player), 1);
    if (missedTurns < ConstantsMp::HEARTS)
        passTurn(match);
    else
        Matches::removePlayer(match, player);
}

/// Returns the number of tokens that the shot has scored for the shooter, including the queen.
int pottedBy(const Match& match, const TokensFinalPosition& board) {
    bool isMatchOfFour = match.data.players.size() == 4;
    auto seat = size_t(match.seatOf(match.shooter()));
    auto countTokens = [&](const TokensFinalPosition& record) {
        auto turn = TurnRecord::decode(record, isMatchOfFour);
        if (!turn) return 0;
        auto& tokens = turn->scores[seat].tokens;
        return std::accumulate(tokens.begin(), tokens.end(), 0);
    };
    return countTokens(board) - countTokens(match.turn); // `match.turn` is the board before the shot
}

/// Ends the turn after its shot. The match continues with the server's own board, so a deviation on a device
/// can't grow from turn to turn.
void endShot(Match& match) {
    auto [board, winner, restsAt] = *match.data.shot;
    int shooter = match.shooter();
    constexpr int AnyToken = 0;                         // tasks don't distinguish tokens
    match.change.set(missedTurnsOf(match, shooter), 0); // only turns missed in a row count
    int potted = pottedBy(match, board);
    if (potted > 0)
        Tasks::count(match.change, match.data.players[size_t(shooter)].uid, TaskEntity::Tokens, AnyToken,
                     potted);
    if (winner >= 0) return Matches::finish(match, std::move(board), winner);
    int next = match.playerOf(board.shooter); // `fire` has stored the next shooter there
    Matches::openTurn(match, std::move(board), next);
}

// --- Messages from the devices

/// Returns the caller's player number. Throws a `Refusal` if they can't shoot now, or if `counter` isn't the
/// number of the current turn.
int requireShooter(const WriteRequest& request, int counter) {
    int player = Match::shooterIn(request.change, request.caller, request.path, counter);
    if (player < 0) throw Refusal("it isn't this player's shot");
    return player;
}

void requireValidAim(const MoveResponse& aim) {
    constexpr float SliderLimit = 1.001f * BoardSheet::SliderRange; // devices may round differently
    // Clients interpolate between two aims. Extreme numbers would overflow there.
    constexpr float Extreme = 1e6f;
    bool isOnBaseLine = std::abs(aim.slider) <= SliderLimit;
    bool isModerate = std::abs(aim.yaw) <= Extreme && std::abs(aim.thrust) <= Extreme &&
                      std::abs(aim.powerScale) <= Extreme;
    if (!isOnBaseLine || !isModerate) throw Refusal("the aim is invalid");
}

/// Limits the thrust of a shot to that of the longest possible pull.
void limitThrust(const Match& match, MoveResponse& shot) {
    shot.thrust = std::min(shot.thrust, Referee::mostThrust(match.strikerOf(match.shooter())));
}

/// Simulates the shot and stores its result. The turn goes on until the shooter's device has shown the shot.
void fire(Match& match, const MoveResponse& aim) {
    if (match.change.now + ClockTolerance < match.turn.startTime)
        throw Refusal("the last shot isn't over yet");
    int shooter = match.shooter();
    Referee::Shot shot{match.seatOf(shooter), aim.slider, aim.yaw, aim.thrust, match.strikerOf(shooter)};
    auto verdict = Referee::judge(match.rules(), match.turn, shot);
    if (!verdict) throw Refusal("the shot is impossible");
    auto& [board, nextSeat, winnerSeat, events, seconds] = *verdict;
    if (nextSeat >= 0) board.shooter = Match::keyOf(match.playerAt(nextSeat)); // else the match is over
    for (auto& [event, seat] : events) { // `event` is a letter, under which `xp` has the event's points
        int earnedXp = *match.change.data.matches->xp.find(std::string(1, event));
        match.data.players[size_t(match.playerAt(seat))].xp += earnedXp;
    }
    ++match.data.players[size_t(shooter)].shots;
    constexpr int NoWinner = -1;
    int winner = winnerSeat < 0 ? NoWinner : match.playerAt(winnerSeat);
    int64_t firedAt = std::max<int64_t>(match.change.now, match.turn.startTime);
    int64_t restsAt = firedAt + int64_t(seconds * 1000);
    match.data.shot = {std::move(board), winner, restsAt};
    match.save();
    // If the shooter's device doesn't report the end of the shot in time, the server ends the turn itself.
    match.change.setDeadline(match.node, std::max(firedAt + ShotTimeout, restsAt + RestTimeout));
}

/// Handles a device's report that the shot is over. Only the shooter's report ends the turn.
void handleShotEnd(Match& match, const Caller& caller) {
    if (!match.data.shot) throw Refusal("there was no shot in this turn");
    if (match.playerOf(caller) == match.shooter()) endShot(match);
}

void handleTimeUp(Match& match, const Caller& caller) {
    int64_t earliestSkip = match.turnEndTime() - ClockTolerance;
    if (match.playerOf(caller) != match.shooter()) earliestSkip += SkipDelay;
    if (match.data.shot) throw Refusal("the shooter has shot in time");
    if (match.change.now < earliestSkip) throw Refusal("the shooter's time isn't up");
    skipTurn(match);
}

/// Returns whether the turn with this counter is still running. Several devices may report the end of the
/// same turn, and reports that arrive after its end are ignored.
bool isCurrentTurn(const Match& match, const Caller& caller, int counter) {
    if (match.playerOf(caller) < 0) throw Refusal("the player isn't in this match");
    return match.state() == Match::Running && match.turn.turnNumber == counter;
}

} // namespace

void Matches::openTurn(Match& match, TokensFinalPosition board, int player) {
    // If the next player has left the match, skips their turn. An uncovered queen then returns to the board,
    // as after a turn without a shot.
    if (match.hasLeft(player)) {
        auto timeRanOut = board.timeRanOut;
        board = *Referee::skipTurn(match.rules(), board);
        board.timeRanOut = timeRanOut; // describes the previous turn, so the skipped turn must not change it
        while (match.hasLeft(player)) player = match.playerAfter(player);
    }
    board.shooter = Match::keyOf(player);
    match.publish(std::move(board));
    match.change.setDeadline(match.node, match.turnEndTime() + ServerSkipDelay);
}

void Matches::endTurn(Match& match) {
    if (match.data.shot)
        endShot(match);
    else
        skipTurn(match);
}

void Matches::removePlayer(Match& match, int player) {
    match.change.set(match.node / Node::PLAYERS / Node::LEFT / Match::keyOf(player), 1);
    // In a match of two, the next player but one is the player again, so `partner` has left, too.
    int opponent = match.playerAfter(player), partner = match.playerAfter(opponent),
        otherOpponent = match.playerAfter(partner);
    // If one side has taken only a few shots, the match counts as spoilt. The players who have left are then
    // not matched with the others for a while.
    if (!match.hasPlayedEnough(player) || !match.hasPlayedEnough(opponent))
        Search::onMatchSpoilt(match, [&](int other) { return match.hasLeft(other); });
    auto isPresent = [&](int other) { return !match.hasLeft(other) && !match.isAutomatic(other); };
    bool hasPeople = isPresent(partner) || isPresent(opponent) || isPresent(otherOpponent);
    // The match ends if the player's whole team has left, or if only automatic players remain. The automatic
    // players can then join other matches.
    if (match.hasLeft(partner) || !hasPeople) return finish(match, match.turn, opponent);
    // If the player has left after their shot, the turn passes at the end of the shot.
    if (player == match.shooter() && !match.data.shot) passTurn(match);
}

void Matches::aim(const WriteRequest& request) {
    auto aim = readOrRefuse<MoveResponse>(request.value);
    aim.shooter = Match::keyOf(requireShooter(request, aim.turnNumber));
    aim.timeRanOut = '0'; // the turn is still running, whatever the client has sent
    requireValidAim(aim);
    bool isShot = aim.iF; // the player has released the striker
    if (isShot) {
        Match match(request.change, request.path);
        limitThrust(match, aim);
        fire(match, aim);
    }
    request.change.set(request.path, recordJson(aim));
}

void Matches::command(const WriteRequest& request) {
    constexpr int ShotIsOver = 0, TimeIsUp = 1;
    Match match(request.change, request.path);
    int turnNumber = readOrRefuse<int>(Tree::member(request.value, "c"));
    if (!isCurrentTurn(match, request.caller, turnNumber)) return;
    int action = readOrRefuse<int>(Tree::member(request.value, "ac"));
    switch (action) {
    case ShotIsOver:
        return handleShotEnd(match, request.caller);
    case TimeIsUp:
        return handleTimeUp(match, request.caller);
    default:
        throw Refusal("no such command");
    }
}

// --- Protocol 0

void Matches::olderAim(const WriteRequest& request) {
    // Older clients send only some fields of `MoveResponse`. The others keep their defaults.
    auto aim = readOrRefuse<MoveResponse>(request.value);
    requireShooter(request, aim.turnNumber);
    requireValidAim(aim);
    // While the player aims, clients send live values for the other players. The last aim isn't live, and
    // decides the shot.
    if (!request.isLive) {
        Match match(request.change, request.path);
        limitThrust(match, aim);
        match.data.aim = aim;
        match.save();
    }
    // The members of `PlayerStriker`, in which older clients expect the aim.
    request.change.set(
        request.path,
        {{"p", aim.slider}, {"r", aim.yaw}, {"t", aim.thrust}, {"s", aim.powerScale}, {"c", aim.turnNumber}});
}

void Matches::olderShot(const WriteRequest& request) {
    auto shot = readOrRefuse<MoveResponse>(request.value);
    requireShooter(request, shot.turnNumber - 1); // the message has the number of the next turn
    Match match(request.change, request.path);
    if (!match.data.aim || match.data.aim->turnNumber != match.turn.turnNumber)
        throw Refusal("the shot has no aim");
    fire(match, *match.data.aim);
    request.change.set(request.path,
                       recordJson(MoveResponse{
                           .turnNumber = shot.turnNumber, .shooter = match.turn.shooter, .timeRanOut = "0"}));
}

void Matches::olderBoard(const WriteRequest& request) {
    constexpr int Skipped = -2;
    Match match(request.change, request.path);
    auto report = readOrRefuse<TokensFinalPosition>(request.value);
    // A skipped turn is reported by its own number, and a shot by the number of the turn that follows.
    bool isSkipped = report.turnNumber == Skipped;
    int endedTurn = isSkipped ? report.skippedTurn : report.turnNumber - 1;
    if (!isCurrentTurn(match, request.caller, endedTurn)) return;
    if (isSkipped)
        handleTimeUp(match, request.caller);
    else
        handleShotEnd(match, request.caller);
}
