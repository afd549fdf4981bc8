#pragma once

#include "records/MoveResponse.h"
#include "records/TokensFinalPosition.h"

#include <optional>
#include <string>
#include <variant>
#include <vector>

/// The actions that `TurnHandover` returns for the device to carry out.
namespace TurnAction {

// --- On this board

/// Starts a turn with the tokens placed as in the record. If `cancelsShot` is true, a shot that still runs
/// doesn't count: the last turn has timed out, or the server has rejected the shot.
struct StartTurn {
    TokensFinalPosition record;
    bool cancelsShot;
};
/// Places all tokens as in the last record of the match. No turn follows.
struct ShowFinalBoard {
    TokensFinalPosition record;
};
struct ShowAim {
    MoveResponse aim;
};
/// Plays a shot that was received from the server.
struct ReplayShot {
    MoveResponse shot;
};
/// Starts or restarts the countdown of the turn, from the start time that the server has set.
struct StartTimer {};
struct StopTimer {};
/// Requests a call of `boardIsOverdue` after this number of seconds. With 0, cancels the last request.
struct SetBoardTimeout {
    double seconds;
};

// --- For the server

struct SendAim {
    MoveResponse aim;
};
struct SendShot {
    MoveResponse shot;
};
/// Sends the board after the shot of turn `counter`. `isFallback` is true if the shooter's device hasn't
/// sent the board in time.
struct SendBoard {
    int counter;
    std::string shooter;
    bool isFallback;
};
/// Reports that the shooter's time has run out.
struct SendSkip {
    int counter;
    std::string seat;
};

} // namespace TurnAction

using TurnActions =
    std::vector<std::variant<TurnAction::StartTurn, TurnAction::ShowFinalBoard, TurnAction::ShowAim,
                             TurnAction::ReplayShot, TurnAction::StartTimer, TurnAction::StopTimer,
                             TurnAction::SetBoardTimeout, TurnAction::SendAim, TurnAction::SendShot,
                             TurnAction::SendBoard, TurnAction::SendSkip>>;

/// Decides how the turns of an online match pass from device to device. Its functions receive events, and
/// return the actions to carry out.
///
/// A turn begins with a board record from the server. The record names the seat that shoots, and has a
/// counter that grows with each turn. The shooter's device sends its aims and its shot, and all devices play
/// the shot. When all pieces rest, the shooter's device sends its board, and the server answers with the next
/// record.
///
/// Records may arrive twice, late or out of order. Only the latest turn counts, and only its first shot.
class TurnHandover {
public:
    /// `ownSeat` is the letter of the local player's seat, "i" to "l".
    explicit TurnHandover(std::string ownSeat) : ownSeat(std::move(ownSeat)) {}

    // --- From the server

    TurnActions receiveBoard(const TokensFinalPosition& record);
    /// Called for each received aim or shot, including the player's own.
    TurnActions receiveMove(const MoveResponse& move);

    // --- From this board

    /// Returns whether a newer board record has arrived. It is applied when nothing moves on the board.
    bool hasNextTurn() const { return nextTurn.has_value(); }
    /// Returns whether that record can be applied at this time of the server. The server accepts no shot
    /// before the start that it has set for a turn. That start lies in the future if the last shot was
    /// delayed by bad reception, and so still moves on the other devices.
    bool canStartNextTurn(int64_t serverTime) const {
        return nextTurn && (!nextTurn->hasShooter() || serverTime >= nextTurn->startTime);
    }
    TurnActions startNextTurn();
    /// Called when the shooter's striker is in place on its base line.
    TurnActions strikerIsReady();

    /// Called when the local player aims, with the current time in seconds. The other players get a new aim
    /// at most once per `interval`.
    TurnActions updateAim(const MoveResponse& aim, double now, double interval);
    /// Called in each frame. Sends the last aim if it hasn't been sent yet and `interval` has passed.
    TurnActions sendPendingAim(double now, double interval);
    TurnActions fireShot(MoveResponse shot);
    /// Called when the server has rejected the local player's shot. The player can then shoot again.
    TurnActions shotRejected(int turnNumber);
    /// Called when the local player's shot has come to rest and the rules have judged it.
    TurnActions shotIsOver();

    // --- Timeouts

    /// Called when the shooter's time has run out without a shot.
    TurnActions turnTimedOut();
    TurnActions boardIsOverdue();
    /// Called when the app continues after a pause. The countdown of the turn must then be set again.
    TurnActions appResumed();

    // --- The current state

    /// The record of the current turn. Empty before the first turn and after the last.
    const std::optional<TokensFinalPosition>& turn() const { return currentTurn; }
    /// Returns whether the local player may aim and shoot.
    bool isOwnTurn() const { return currentTurn && currentTurn->shooter == ownSeat && !isShotFired; }
    /// Returns whether this device has fired the shot of the current turn, and so must send the board after
    /// it.
    bool isFiredHere() const { return firedHere; }

    /// Seconds from the start of a shot until another device sends the board in place of the shooter's
    /// device.
    static constexpr double BoardTimeout = 6;

private:
    bool isOfThisTurn(const MoveResponse& move) const {
        return currentTurn && move.turnNumber == turnCounter && move.shooter == currentTurn->shooter;
    }
    TurnActions playLastMove();

    const std::string ownSeat;
    int turnCounter = -1;
    std::optional<TokensFinalPosition> currentTurn, nextTurn;
    /// `isStrikerReady`: the striker is in place. `firedHere`: the shot was fired on this device.
    bool isStrikerReady = false, isShotFired = false, firedHere = false;
    /// The latest aim or shot received from other devices. It may belong to a turn that hasn't begun here
    /// yet.
    std::optional<MoveResponse> lastMove;

    std::optional<MoveResponse> pendingAim;
    double aimSentAt = -1e9;
};
