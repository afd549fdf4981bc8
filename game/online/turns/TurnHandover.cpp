#include "online/turns/TurnHandover.h"

using namespace TurnAction;

namespace {

constexpr SetBoardTimeout CancelBoardTimeout{0};

/// Returns whether the previous turn ended without a shot, because its time ran out.
bool followsTimeout(const TokensFinalPosition& record) { return record.timeRanOut == "1"; }

} // namespace

// --- From the server

/// Handles a board record from the server. A record with a higher counter begins the next turn, once nothing
/// moves on this board.
TurnActions TurnHandover::receiveBoard(const TokensFinalPosition& record) {
    if (record.turnNumber < 0) {
        // A device has asked the server to skip the turn. So there is no current turn until the server opens
        // the next one.
        currentTurn.reset();
        return {StopTimer{}, CancelBoardTimeout};
    }
    int latestCounter = nextTurn ? nextTurn->turnNumber : turnCounter;
    if (record.turnNumber < latestCounter) return {};
    if (record.turnNumber == latestCounter) {
        // A server that was paused sends a new start time for the turn.
        auto& latestTurn = nextTurn ? nextTurn : currentTurn;
        if (latestTurn) latestTurn->startTime = record.startTime;
        return appResumed(); // sets the countdown again
    }
    nextTurn = record;
    TurnActions actions{StopTimer{}, CancelBoardTimeout}; // the last turn's board has arrived
    // After a timeout, there is no shot to wait for, so apply the record immediately.
    if (followsTimeout(record))
        for (auto& action : startNextTurn()) actions.push_back(std::move(action));
    return actions;
}

/// Begins the turn of the board record that has arrived last.
TurnActions TurnHandover::startNextTurn() {
    if (!nextTurn) return {};
    auto record = std::move(*nextTurn);
    nextTurn.reset();
    turnCounter = record.turnNumber;
    isStrikerReady = isShotFired = firedHere = false;
    pendingAim.reset();
    if (!record.hasShooter()) { // the match is over
        currentTurn.reset();
        return {ShowFinalBoard{std::move(record)}};
    }
    currentTurn = record;
    bool isAfterTimeout = followsTimeout(record);
    return {StartTurn{std::move(record), isAfterTimeout}, StartTimer{}};
}

TurnActions TurnHandover::receiveMove(const MoveResponse& move) {
    bool isShot = move.iF, isOwn = move.shooter == ownSeat;
    if (isOwn && firedHere) return {}; // this device has already played the shot
    // Ignore the local player's own aims, but not their shot. If the app has restarted since the shot, this
    // device must play it again.
    if (isOwn && !isShot) return {};
    if (lastMove) {
        bool isOfEarlierTurn = move.turnNumber < lastMove->turnNumber;
        bool isAfterShot = move.turnNumber == lastMove->turnNumber && lastMove->iF;
        if (isOfEarlierTurn || isAfterShot) return {};
    }
    lastMove = move;
    return playLastMove();
}

/// Shows the last received aim or shot, once its turn has begun on this device and the striker is in place.
TurnActions TurnHandover::playLastMove() {
    // `nextTurn` is a newer turn that waits until nothing moves on this board.
    if (!lastMove || !isOfThisTurn(*lastMove) || isShotFired || nextTurn) return {};
    bool isShot = lastMove->iF;
    if (!isShot) return isStrikerReady ? TurnActions{ShowAim{*lastMove}} : TurnActions{};
    // The shot was in time, even if it must still wait for the striker here.
    if (!isStrikerReady) return {StopTimer{}};
    isShotFired = true;
    // If the shooter's device doesn't send the board in time, this device sends it.
    return {StopTimer{}, ReplayShot{*lastMove}, SetBoardTimeout{BoardTimeout}};
}

// --- From this board

TurnActions TurnHandover::strikerIsReady() {
    if (isStrikerReady) return {};
    isStrikerReady = true;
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
    auto aim = std::move(*pendingAim);
    pendingAim.reset();
    aim.turnNumber = turnCounter;
    aim.shooter = ownSeat;
    aim.timeRanOut = "0";
    aim.iF = false; // the striker isn't released yet
    return {SendAim{std::move(aim)}};
}

TurnActions TurnHandover::fireShot(MoveResponse shot) {
    if (!isOwnTurn()) return {};
    isShotFired = firedHere = true;
    pendingAim.reset();
    shot.turnNumber = turnCounter;
    shot.shooter = ownSeat;
    shot.timeRanOut = "0";
    shot.iF = true; // the striker is released
    return {SendShot{std::move(shot)}};
}

TurnActions TurnHandover::shotRejected(int turnNumber) {
    bool isCurrentShot = firedHere && turnNumber == turnCounter;
    if (!isCurrentShot || !currentTurn || nextTurn) return {};
    isStrikerReady = isShotFired = firedHere = false;
    return {StartTurn{.record = *currentTurn, .cancelsShot = true}, StartTimer{}};
}

TurnActions TurnHandover::shotIsOver() {
    if (!currentTurn || !firedHere || nextTurn) return {};
    return {SendBoard{.counter = turnCounter, .shooter = ownSeat, .isFallback = false}};
}

// --- Waiting

TurnActions TurnHandover::turnTimedOut() {
    if (!currentTurn || isShotFired || nextTurn) return {};
    bool isShotWaiting = lastMove && isOfThisTurn(*lastMove) && lastMove->iF; // see `playLastMove`
    if (isShotWaiting) return {};
    return {SendSkip{turnCounter, currentTurn->shooter}};
}

TurnActions TurnHandover::boardIsOverdue() {
    if (!currentTurn || !isShotFired || nextTurn) return {};
    return {SendBoard{.counter = turnCounter, .shooter = currentTurn->shooter, .isFallback = true}};
}

TurnActions TurnHandover::appResumed() {
    bool isTimeRunning = currentTurn && !isShotFired && !nextTurn;
    if (!isTimeRunning) return {};
    return {StartTimer{}};
}
