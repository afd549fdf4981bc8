#include "online/link/TurnTransport.h"

#include "platform/Json.h"
#include "records/DbSchema.h"
#include "rules/Seats.h"
#include "shared/session/ChosenMatch.h"

using MatchNode = DbSchema::Match;

namespace {

/// Returns a listener that decodes records of type `R` and passes them to `onRecord`. Invalid records are
/// logged and ignored.
template <class R, class Callback> auto recordListener(Callback onRecord) {
    return [onRecord](const Snapshot& value) {
        if (!value.exists()) return;
        auto record = readRecord<R>(value.value());
        if (!record) return logLine("invalid match record: " + record.problem);
        onRecord(*record);
    };
}

/// Keys of single entries in a board record. `TokensFinalPosition` describes the entries.
namespace BoardKey {
constexpr const char *Counter = "c", *Shooter = "u", *StartTime = "t", *SkippedSeat = "sk",
                     *SkippedCounter = "tc";
std::string streak(const std::string& seat) {
    if (seat == "k") return "skk"; // because "sk" is the `SkippedSeat`
    return "s" + seat;
}
} // namespace BoardKey

/// Keys of a command in protocol 1, besides those of the board record. `Action` says what the server must do.
namespace CommandKey {
constexpr const char *Action = "ac", *NextShooter = "nu";
}
constexpr int EndTurn = 0, SkipTurn = 1; // values of `CommandKey::Action`

PlayerStriker oldAim(const MoveResponse& aim) {
    return {aim.slider, aim.yaw, aim.thrust, aim.powerScale, aim.turnNumber};
}

/// Encodes a board record for the server. Leaves out empty text fields, and lets the server fill in the time.
Json boardJson(const TokensFinalPosition& record) {
    auto board = recordJson(record);
    for (auto it = board.begin(); it != board.end();) {
        bool isEmptyText = it->is_string() && it->get_ref<const std::string&>().empty();
        it = isEmptyText ? board.erase(it) : std::next(it);
    }
    board[BoardKey::StartTime] = DatabaseReference::serverTime();
    return board;
}

/// Changes the record of a turn into a request to skip that turn. Returns false if the turn has already
/// ended.
bool markSkipped(Json& record, const TurnAction::SendSkip& skip) {
    constexpr int WaitsForServer = -2; // instead of the turn's counter, until the server opens the next turn
    constexpr const char *NoShooter = "-", *MissedStreak = "0:1:0"; // "streak:missed:queen"
    auto turn = readRecord<TokensFinalPosition>(record);
    if (!turn || turn->turnNumber != skip.counter || turn->shooter != skip.seat) return false;
    record[BoardKey::SkippedSeat] = skip.seat;
    record[BoardKey::Shooter] = NoShooter;
    record[BoardKey::SkippedCounter] = skip.counter;
    record[BoardKey::Counter] = WaitsForServer;
    record[BoardKey::streak(skip.seat)] = MissedStreak;
    return true;
}

} // namespace

TurnTransport::TurnTransport(Object& link, DatabaseReference match, int protocol)
    : Object(link), matchNode(std::move(match)), isOldProtocol(protocol == 0) {}

// --- Receiving

/// Passes the turns from the server to `turns`. Protocol 1 has one record for aims and shots, and protocol 0
/// has separate ones. `onSkipping(false)` reports that this device no longer waits for a turn to be skipped.
void TurnTransport::listen(OnlineTurns& turns) {
    boardListener = (matchNode / MatchNode::TOKENS)
                        .listen(&turns, recordListener<TokensFinalPosition>([this, &turns](auto& record) {
                            bool isTurnOpen = record.turnNumber >= 0; // else a turn is being skipped
                            if (isTurnOpen) onSkipping(false);
                            turns.receiveBoard(record);
                        }));
    if (!isOldProtocol) {
        moveListener = (matchNode / MatchNode::NEW_MOVE)
                           .listen(&turns, recordListener<MoveResponse>([this, &turns](auto& move) {
                               bool isShot = move.iF;
                               if (isShot) onSkipping(false); // a shot in the last moment prevents the skip
                               turns.receiveMove(move);
                           }));
        return;
    }
    aimListener = (matchNode / MatchNode::STRIKER_POS)
                      .listen(&turns, recordListener<PlayerStriker>([this, &turns](auto& aim) {
                          lastAim = aim;
                          if (turns.turn())
                              turns.receiveMove({.turnNumber = aim.move_counter,
                                                 .shooter = turns.turn()->shooter,
                                                 .slider = aim.striker_pos,
                                                 .yaw = aim.striker_rot,
                                                 .thrust = aim.striker_thrust,
                                                 .powerScale = aim.striker_PowerUI});
                      }));
    moveListener =
        (matchNode / MatchNode::MOVE).listen(&turns, recordListener<MoveResponse>([this, &turns](auto& shot) {
            receiveOldShot(turns, shot);
        }));
}

