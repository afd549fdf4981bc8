#include "online/link/TurnWire.h"

#include "platform/Json.h"
#include "records/DbSchema.h"
#include "rules/Seats.h"
#include "shared/session/ChosenMatch.h"

using MatchNode = DbSchema::Match;

namespace {

/// Returns a listener that decodes records of type `R` and passes them to `take`. Invalid records are logged
/// and ignored.
template <class R, class Take> auto reading(Take take) {
    return [take](const Snapshot& value) {
        if (!value.exists()) return;
        auto record = readRecord<R>(value.value());
        record ? take(*record) : logLine("invalid match record: " + record.problem);
    };
}

PlayerStriker oldAim(const MoveResponse& aim) { return {aim.p, aim.r, aim.t, aim.s, aim.c}; }

/// Encodes a board record for the server. Leaves out empty text fields, and lets the server fill in the time.
Json boardJson(const TokensFinalPosition& record) {
    auto board = recordJson(record);
    for (auto it = board.begin(); it != board.end();)
        it = it->is_string() && it->get_ref<const std::string&>().empty() ? board.erase(it) : std::next(it);
    board["t"] = DatabaseReference::serverTime();
    return board;
}

/// Changes the record of a turn into a request to skip that turn. Returns false if the turn has already
/// ended.
bool markSkipped(Json& record, const TurnAction::SendSkip& skip) {
    auto turn = readRecord<TokensFinalPosition>(record);
    if (!turn || turn->c != skip.counter || turn->u != skip.seat) return false;
    record["sk"] = skip.seat;
    record["u"] = "-";
    record["tc"] = skip.counter;
    record["c"] = -2;
    record[skip.seat == "k" ? "skk" : "s" + skip.seat] = "0:1:0";
    return true;
}

} // namespace

TurnWire::TurnWire(Object& link, DatabaseReference match, int protocol)
    : Object(link), match(std::move(match)), protocol(protocol) {}

// --- Receiving

void TurnWire::listen(OnlineTurns& turns) {
    boards =
        (match / MatchNode::TOKENS).listen(&turns, reading<TokensFinalPosition>([this, &turns](auto& record) {
            if (record.c >= 0) onSkipping(false);
            turns.boardCame(record);
        }));
    if (protocol != 0) {
        moves =
            (match / MatchNode::NEW_MOVE).listen(&turns, reading<MoveResponse>([this, &turns](auto& move) {
                if (move.iF) onSkipping(false); // a shot that was released in the last moment
                turns.moveCame(move);
            }));
        return;
    }
    aims = (match / MatchNode::STRIKER_POS).listen(&turns, reading<PlayerStriker>([this, &turns](auto& aim) {
        lastAim = aim;
        if (turns.turn())
            turns.moveCame({.c = aim.move_counter,
                            .u = turns.turn()->u,
                            .p = aim.striker_pos,
                            .r = aim.striker_rot,
                            .t = aim.striker_thrust,
                            .s = aim.striker_PowerUI});
    }));
    moves = (match / MatchNode::MOVE).listen(&turns, reading<MoveResponse>([this, &turns](auto& fired) {
        oldMoveCame(turns, fired);
    }));
}

void TurnWire::stop() {
    for (auto* listening : {&boards, &moves, &aims}) listening->stop();
}

/// Handles a shot in protocol 0. Its record only says that the striker was released, so the position and
/// thrust come from `lastAim`.
void TurnWire::oldMoveCame(OnlineTurns& turns, MoveResponse fired) {
    // The counter of a shot is higher by 1 than the counter of its aim.
    if (fired.mi == "1" || lastAim.move_counter != --fired.c) return;
    fired.p = lastAim.striker_pos;
    fired.r = lastAim.striker_rot;
    fired.t = lastAim.striker_thrust;
    fired.s = lastAim.striker_PowerUI;
    fired.iF = true;
    onSkipping(false);
    turns.moveCame(fired);
}

// --- Sending

void TurnWire::post(const TurnAction::SendAim& it) {
    if (protocol != 0)
        (match / MatchNode::NEW_MOVE).setLive(recordJson(it.aim));
    else
        (match / MatchNode::STRIKER_POS).setLive(recordJson(oldAim(it.aim)));
}

void TurnWire::post(const TurnAction::SendShot& it) {
    if (protocol != 0) return (match / MatchNode::NEW_MOVE).set(recordJson(it.shot));
    (match / MatchNode::STRIKER_POS).set(recordJson(oldAim(it.shot)));
    (match / MatchNode::MOVE).set(recordJson(MoveResponse{.c = it.shot.c + 1, .u = it.shot.u, .mi = "0"}));
}

void TurnWire::post(const TurnAction::SendSkip& it) {
    onSkipping(true);
    if (protocol != 0)
        return (match / MatchNode::COMMAND_NODE).set({{"u", it.seat}, {"c", it.counter}, {"ac", 1}});
    (match / MatchNode::TOKENS)
        .transaction(
            this, [it](Json& record) { return markSkipped(record, it); }, [](bool, const Snapshot&) {});
}

void TurnWire::post(const TurnAction::SendBoard& it, TokensFinalPosition record, int next) {
    auto nextKey = Seats::getPlayerId_ToString(next, chosenMatch().IsGame2VS2());
    if (protocol != 0) {
        record.c = it.counter;
        record.u = it.shooter;
        auto command = boardJson(record);
        command["ac"] = 0;
        if (next >= 0) command["nu"] = nextKey;
        onSending(true);
        return (match / MatchNode::COMMAND_NODE).set(command, {this, [this](bool) { onSending(false); }});
    }
    // The counter increases by 1, or by 2 if the shooter's device hasn't sent the board in time.
    record.c = it.counter + (it.standsIn ? 2 : 1);
    record.u = nextKey;
    onSending(true);
    (match / MatchNode::TOKENS)
        .transaction(
            this,
            [board = boardJson(record), played = it.counter](Json& present) {
                auto turn = readRecord<TokensFinalPosition>(present);
                if (!turn || turn->c != played) return false;
                present = board;
                return true;
            },
            [this](bool, const Snapshot&) { onSending(false); });
}
