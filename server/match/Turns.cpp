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
constexpr int64_t DevicesDiffer = 500;
/// How long the other devices must wait after the shooter's time is up, before they can skip the turn. The
/// shooter's last shot may arrive late.
constexpr int64_t SkipPatience = 2'000;
/// How long the server waits for the devices to report that the shooter's time is up. After that, the server
/// skips the turn itself.
constexpr int64_t SkipGrace = 5'000;
/// If the shooter's device doesn't report the end of the shot, the server ends the turn. It does so
/// `BoardTime` after the shot, or `BoardGrace` after the tokens have come to rest, whichever is later.
constexpr int64_t BoardTime = 6'000, BoardGrace = 2'000;

/// Ends the shooter's turn without a shot.
void pass(Match& match) {
    Matches::openTurn(match, *Referee::skip(match.rules(), match.turn), match.playerAfter(match.shooter()));
}

void skip(Match& match) {
    int player = match.shooter();
    auto hearts = match.node / Node::PLAYERS / Match::keyOf(player) / "c";
    match.change.add(hearts, 1) < ConstantsMp::HEARTS ? pass(match) : Matches::takeOut(match, player);
}

/// Returns the number of tokens that the shot has scored for the shooter, including the queen.
int pottedBy(const Match& match, const TokensFinalPosition& board) {
    bool four = match.books.players.size() == 4;
    auto seat = size_t(match.seatOf(match.shooter()));
    auto count = [&](const TokensFinalPosition& record) {
        auto turn = TurnRecord::read(record, four);
        if (!turn) return 0;
        auto& tokens = turn->scores[seat].tokens;
        return std::accumulate(tokens.begin(), tokens.end(), 0);
    };
    return count(board) - count(match.turn);
}

/// Ends the shot. The match continues with the server's own board, so a deviation on a device can't grow from
/// turn to turn.
void settle(Match& match) {
    auto [board, winner, rests] = *match.books.shot;
    match.change.set(match.node / Node::PLAYERS / Match::keyOf(match.shooter()) / "c", 0);
    if (int potted = pottedBy(match, board); potted > 0)
        Tasks::count(match.change, match.books.players[size_t(match.shooter())].uid, TaskEntity::Tokens, 0,
                     potted);
    if (winner >= 0) return Matches::finish(match, std::move(board), winner);
    int next = match.playerOf(board.u);
    Matches::openTurn(match, std::move(board), next);
}

// --- Messages from the devices

/// Returns the caller's player number. Throws a `Refusal` if they can't shoot now, or if `counter` isn't the
/// number of the current turn.
int shooterIn(const WriteRequest& request, int counter) {
    int player = Match::shooterIn(request.change, request.caller, request.place, counter);
    if (player < 0) throw Refusal("it isn't this player's shot");
    return player;
}

void requireAim(const MoveResponse& aim) {
    // Clients interpolate between two aims. Extreme numbers would overflow there.
    auto isNear = [](float number, float most) { return std::abs(number) <= most; };
    if (!isNear(aim.p, 1.001f * BoardSheet::SliderRange) || !isNear(aim.r, 1e6f) || !isNear(aim.t, 1e6f) ||
        !isNear(aim.s, 1e6f))
        throw Refusal("the aim is invalid");
}

/// Limits the thrust of a shot to that of the longest possible pull.
void limit(const Match& match, MoveResponse& shot) {
    shot.t = std::min(shot.t, Referee::mostThrust(match.strikerOf(match.shooter())));
}

void fire(Match& match, const MoveResponse& aim) {
    if (match.change.now + DevicesDiffer < match.turn.t) throw Refusal("the last shot isn't over yet");
    int shooter = match.shooter();
    auto verdict = Referee::judge(match.rules(), match.turn,
                                  {match.seatOf(shooter), aim.p, aim.r, aim.t, match.strikerOf(shooter)});
    if (!verdict) throw Refusal("the shot is impossible");
    auto& [board, next, winner, events, seconds] = *verdict;
    if (next >= 0) board.u = Match::keyOf(match.playerAt(next));
    for (auto& [event, seat] : events)
        match.books.players[size_t(match.playerAt(seat))].xp +=
            *match.change.data.matches->xp.find(std::string(1, event));
    ++match.books.players[size_t(shooter)].shots;
    int64_t now = std::max<int64_t>(match.change.now, match.turn.t), rests = now + int64_t(seconds * 1000);
    match.books.shot = {std::move(board), winner < 0 ? -1 : match.playerAt(winner), rests};
    match.keepBooks();
    match.change.setDue(match.node, std::max(now + BoardTime, rests + BoardGrace));
}

/// Handles a device's report that the shot is over. Only the shooter's report ends the turn.
void takeBoard(Match& match, const Caller& caller) {
    if (!match.books.shot) throw Refusal("there was no shot in this turn");
    if (match.playerOf(caller) == match.shooter()) settle(match);
}