void TurnTransport::stop() {
    for (auto* listener : {&boardListener, &moveListener, &aimListener}) listener->stop();
}

/// Handles a shot in protocol 0. Its record only says that the striker was released, so the position and
/// thrust come from `lastAim`.
void TurnTransport::receiveOldShot(OnlineTurns& turns, MoveResponse shot) {
    bool isTimeout = shot.timeRanOut == "1"; // the turn ended without a shot
    if (isTimeout) return;
    --shot.turnNumber; // in this protocol, the counter of a shot is higher by 1 than the turn's counter
    if (lastAim.move_counter != shot.turnNumber) return;
    shot.slider = lastAim.striker_pos;
    shot.yaw = lastAim.striker_rot;
    shot.thrust = lastAim.striker_thrust;
    shot.powerScale = lastAim.striker_PowerUI;
    shot.iF = true;    // marks the move as a shot
    onSkipping(false); // a shot in the last moment prevents the skip
    turns.receiveMove(shot);
}

// --- Sending

void TurnTransport::post(const TurnAction::SendAim& it) {
    if (isOldProtocol)
        (matchNode / MatchNode::STRIKER_POS).setLive(recordJson(oldAim(it.aim)));
    else
        (matchNode / MatchNode::NEW_MOVE).setLive(recordJson(it.aim));
}

void TurnTransport::post(const TurnAction::SendShot& it, Reply<bool> onAnswer) {
    if (!isOldProtocol) return (matchNode / MatchNode::NEW_MOVE).set(recordJson(it.shot), onAnswer);
    // Protocol 0 has two records for a shot. The turn number in the second one is higher by 1.
    (matchNode / MatchNode::STRIKER_POS).set(recordJson(oldAim(it.shot)));
    (matchNode / MatchNode::MOVE)
        .set(recordJson(MoveResponse{
                 .turnNumber = it.shot.turnNumber + 1, .shooter = it.shot.shooter, .timeRanOut = "0"}),
             onAnswer);
}

void TurnTransport::post(const TurnAction::SendSkip& it) {
    onSkipping(true); // an answer is awaited
    if (!isOldProtocol) {
        (matchNode / MatchNode::COMMAND_NODE)
            .set({{BoardKey::Shooter, it.seat},
                  {BoardKey::Counter, it.counter},
                  {CommandKey::Action, SkipTurn}});
        return;
    }
    (matchNode / MatchNode::TOKENS)
        .transaction(
            this, [it](Json& record) { return markSkipped(record, it); }, [](bool, const Snapshot&) {});
}

void TurnTransport::post(const TurnAction::SendBoard& action, TokensFinalPosition record, int nextSeat) {
    auto nextKey = Seats::getPlayerId_ToString(nextSeat, chosenMatch().IsGame2VS2());
    if (!isOldProtocol) {
        record.turnNumber = action.counter;
        record.shooter = action.shooter;
        auto command = boardJson(record);
        command[CommandKey::Action] = EndTurn;
        bool isMatchOver = nextSeat < 0;
        if (!isMatchOver) command[CommandKey::NextShooter] = nextKey;
        onSending(true);
        return (matchNode / MatchNode::COMMAND_NODE).set(command, {this, [this](bool) { onSending(false); }});
    }
    // The counter increases by 1, or by 2 if the shooter's device hasn't sent the board in time.
    record.turnNumber = action.counter + (action.isFallback ? 2 : 1);
    record.shooter = nextKey; // empty if the match is over
    onSending(true);
    (matchNode / MatchNode::TOKENS)
        .transaction(
            this,
            [board = boardJson(record), playedCounter = action.counter](Json& current) {
                auto turn = readRecord<TokensFinalPosition>(current);
                // Returning false leaves the record unchanged, because the turn has already ended.
                if (!turn || turn->turnNumber != playedCounter) return false;
                current = board;
                return true;
            },
            [this](bool, const Snapshot&) { onSending(false); });
}
