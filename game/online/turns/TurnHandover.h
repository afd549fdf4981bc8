#pragma once

#include "records/MoveResponse.h"
#include "records/TokensFinalPosition.h"

#include <optional>
#include <string>
#include <variant>
#include <vector>

/// What a device does for its online match. Shots and aims are always those of the turn in force.
namespace TurnAction {

// --- On this board

/// Everything goes to where the record has it, and its shooter's striker comes in. `skips`: a shot that may
/// be under way here came to nothing.
struct Lay {
    TokensFinalPosition record;
    bool skips;
};
/// The last record: nobody shoots any more.
struct LayLast {
    TokensFinalPosition record;
};
struct ShowAim {
    MoveResponse aim;
};
/// Plays a shot that was fired elsewhere.
struct Replay {
    MoveResponse shot;
};
/// The shooter's time runs (again), as the server dates the turn.
struct RunClock {};
struct StopClock {};
/// Asks for `patienceIsOver` in so many seconds; or not any more, with 0.
struct BePatient {
    double seconds;
};

// --- For the server

struct SendAim {
    MoveResponse aim;
};
struct SendShot {
    MoveResponse shot;
};
/// How the board looks after the shot of that turn. `standsIn`: in place of the shooter, who is silent.
struct SendBoard {
    int counter;
    std::string shooter;
    bool standsIn;
};
/// The shooter let his time run out.
struct SendSkip {
    int counter;
    std::string seat;
};

} // namespace TurnAction

using TurnActions = std::vector<
    std::variant<TurnAction::Lay, TurnAction::LayLast, TurnAction::ShowAim, TurnAction::Replay,
                 TurnAction::RunClock, TurnAction::StopClock, TurnAction::BePatient, TurnAction::SendAim,
                 TurnAction::SendShot, TurnAction::SendBoard, TurnAction::SendSkip>>;

/// How the turns of an online match pass from device to device: what happens goes in, what follows from it
/// comes out. It has no screen, board or clock.
///
/// A board record opens a turn; it carries its counter, which only grows, and the seat to shoot. The
/// shooter's device sends its aim and its shot, and all devices play the shot. When all rests, the shooter's
/// device sends the board, and the server answers with the next record. Records may come twice, late, or in
/// another order: only the latest turn counts, and in it only the first shot.
class TurnHandover {
public:
    /// `ownSeat` is a seat key.
    explicit TurnHandover(std::string ownSeat) : ownSeat(std::move(ownSeat)) {}

    // --- From the server

    TurnActions boardCame(const TokensFinalPosition& record);
    /// Aims and shots, the own ones too.
    TurnActions moveCame(const MoveResponse& move);

    // --- From this board

    /// A newer record waits until the board rests.
    bool awaitsRest() const { return next.has_value(); }
    TurnActions boardRests();
    /// The shooter's striker stands on its base line.
    TurnActions strikerIsReady();

    /// The player at this device aims, at that moment in seconds. The others hear of it every `interval`.
    TurnActions aims(const MoveResponse& aim, double now, double interval);
    /// Time has passed: the last aim may have to be told yet.
    TurnActions timePasses(double now, double interval);
    TurnActions shoots(MoveResponse shot);
    /// The shot at this device has come to rest, and the rules have judged it.
    TurnActions shotIsOver();

    // --- Waiting

    /// Nobody has shot in time.
    TurnActions turnRanOut();
    TurnActions patienceIsOver();
    /// The device was put away: the clocks have to be set anew.
    TurnActions comesBack();

    // --- How it stands

    /// The turn in force; none before the first and after the last.
    const std::optional<TokensFinalPosition>& turn() const { return inForce; }
    /// The player at this device may aim and shoot.
    bool isOwnTurn() const { return inForce && inForce->u == ownSeat && !isFired; }
    /// Its shot is under way or was the last thing to happen, and this device owes the board that follows.
    bool isFiredHere() const { return firedHere; }

    /// Seconds after a shot in which the shooter's board has to come.
    static constexpr double Patience = 6;

private:
    bool isOfThisTurn(const MoveResponse& move) const {
        return inForce && move.c == counter && move.u == inForce->u;
    }
    TurnActions playLastMove();

    const std::string ownSeat;
    int counter = -1;
    std::optional<TokensFinalPosition> inForce, next;
    /// Of the turn in force: its striker is there; a shot was fired, here or elsewhere; this device fired it.
    bool isReady = false, isFired = false, firedHere = false;
    /// The latest of other devices, which may be ahead of this board.
    std::optional<MoveResponse> lastMove;

    std::optional<MoveResponse> untold;
    double toldAt = -1e9;
};