void takeSkip(Match& match, const Caller& caller) {
    int64_t from = match.turnEnds() - DevicesDiffer;
    if (match.playerOf(caller) != match.shooter()) from += SkipPatience;
    if (match.books.shot || match.change.now < from) throw Refusal("the shooter's time isn't up");
    skip(match);
}

/// Returns whether the turn with this counter is still running. Several devices may report the end of the
/// same turn, and reports that arrive after its end are ignored.
bool isOfTurn(const Match& match, const Caller& caller, int counter) {
    if (match.playerOf(caller) < 0) throw Refusal("the player isn't in this match");
    return match.state() == Match::Running && match.turn.c == counter;
}

} // namespace

void Matches::openTurn(Match& match, TokensFinalPosition board, int player) {
    if (match.isOut(player)) {
        auto happened = board.mi;
        board = *Referee::skip(match.rules(), board);
        board.mi = happened; // describes the previous turn, so the skipped turn must not change it
        while (match.isOut(player)) player = match.playerAfter(player);
    }
    board.u = Match::keyOf(player);
    match.publish(std::move(board));
    match.change.setDue(match.node, match.turnEnds() + SkipGrace);
}

void Matches::moveOn(Match& match) { match.books.shot ? settle(match) : skip(match); }

void Matches::takeOut(Match& match, int player) {
    match.change.set(match.node / Node::PLAYERS / Node::LEFT / Match::keyOf(player), 1);
    if (!match.hasPlayed(player) || !match.hasPlayed(match.playerAfter(player)))
        Search::wasSpoilt(match, [&](int other) { return match.isOut(other); });
    auto partner = match.playerAfter(match.playerAfter(player));
    auto isThere = [&](int other) { return !match.isOut(other) && !match.isAutomatic(other); };
    bool isDeserted =
        !isThere(partner) && !isThere(match.playerAfter(player)) && !isThere(match.playerAfter(partner));
    // The match ends if the player's whole team has left, or if only automatic players remain. The automatic
    // players can then join other matches.
    if (match.isOut(partner) || isDeserted) return finish(match, match.turn, match.playerAfter(player));
    if (player == match.shooter() && !match.books.shot) pass(match);
}

void Matches::aim(const WriteRequest& request) {
    auto aim = readOrRefuse<MoveResponse>(request.value);
    aim.u = Match::keyOf(shooterIn(request, aim.c));
    aim.mi = '0';
    requireAim(aim);
    if (aim.iF) {
        Match match(request.change, request.place);
        limit(match, aim);
        fire(match, aim);
    }
    request.change.set(request.place, recordJson(aim));
}

void Matches::command(const WriteRequest& request) {
    constexpr int Board = 0, Skip = 1;
    Match match(request.change, request.place);
    if (!isOfTurn(match, request.caller, readOrRefuse<int>(Tree::member(request.value, "c")))) return;
    switch (readOrRefuse<int>(Tree::member(request.value, "ac"))) {
    case Board:
        return takeBoard(match, request.caller);
    case Skip:
        return takeSkip(match, request.caller);
    default:
        throw Refusal("no such command");
    }
}

// --- Protocol 0

void Matches::olderAim(const WriteRequest& request) {
    // Older clients send only some fields of `MoveResponse`. The others keep their defaults.
    auto aim = readOrRefuse<MoveResponse>(request.value);
    shooterIn(request, aim.c);
    requireAim(aim);
    if (!request.isLive) {
        Match match(request.change, request.place);
        limit(match, aim);
        match.books.aim = aim;
        match.keepBooks();
    }
    request.change.set(request.place, {{"p", aim.p}, {"r", aim.r}, {"t", aim.t}, {"s", aim.s}, {"c", aim.c}});
}

void Matches::olderShot(const WriteRequest& request) {
    auto shot = readOrRefuse<MoveResponse>(request.value);
    shooterIn(request, shot.c - 1);
    Match match(request.change, request.place);
    if (!match.books.aim || match.books.aim->c != match.turn.c) throw Refusal("the shot has no aim");
    fire(match, *match.books.aim);
    request.change.set(request.place, recordJson(MoveResponse{.c = shot.c, .u = match.turn.u, .mi = "0"}));
}

void Matches::olderBoard(const WriteRequest& request) {
    constexpr int Skipped = -2;
    Match match(request.change, request.place);
    auto sent = readOrRefuse<TokensFinalPosition>(request.value);
    if (!isOfTurn(match, request.caller, sent.c == Skipped ? sent.tc : sent.c - 1)) return;
    sent.c == Skipped ? takeSkip(match, request.caller) : takeBoard(match, request.caller);
}
