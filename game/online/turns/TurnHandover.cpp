#include "online/turns/TurnHandover.h"

using namespace TurnAction;

// --- From the server

TurnActions TurnHandover::boardCame(const TokensFinalPosition& record) {
    if (record.c < 0) {
        // A device has asked the server to skip the turn. So there is no current turn until the server opens
        // the next one.
        inForce.reset();
        return {StopClock{}, AwaitBoard{0}};
    }
    int latest = next ? next->c : counter;
    if (record.c < latest) return {};
    if (record.c == latest) {
        if (next || !inForce) return {};
        inForce->t = record.t; // a server that was paused sends a new start time for the turn
        return isFired ? TurnActions{} : TurnActions{RunClock{}};
    }
    next = record;
    TurnActions actions{StopClock{}, AwaitBoard{0}};
    // "1" means that the last turn timed out. There is no shot to wait for, so apply the record immediately.
    if (record.mi == "1")
        for (auto& action : boardRests()) actions.push_back(std::move(action));
    return actions;
}

TurnActions TurnHandover::boardRests() {
    if (!next) return {};
    auto record = std::move(*std::exchange(next, std::nullopt));
    counter = record.c;
    isReady = isFired = firedHere = false;
    unsentAim.reset();
    if (!record.hasShooter()) {
        inForce.reset();
        return {LayLast{std::move(record)}};
    }
    inForce = record;
    bool skips = record.mi == "1";
    return {Lay{std::move(record), skips}, RunClock{}};
}

TurnActions TurnHandover::moveCame(const MoveResponse& move) {
    if (move.u == ownSeat && firedHere) return {};
    // Ignore the local player's own aims, but not their shot. If the app has restarted since the shot, this
    // device must play it again.
    if (move.u == ownSeat && !move.iF) return {};
    if (lastMove && (move.c < lastMove->c || (move.c == lastMove->c && lastMove->iF))) return {};
    lastMove = move;
    return playLastMove();
}

/// Shows the last received aim or shot, once its turn has begun on this device and the striker is in place.
TurnActions TurnHandover::playLastMove() {
    if (!lastMove || !isOfThisTurn(*lastMove) || isFired || next) return {};
    TurnActions actions;
    if (lastMove->iF) actions.push_back(StopClock{});
    if (!isReady) return actions;
    if (!lastMove->iF) return {ShowAim{*lastMove}};
    isFired = true;
    actions.push_back(Replay{*lastMove});
    actions.push_back(AwaitBoard{Patience});
    return actions;
}

// --- From this board

TurnActions TurnHandover::strikerIsReady() {
    if (std::exchange(isReady, true)) return {};
    return playLastMove();
}

TurnActions TurnHandover::aims(const MoveResponse& aim, double now, double interval) {
    if (!isOwnTurn()) return {};
    unsentAim = aim;
    return timePasses(now, interval);
}

TurnActions TurnHandover::timePasses(double now, double interval) {
    if (!unsentAim || now - sentAt < interval) return {};
    sentAt = now;
    auto aim = std::move(*std::exchange(unsentAim, std::nullopt));
    aim.c = counter;
    aim.u = ownSeat;
    aim.mi = "0";
    aim.iF = false;
    return {SendAim{std::move(aim)}};
}

TurnActions TurnHandover::shoots(MoveResponse shot) {
    if (!isOwnTurn()) return {};
    isFired = firedHere = true;
    unsentAim.reset();
    shot.c = counter;
    shot.u = ownSeat;
    shot.mi = "0";
    shot.iF = true;
    return {SendShot{std::move(shot)}};
}

TurnActions TurnHandover::shotIsOver() {
    if (!inForce || !firedHere || next) return {};
    return {SendBoard{counter, ownSeat, false}};
}

// --- Waiting

TurnActions TurnHandover::turnRanOut() {
    if (!inForce || isFired || next || (lastMove && isOfThisTurn(*lastMove) && lastMove->iF)) return {};
    return {SendSkip{counter, inForce->u}};
}

TurnActions TurnHandover::boardIsOverdue() {
    if (!inForce || !isFired || next) return {};
    return {SendBoard{counter, inForce->u, true}};
}

TurnActions TurnHandover::comesBack() {
    return inForce && !isFired ? TurnActions{RunClock{}} : TurnActions{};
}
