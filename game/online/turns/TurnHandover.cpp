#include "online/turns/TurnHandover.h"

using namespace TurnAction;

// --- From the server

TurnActions TurnHandover::receiveBoard(const TokensFinalPosition& record) {
    if (record.turnNumber < 0) {
        // A device has asked the server to skip the turn. So there is no current turn until the server opens
        // the next one.
        currentTurn.reset();
        return {StopTimer{}, SetBoardTimeout{0}};
    }
    int latestCounter = nextTurn ? nextTurn->turnNumber : turnCounter;
    if (record.turnNumber < latestCounter) return {};
    if (record.turnNumber == latestCounter) {
        if (nextTurn || !currentTurn) return {};
        currentTurn->startTime =
            record.startTime; // a server that was paused sends a new start time for the turn
        return isShotFired ? TurnActions{} : TurnActions{StartTimer{}};
    }
    nextTurn = record;
    TurnActions actions{StopTimer{}, SetBoardTimeout{0}};
    // "1" means that the last turn timed out. There is no shot to wait for, so apply the record immediately.
    if (record.timeRanOut == "1")
        for (auto& action : startNextTurn()) actions.push_back(std::move(action));
    return actions;
}

TurnActions TurnHandover::startNextTurn() {
    if (!nextTurn) return {};
    auto record = std::move(*std::exchange(nextTurn, std::nullopt));
    turnCounter = record.turnNumber;
    isStrikerReady = isShotFired = firedHere = false;
    pendingAim.reset();
    if (!record.hasShooter()) {
        currentTurn.reset();
        return {ShowFinalBoard{std::move(record)}};
    }
    currentTurn = record;
    bool isAfterTimeout = record.timeRanOut == "1";
    return {StartTurn{std::move(record), isAfterTimeout}, StartTimer{}};
}

TurnActions TurnHandover::receiveMove(const MoveResponse& move) {
    if (move.shooter == ownSeat && firedHere) return {};
    // Ignore the local player's own aims, but not their shot. If the app has restarted since the shot, this
    // device must play it again.
    if (move.shooter == ownSeat && !move.iF) return {};
    if (lastMove &&
        (move.turnNumber < lastMove->turnNumber || (move.turnNumber == lastMove->turnNumber && lastMove->iF)))
        return {};
    lastMove = move;
    return playLastMove();
}

/// Shows the last received aim or shot, once its turn has begun on this device and the striker is in place.
TurnActions TurnHandover::playLastMove() {
    if (!lastMove || !isOfThisTurn(*lastMove) || isShotFired || nextTurn) return {};
    TurnActions actions;
    if (lastMove->iF) actions.push_back(StopTimer{});
    if (!isStrikerReady) return actions;
    if (!lastMove->iF) return {ShowAim{*lastMove}};
    isShotFired = true;
    actions.push_back(ReplayShot{*lastMove});
    actions.push_back(SetBoardTimeout{BoardTimeout});
    return actions;
}

// --- From this board

TurnActions TurnHandover::strikerIsReady() {
    if (std::exchange(isStrikerReady, true)) return {};
    return playLastMove();
}

TurnActions TurnHandover::updateAim(const MoveResponse& aim, double now, double interval) {
    if (!isOwnTurn()) return {};
    pendingAim = aim;
    return sendPendingAim(now, interval);
}

TurnActions TurnHandover::sendPendingAim(double now, double interval) {
    if (!pendingAim || now - aimSentAt < interval) return {};
    aimSentAt = now;
    auto aim = std::move(*std::exchange(pendingAim, std::nullopt));
    aim.turnNumber = turnCounter;
    aim.shooter = ownSeat;
    aim.timeRanOut = "0";
    aim.iF = false;
    return {SendAim{std::move(aim)}};
}

TurnActions TurnHandover::fireShot(MoveResponse shot) {
    if (!isOwnTurn()) return {};
    isShotFired = firedHere = true;
    pendingAim.reset();
    shot.turnNumber = turnCounter;
    shot.shooter = ownSeat;
    shot.timeRanOut = "0";
    shot.iF = true;
    return {SendShot{std::move(shot)}};
}

TurnActions TurnHandover::shotIsOver() {
    if (!currentTurn || !firedHere || nextTurn) return {};
    return {SendBoard{turnCounter, ownSeat, false}};
}

// --- Waiting

TurnActions TurnHandover::turnTimedOut() {
    if (!currentTurn || isShotFired || nextTurn || (lastMove && isOfThisTurn(*lastMove) && lastMove->iF))
        return {};
    return {SendSkip{turnCounter, currentTurn->shooter}};
}

TurnActions TurnHandover::boardIsOverdue() {
    if (!currentTurn || !isShotFired || nextTurn) return {};
    return {SendBoard{turnCounter, currentTurn->shooter, true}};
}

TurnActions TurnHandover::appResumed() {
    return currentTurn && !isShotFired ? TurnActions{StartTimer{}} : TurnActions{};
}
